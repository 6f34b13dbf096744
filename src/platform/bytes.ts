/**
 * Walks through a byte array from front to back. Each read gets its start from `advance`, which
 * moves one shared position, so calls must follow the order of the data.
 */
const decoder = new TextDecoder();

/** Reads little-endian numbers and texts from a buffer. Reading past the end throws a RangeError. */
export class ByteReader {
  private pos = 0;
  private readonly view: DataView;

  constructor(private readonly bytes: Uint8Array) {
    // Passes offset and length because `bytes` may be a view into a larger buffer.
    this.view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  }
  readU16(): number {
    return this.view.getUint16(this.advance(2), true);
  }
  readI32(): number {
    return this.view.getInt32(this.advance(4), true);
  }
  readBytes(length: number): Uint8Array {
    const left = this.bytes.length - this.pos;
    // Needed because `subarray` would silently return fewer bytes.
    if (length < 0 || length > left) throw new RangeError(`${length} bytes asked for, ${left} left`);
    const p = this.advance(length);
    return this.bytes.subarray(p, p + length);
  }
  readText(length: number): string {
    return decoder.decode(this.readBytes(length));
  }

  private advance(width: number): number {
    const p = this.pos;
    this.pos += width;
    return p;
  }
}
