export * from './table.ts';
export * from './tables/index.ts';
