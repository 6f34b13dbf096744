export * from './enums.ts';
export * from './table.ts';
export * from './tables/index.ts';
