import '../src/platform/loader-node.ts';
import { faults } from '../src/platform/fault.ts';

faults.strict = true;
