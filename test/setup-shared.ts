import { afterAll } from 'vitest';
import { startAfresh } from './fresh.ts';

afterAll(startAfresh);
