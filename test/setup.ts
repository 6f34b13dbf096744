import { vi } from 'vitest';
import '../src/platform/load/loader-node.ts';
import { errorReporting } from '../src/platform/error-reporting.ts';
import { uiConfig } from '../src/platform/ui/config.ts';
import './store-guard.ts';
import { FONT } from '../tools/content/ui/text.ts';

errorReporting.strict = true;
// Texts are measured with the game's own font, because a machine may have none with Chinese characters.
uiConfig.defaultFont = FONT;

// The default limit of one second is too short on a busy machine.
const { waitFor, waitUntil } = vi;
vi.waitFor = (callback, options = 15_000) => waitFor(callback, options);
vi.waitUntil = (callback, options = 15_000) => waitUntil(callback, options);
