/*
 * Reads the messages of all schema files into one map, checks them against the list of ids, and
 * generates a TypeScript module from both. The checks of field types wait until the last file is
 * read, because a message may use a type from a later file. Problems are reported and don't stop
 * the build step.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { ROOT, type Output } from '../step.ts';

/**
 * The mark follows a field's name in the table line. A name without a mark is an int64.
 */
const SCALAR_TYPES: Record<string, { mark: string; type: string }> = {
  int64: { mark: '', type: 'number' },
  double: { mark: ':d', type: 'number' },
  string: { mark: ':s', type: 'string' },
  bool: { mark: ':b', type: 'boolean' },
};

/** Messages that clients know but that have no id, so they can't be sent. */
const NEVER_SENT_PATTERN = /2[CS]_Lucky_Lottery$/;

interface Field {
  name: string;
  number: number;
  /**
   * A key of `SCALAR_TYPES` or the name of a message.
   */
  type: string;
  repeated: boolean;
}

/** Turns the schema in `proto/` into types and one short table line for each message. */
export function run(out: Output): void {
  const messages = new Map<string, Field[]>();
  const folder = join(ROOT, 'proto');
  for (const file of readdirSync(folder).filter((f) => f.endsWith('.proto')).sort()) readSchema(file, readFileSync(join(folder, file), 'utf8'), messages, out);
  // The order matters: a name's position here becomes its index in `messageTypes`, so a line
  // inserted in the middle would shift the ids of all later messages.
  const ids = readFileSync(join(folder, 'ids.txt'), 'utf8').split(/\s+/).filter(Boolean);
  for (const name of ids) if (!messages.has(name)) out.reportProblem('proto/ids.txt', `${name} isn't declared in any .proto file`);
  for (const [name, fields] of messages) {
    for (const f of fields) if (!SCALAR_TYPES[f.type] && !messages.has(f.type)) out.reportProblem('proto', `${name}.${f.name} has the unknown type ${f.type}`);
  }
  const listed = new Set(ids);
  const rest = [...messages.keys()].filter((n) => !listed.has(n));
  // Only names with a direction such as `C2S_` need an id. Other messages serve as parts of
  // messages and are declared after those with ids.
  for (const name of rest) if (/^[CS]2[CS]_/.test(name) && !NEVER_SENT_PATTERN.test(name)) out.reportProblem('proto/ids.txt', `${name} has no line here, so it can't be sent; add it at the end`);
  const lines = [...ids, ...rest].filter((n) => messages.has(n)).map((n) => createDeclaration(n, messages.get(n)!));
  const head = [
    '// Written by the content build from proto/*.proto. Types with an id come first, in the order of their ids.',
    "import { declare, type MessageType } from '../../proto/codec.ts';",
    '',
    `export type MessageName = ${ids.map((n) => `'${n}'`).join(' | ')};`,
    '',
  ];
  const list = `/** Types by message id. */\nexport const messageTypes: readonly MessageType<any>[] = [${ids.join(', ')}];\n`;
  out.writeFile(join(ROOT, 'src/gen/proto.ts'), [...head, ...lines, list].join('\n'));
}

function readSchema(file: string, text: string, into: Map<string, Field[]>, out: Output): void {
  // Comments go first, because a `}` or `;` inside one would end a message or field too early.
  const bare = text.replace(/\/\/.*$/gm, '');
  // The body ends at the first `}`, so a message can't contain nested braces.
  for (const [, name, body] of bare.matchAll(/message\s+(\w+)\s*\{([^}]*)\}/g)) {
    if (into.has(name!)) out.reportProblem(`proto/${file}`, `${name} is declared twice`);
    const fields: Field[] = [];
    for (const part of body!.split(';').map((p) => p.trim()).filter(Boolean)) {
      const found = /^(repeated\s+)?(\w+)\s+(\w+)\s*=\s*(\d+)$/.exec(part);
      if (!found) {
        out.reportProblem(`proto/${file}`, `${name}: can't read "${part}"; a field looks like "repeated Pet PetList = 3"`);
        continue;
      }
      const field = { name: found[3]!, number: Number(found[4]), type: found[2]!, repeated: !!found[1] };
      if (fields.some((f) => f.number === field.number || f.name === field.name)) out.reportProblem(`proto/${file}`, `${name}.${field.name} has a name or number that another field has too`);
      fields.push(field);
    }
    // `createDeclaration` counts upwards from the last number, so it needs this order.
    into.set(name!, fields.sort((a, b) => a.number - b.number));
  }
}

function createDeclaration(name: string, fields: Field[]): string {
  const members = fields.map((f) => {
    const scalar = SCALAR_TYPES[f.type];
    const type = scalar?.type ?? f.type;
    // A single message can be null, but a list or a scalar can't.
    return `  ${f.name}: ${f.repeated ? `${type}[]` : scalar ? type : `${type} | null`};\n`;
  });
  let last = 0;
  const table = fields.map((f) => {
    // A number is written only where it doesn't follow the last one. The int64 `Id = 1`, string
    // `Name = 2` and repeated `Pet Pets = 5` give `Id Name:s Pets:Pet*=5`.
    const jump = f.number === last + 1 ? '' : `=${f.number}`;
    last = f.number;
    return `${f.name}${SCALAR_TYPES[f.type]?.mark ?? `:${f.type}`}${f.repeated ? '*' : ''}${jump}`;
  });
  const args = table.length ? `'${name}', '${table.join(' ')}'` : `'${name}'`;
  return `export interface ${name} {${members.length ? `\n${members.join('')}` : ''}}\nexport const ${name} = declare<${name}>(${args});`;
}
