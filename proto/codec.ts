/*
 * Converts messages to protobuf bytes and back, guided by a short text that lists the fields of
 * each type. `declare` turns that text into a `Table`, which enters itself in `byName`; records
 * are looked up there by name only when they are used, so types can be declared in any order and
 * can contain themselves. Writing and reading descend through nested records with one shared
 * writer or reader. Messages carry their `Table` on their prototype, where `typeOf` finds it.
 */
import { BinaryReader, BinaryWriter, WireType } from '@bufbuild/protobuf/wire';

/** Fields that may be given when a message is created. Records in it may be partial too. */
export type Init<T> = {
  /**
   * Lists of records accept partial records, lists of plain values stay as they are, and a single
   * record may also be null.
   */
  [K in keyof T]?: T[K] extends (infer U)[] ? (U extends object ? Init<U>[] : U[]) : NonNullable<T[K]> extends object ? Init<NonNullable<T[K]>> | null : T[K];
};

/** Type of a message, or of a record inside messages. Created and decoded messages have all their fields; those that aren't set have their default value. */
export interface MessageType<T extends object = object> {
  readonly typeName: string;
  create(fields?: Init<T>): T;
  encode(message: T): Uint8Array;
  /** `from`: where the message begins in `bytes`. Default: 0. */
  decode(bytes: Uint8Array, from?: number): T;
}

type Kind = 'int' | 'double' | 'string' | 'bool' | 'record';
interface Field {
  name: string;
  number: number;
  kind: Kind;
  repeated: boolean;
  record: string;
}
type Values = Record<string, unknown>;

/**
 * Any other word behind the colon is taken as the name of a record, so no record type can be
 * called `d`, `s` or `b`.
 */
const KINDS: Record<string, Kind> = { '': 'int', d: 'double', s: 'string', b: 'bool' };
const WIRE: Record<Kind, WireType> = { int: WireType.Varint, bool: WireType.Varint, double: WireType.Bit64, string: WireType.LengthDelimited, record: WireType.LengthDelimited };
/**
 * `create` fills in these values and `write` leaves them out, so both sides must agree on them.
 */
const DEFAULTS: Record<Kind, unknown> = { int: 0, double: 0, string: '', bool: false, record: null };
const TYPE = Symbol('type');

const byName = new Map<string, Table>();

class Table implements MessageType<Values> {
  private readonly fields: Field[];
  private readonly byNumber: (Field | undefined)[] = [];
  private readonly prototype: object;

  constructor(readonly typeName: string, fields: string) {
    this.fields = parseFields(fields);
    for (const f of this.fields) this.byNumber[f.number] = f;
    // The property is inherited and not enumerable, so it doesn't appear among a message's keys or
    // in its JSON, and a copy made by spreading loses its type.
    this.prototype = Object.defineProperty({}, TYPE, { value: this });
    byName.set(typeName, this);
  }

  /**
   * Null counts as not given. Lists are copied, but a record that already has the right type is
   * used as it is, so later changes to it show in both places.
   */
  create(fields?: Values): Values {
    const made = Object.create(this.prototype) as Values;
    for (const f of this.fields) {
      const given = fields?.[f.name];
      if (given == null) made[f.name] = f.repeated ? [] : DEFAULTS[f.kind];
      else if (f.kind !== 'record') made[f.name] = f.repeated ? [...(given as unknown[])] : given;
      else made[f.name] = f.repeated ? (given as Values[]).map((g) => toRecord(f, g)) : toRecord(f, given as Values);
    }
    return made;
  }

  encode(message: Values): Uint8Array {
    const writer = new BinaryWriter();
    this.write(writer, message);
    return writer.finish();
  }

  decode(bytes: Uint8Array, from = 0): Values {
    const reader = new BinaryReader(bytes);
    reader.pos = from;
    return this.read(reader, bytes, bytes.length);
  }

  private write(writer: BinaryWriter, message: Values): void {
    for (const f of this.fields) {
      const value = message[f.name];
      // Plain objects may lack fields, which are skipped like defaults. A list never equals a
      // default, so empty lists are dealt with below.
      if (value == null || value === DEFAULTS[f.kind]) continue;
      if (!f.repeated) {
        writer.tag(f.number, WIRE[f.kind]);
        writeValue(writer, f, value);
      } else if (f.kind === 'string' || f.kind === 'record') {
        // Each text or record gets its own tag, even an empty one; otherwise the list would come
        // back shorter.
        for (const one of value as unknown[]) writeValue(writer.tag(f.number, WireType.LengthDelimited), f, one);
      } else if ((value as unknown[]).length) {
        // `fork` and `join` put the byte length in front of the packed values: [1, 0, 300] becomes
        // length 4 and the bytes 1, 0, 172, 2.
        writer.tag(f.number, WireType.LengthDelimited).fork();
        for (const one of value as unknown[]) writeValue(writer, f, one);
        writer.join();
      }
    }
  }

