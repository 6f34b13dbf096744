/*
 * Turns the rows exported by the content modules into JSON table files, in a normal and a review
 * edition. `buildTables` joins the rows with the schema and collects faults as text instead of
 * throwing, so one run can show many of them. `run` writes the files, adds the faults of the table
 * and balance checks, and reports each against the source file of its table.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { review, rewordRow } from '../../../content/tables/review.ts';
import type { Sheets } from '../../../content/tables/source.ts';
import { readSchema } from '../../tables/schema.ts';
import { checkBalance } from '../check/balance.ts';
import { checkTables } from '../check/tables.ts';
import { relativePath, ROOT, type Output } from '../step.ts';
import { createTableFile, type TableFile } from '../tables/file.ts';

const SOURCE_FOLDER = join(ROOT, 'content/tables');
const TARGET_FOLDER = 'res/config_data/';
/** Files that the client loads although no table reads them. */
const UNREAD_TABLES = ['bagClassify', 'legionTreasureSize', 'petAwakeRise', 'stage_buff'];

export async function run(out: Output): Promise<void> {
  const { files, faults, sources } = await buildTables();
  for (const [name, file] of files) out.write(`${TARGET_FOLDER}${name}.json`, JSON.stringify(file));
  for (const name of UNREAD_TABLES) {
    const empty = JSON.stringify({ Name: name, _Datas: {}, _Group: {} });
    out.write(`${TARGET_FOLDER}${name}.json`, empty);
    out.write(`${TARGET_FOLDER}copy_right/${name}.json`, empty);
  }
  // A fault must begin with the name of its table, because the first word leads to the source:
  // `item: ...` and `item, review edition: ...` both look up `item`. A text that begins with
  // another kind of character would throw here.
  for (const fault of [...faults, ...checkTables(files), ...checkBalance(files)]) out.reportProblem(sources.get(/^\w+/.exec(fault)![0]) ?? 'content/tables', fault);
}

/**
 * Returns the data files of both editions. Those of the review edition, which the app stores' reviewers see,
 * have names such as "copy_right/item". `sources`: the file in which each table is written.
 */
export async function buildTables(): Promise<{ files: Map<string, TableFile>; faults: string[]; sources: Map<string, string> }> {
  const faults: string[] = [], sources = new Map<string, string>();
  const sheets = await readSheets(faults, sources);
  const files = new Map<string, TableFile>();
  const schema = readSchema();
  for (const table of schema) {
    const name = table.file.slice(0, -'.json'.length);
    const rows = sheets[name] ?? [];
    // The table is still created, with no rows, so the later checks find a file for it.
    if (!sheets[name]) faults.push(`${name} has no rows; export them from a file of content/tables`);
    files.set(
      name,
      createTableFile(table, rows, (fault) => faults.push(`${name}: ${fault}`)),
    );
    const { without, rows: change } = review[name] ?? {};
    const columns = table.columns.filter((c) => !without?.test(c.name));
    // Rows are changed first, then reworded, and lose their hidden columns last, so `change` still
    // sees every column. The same pattern filters the schema's columns above, which keeps rows and
    // columns in agreement.
    const reviewRows = (change ? change(rows) : rows).map(rewordRow).map((row) => (without ? Object.fromEntries(Object.entries(row).filter(([c]) => !without.test(c))) : row));
    files.set(
      `copy_right/${name}`,
      createTableFile({ ...table, columns }, reviewRows, (fault) => faults.push(`${name}, review edition: ${fault}`)),
    );
  }
  const known = new Set(schema.map((t) => t.file.slice(0, -'.json'.length)));
  for (const name of Object.keys(sheets)) if (!known.has(name)) faults.push(`${name} isn't described in tools/tables/schema, so no table has these rows`);
  // The same fault can come up more than once, and the set keeps one of each text.
  return { files, faults: [...new Set(faults)], sources };
}

async function readSheets(faults: string[], sources: Map<string, string>): Promise<Sheets> {
  const sheets: Sheets = {};
  for (const file of readdirSync(SOURCE_FOLDER, { recursive: true, encoding: 'utf8' }).filter((f) => f.endsWith('.ts'))) {
    // Every module in the folder is imported, and one that exports no `sheets` adds nothing. The
    // file URL is needed because `import()` doesn't accept Windows paths with a drive letter.
    const part = ((await import(pathToFileURL(join(SOURCE_FOLDER, file)).href)) as { sheets?: Sheets }).sheets ?? {};
    for (const [name, rows] of Object.entries(part)) {
      // `sources` still names the earlier file at this point. After the report, the later file's
      // rows and path replace the earlier ones.
      if (sheets[name]) faults.push(`${name} is also defined in ${sources.get(name)}`);
      sheets[name] = rows;
      sources.set(name, relativePath(ROOT, join(SOURCE_FOLDER, file)));
    }
  }
  return sheets;
}
