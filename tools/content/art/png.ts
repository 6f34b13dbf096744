import { crc32, deflateSync } from 'node:zlib';
import type { Canvas } from '@napi-rs/canvas';

const SIGNATURE = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
const RGBA_8_BIT = [8, 6, 0, 0, 0];

/** Returns the smaller of two encodings: rows without filters suit flat panels, the canvas's own encoder suits soft gradients. */
export async function encodeCanvas(canvas: Canvas): Promise<Buffer> {
  const { width, height } = canvas;
  const plain = encodeFlatPng(width, height, canvas.getContext('2d').getImageData(0, 0, width, height).data);
  const filtered = await canvas.encode('png');
  return plain.length < filtered.length ? plain : filtered;
}

/** Encodes a picture as PNG without filters. Pixel art and flat colours get about a quarter smaller than with filters in every row. */
export function encodeFlatPng(width: number, height: number, rgba: Uint8ClampedArray): Buffer {
  const stride = width * 4;
  // Each row begins with a zero: no filter.
  const rows = Buffer.alloc(height * (stride + 1));
  for (let y = 0; y < height; y++) rows.set(rgba.subarray(y * stride, (y + 1) * stride), y * (stride + 1) + 1);
  const head = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, ...RGBA_8_BIT]);
  head.writeUInt32BE(width, 0);
  head.writeUInt32BE(height, 4);
  return Buffer.concat([SIGNATURE, createChunk('IHDR', head), createChunk('IDAT', deflateSync(rows, { level: 9, memLevel: 9 })), createChunk('IEND', Buffer.alloc(0))]);
}

function createChunk(type: string, data: Buffer): Buffer {
  const framed = Buffer.alloc(data.length + 12);
  framed.writeUInt32BE(data.length, 0);
  framed.write(type, 4, 'latin1');
  data.copy(framed, 8);
  framed.writeUInt32BE(crc32(framed.subarray(4, data.length + 8)), data.length + 8);
  return framed;
}
