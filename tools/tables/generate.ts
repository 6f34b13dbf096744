/*
 * Turns the table descriptions of the schema into TypeScript: one file per subject with its
 * tables' types and getters, and an index that exports them all. Each run replaces the whole
 * target folder. A column range stays one word here, so that it becomes one type entry instead of
 * hundreds of fields.
 */
import { rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { filesBelow, ROOT } from '../content/step.ts';
import { readSchema, type TableSchema } from './schema.ts';

const TYPE_BY_KIND: Record<string, string> = { number: 'number', text: 'string', list: 'List', texts: 'Texts' };
const MAX_LINE_LENGTH = 140;

/** Joins words into lines of readable length. */
function wrapWords(words: string[], indent: string): string {
  const lines: string[] = [];
  for (const word of words) {
    const last = lines.at(-1);
    // The limit leaves room for the joining space, so a joined line has at most 140 characters. A
    // longer single word gets its own line.
    if (last !== undefined && indent.length + last.length + word.length < MAX_LINE_LENGTH) lines[lines.length - 1] = `${last} ${word}`;
    else lines.push(word);
  }
  return lines.map((line) => indent + line).join('\n');
}

/**
 * A column without a kind is a number. `-Lv2..200:text` loses its hyphen and becomes "[column:
 * `Lv${number}`]: string;".
 */
function createField(word: string): string {
  const [name, kind = 'number'] = word.replace('-', '').split(':');
  const range = /^(.*?)\d+\.\.\d+$/.exec(name!);
  return `${range ? `[column: \`${range[1]}\${number}\`]` : name}: ${TYPE_BY_KIND[kind]};`;
}

/** Returns the code of a table: the types of its rows and of the table, and its getters. */
function createTableCode({ name, file, words, indexes }: TableSchema): string {
  // Without indexes this is empty, and the group type below is written without a type argument.
  const group = indexes.map((i) => `'${i.name}'`).join(' | ');
  const getters = indexes.map(({ getter, columns }) => {
    const args = columns.map((c) => `${c[0]!.toLowerCase()}${c.slice(1)}: Key`).join(', ');
    return `  ${getter}(${args}): Rows<${name}Config>;`;
  });
  const columns = wrapWords(words.map((w) => w.replace('-', '')), '  ');
  // Columns that wrap onto several lines need a template literal, because a quoted string can't
  // contain line breaks.
  const strings = [`'${file}'`, columns.includes('\n') ? `\`${columns.trim()}\`` : `'${columns.trim()}'`];
  if (indexes.length) strings.push(`'${indexes.map((i) => i.getter).join(' ')}'`);
  return [
    `export type ${name}Config = Readonly<{\n${wrapWords(words.map(createField), '  ')}\n}>;`,
    `export type ${name}TableGroup = TableGroup${group && `<${group}>`};`,
    `export interface ${name}Table extends Table<${name}Config, ${name}TableGroup> {${getters.length ? `\n${getters.join('\n')}\n` : ''}}`,
    `export const [Get${name}Table, Load${name}Table] = defineTable<${name}Table>(${strings.join(', ')});`,
  ].join('\n');
}

const target = join(ROOT, 'src/config/tables');
/**
 * The schema is read before the old files are deleted, so a column that can't be parsed stops the
 * run with the old code intact.
 */
const schema = readSchema();
const subjects = [...new Set(schema.map((t) => t.subject))];
for (const old of filesBelow(target)) rmSync(old);
for (const subject of subjects) {
  const body = schema.filter((t) => t.subject === subject).map(createTableCode).join('\n\n');
  // Imports only the types that the body names. The word boundaries keep `ItemTable` from counting
  // as `Table`.
  const types = ['Key', 'List', 'Rows', 'Table', 'TableGroup', 'Texts'].filter((t) => new RegExp(`\\b${t}\\b`).test(body));
  const head = `// Written by tools/tables/generate.ts from tools/tables/schema/${subject}.txt.\n`;
  const imports = `import { defineTable, ${types.map((t) => `type ${t}`).join(', ')} } from '../table.ts';\n`;
  writeFileSync(join(target, `${subject}.ts`), `${head}${imports}\n${body}\n`);
}
writeFileSync(join(target, 'index.ts'), subjects.map((s) => `export * from './${s}.ts';\n`).join(''));
console.log(`Wrote the getters of ${schema.length} tables into ${subjects.length} files of src/config/tables.`);
