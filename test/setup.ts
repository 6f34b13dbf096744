import '../src/platform/loader-node.ts';
import { faults } from '../src/platform/fault.ts';
import { uiConfig } from '../src/platform/ui/config.ts';
import { FONT } from '../tools/content/ui/text.ts';

faults.strict = true;
// Texts are measured with the game's own font: a machine may have none with Chinese letters.
uiConfig.defaultFont = FONT;
