/*
 * Resets the shared state after all tests of a file.
 */
import { afterAll } from 'vitest';
import { resetSharedState } from './reset-state.ts';

afterAll(resetSharedState);
