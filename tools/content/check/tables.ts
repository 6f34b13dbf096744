import type { TableFile } from '../tables/file.ts';
export function checkTables(_files: Map<string, TableFile>): string[] { return []; }
