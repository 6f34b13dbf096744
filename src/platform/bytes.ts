const decoder = new TextDecoder();
const encoder = new TextEncoder();

/** Reads numbers and texts from a buffer in one byte order. Reading past the end throws a RangeError. */
export class ByteReader {
  pos = 0;
  private readonly view: DataView;

  constructor(readonly bytes: Uint8Array, private readonly little = false) {
    this.view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  }
  get left(): number {
    return this.bytes.length - this.pos;
  }
  private at(width: number): number {
    const p = this.pos;
    this.pos += width;
    return p;
  }
  u8(): number {
    return this.view.getUint8(this.at(1));
  }
  u16(): number {
    return this.view.getUint16(this.at(2), this.little);
  }
  i32(): number {
    return this.view.getInt32(this.at(4), this.little);
  }
  u32(): number {
    return this.view.getUint32(this.at(4), this.little);
  }
  f32(): number {
    return this.view.getFloat32(this.at(4), this.little);
  }
  take(length: number): Uint8Array {
    if (length < 0 || length > this.left) throw new RangeError(`${length} bytes asked for, ${this.left} left`);
    const p = this.at(length);
    return this.bytes.subarray(p, p + length);
  }
  text(length: number): string {
    return decoder.decode(this.take(length));
  }
}

/** Writes numbers and texts into a buffer that grows. */
export class ByteWriter {
  private bytes = new Uint8Array(256);
  private view = new DataView(this.bytes.buffer);
  length = 0;

  constructor(private readonly little = false) {}

  private room(width: number): number {
    const p = this.length;
    this.length += width;
    if (this.length > this.bytes.length) {
      const grown = new Uint8Array(Math.max(this.length, this.bytes.length * 2));
      grown.set(this.bytes);
      this.bytes = grown;
      this.view = new DataView(grown.buffer);
    }
    return p;
  }
  u8(v: number): this {
    const p = this.room(1);
    this.view.setUint8(p, v);
    return this;
  }
  u16(v: number): this {
    const p = this.room(2);
    this.view.setUint16(p, v, this.little);
    return this;
  }
  i32(v: number): this {
    const p = this.room(4);
    this.view.setInt32(p, v, this.little);
    return this;
  }
  u32(v: number): this {
    const p = this.room(4);
    this.view.setUint32(p, v, this.little);
    return this;
  }
  put(more: Uint8Array): this {
    const p = this.room(more.length);
    this.bytes.set(more, p);
    return this;
  }
  text(v: string): this {
    return this.put(encoder.encode(v));
  }
  done(): Uint8Array {
    return this.bytes.slice(0, this.length);
  }
}
