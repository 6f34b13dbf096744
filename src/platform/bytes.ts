const decoder = new TextDecoder();

/** Reads little-endian numbers and texts from a buffer. Reading past the end throws a RangeError. */
export class ByteReader {
  private pos = 0;
  private readonly view: DataView;

  constructor(private readonly bytes: Uint8Array) {
    this.view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  }
  u16(): number {
    return this.view.getUint16(this.at(2), true);
  }
  i32(): number {
    return this.view.getInt32(this.at(4), true);
  }
  take(length: number): Uint8Array {
    const left = this.bytes.length - this.pos;
    if (length < 0 || length > left) throw new RangeError(`${length} bytes asked for, ${left} left`);
    const p = this.at(length);
    return this.bytes.subarray(p, p + length);
  }
  text(length: number): string {
    return decoder.decode(this.take(length));
  }

  private at(width: number): number {
    const p = this.pos;
    this.pos += width;
    return p;
  }
}