  private read(reader: BinaryReader, bytes: Uint8Array, end: number): Values {
    const message = this.create();
    while (reader.pos < end) {
      const [number, wire] = reader.tag();
      const f = this.byNumber[number];
      // For a list, this is one element with its own tag. A single field that occurs twice keeps
      // the last value; records are replaced, not merged.
      if (f && wire === WIRE[f.kind]) {
        const value = readValue(reader, bytes, end, f);
        if (f.repeated) (message[f.name] as unknown[]).push(value);
        else message[f.name] = value;
      } else if (f?.repeated && wire === WireType.LengthDelimited) {
        // Only packed numbers and flags get here, because lists of texts and records already match
        // the wire type above.
        const last = readEnd(reader, end);
        while (reader.pos < last) (message[f.name] as unknown[]).push(readValue(reader, bytes, last, f));
      } else {
        reader.skip(wire, number);
      }
    }
    // A value in a nested record can run past the record's end and still lie within `bytes`, which
    // the reader alone wouldn't notice.
    if (reader.pos !== end) throw new RangeError(`${this.typeName} ends inside a field`);
    return message;
  }

  /**
   * Static members of the class, so that the functions outside it can reach the private `write`
   * and `read` of another table.
   */
  static writeRecord(writer: BinaryWriter, f: Field, value: Values): void {
    writer.fork();
    byName.get(f.record)!.write(writer, value);
    writer.join();
  }
  static readRecord(reader: BinaryReader, bytes: Uint8Array, end: number, f: Field): Values {
    return byName.get(f.record)!.read(reader, bytes, readEnd(reader, end));
  }
}

/** Parses fields such as `Name` (whole number), `Name:s` (text), `:d` (double), `:b` (flag) or `:Record`. A `*` behind it makes a list, `=n` sets the field's number. */
function parseFields(text: string): Field[] {
  // Counts on from the last number set: `A B:s=5 C*` gives 1, 5 and 6.
  let number = 0;
  return text.split(' ').filter(Boolean).map((part) => {
    const [, name, kind = '', list, jump] = /^(\w+)(?::(\w+))?(\*)?(?:=(\d+))?$/.exec(part)!;
    number = jump ? Number(jump) : number + 1;
    return { name: name!, number, kind: KINDS[kind] ?? 'record', repeated: !!list, record: kind };
  });
}

function toRecord(f: Field, given: Values): Values {
  const type = byName.get(f.record)!;
  return typeOf(given) === type ? given : type.create(given);
}

function writeValue(writer: BinaryWriter, f: Field, value: unknown): void {
  switch (f.kind) {
    // `| 0` keeps only whole numbers of 32 bits with sign: 2 ** 31 turns negative, differs, and is
    // written as `int64`.
    case 'int':
      // Both forms give the same bytes; the narrow one is much faster.
      if ((value as number) === ((value as number) | 0)) writer.int32(value as number);
      else writer.int64(value as number);
      break;
    case 'double':
      writer.double(value as number);
      break;
    case 'string':
      writer.string(value as string);
      break;
    case 'bool':
      writer.bool(value as boolean);
      break;
    case 'record':
      Table.writeRecord(writer, f, value as Values);
  }
}

function readValue(reader: BinaryReader, bytes: Uint8Array, end: number, f: Field): unknown {
  switch (f.kind) {
    case 'int':
      return readInt(reader, bytes);
    case 'double':
      return reader.double();
    case 'string':
      return reader.string();
    case 'bool':
      return reader.bool();
    case 'record':
      return Table.readRecord(reader, bytes, end, f);
  }
}

/** Reads numbers of up to 49 bits without a bigint, which would be slow. Longer ones are rare. */
function readInt(reader: BinaryReader, bytes: Uint8Array): number {
  let value = 0;
  let scale = 1;
  // `reader.pos` moves only on success, so `int64` below can start again at the first byte. Behind
  // the end of `bytes`, `byte` is undefined, which isn't below 128 and so never ends a number.
  for (let at = reader.pos, last = at + 7; at < last; at++) {
    const byte = bytes[at]!;
    // The lowest seven bits come first: 172, 2 gives 44 + 2 * 128 = 300. Shifting instead of
    // multiplying would overflow at 32 bits.
    value += (byte & 127) * scale;
    if (byte < 128) {
      reader.pos = at + 1;
      return value;
    }
    scale *= 128;
  }
  // Reached from 2 ** 49 upwards and by negative numbers, which take ten bytes. Beyond 2 ** 53 the
  // result may be rounded.
  return Number(reader.int64());
}

/**
 * Reads a length and returns the position where that part ends. With 5 bytes announced at position
 * 10, a `limit` of 14 is refused.
 */
function readEnd(reader: BinaryReader, limit: number): number {
  const length = reader.uint32();
  const end = reader.pos + length;
  if (end > limit) throw new RangeError('a record is longer than its message');
  return end;
}

/** Declares a type of the schema. The generated module calls this once for each type. */
export function declare<T extends object>(typeName: string, fields = ''): MessageType<T> {
  return new Table(typeName, fields) as unknown as MessageType<T>;
}

/** Returns a message's type; undefined for a plain object. */
export function typeOf(message: object): MessageType | undefined {
  return (message as { [TYPE]?: MessageType })[TYPE];
}
