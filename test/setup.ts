import { faults } from '../src/platform/fault.ts';

faults.strict = true;
