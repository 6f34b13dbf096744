import CRC32 from 'crc-32';
import { ByteWriter } from '@/platform/bytes.ts';

// Client frame: u16 id, u32 check, body. Server frame: 4 bytes unused, u16 id, body. All big-endian; one WebSocket message is one frame.
export const HEAD = 6;

const FACTOR = 3;
const STEP = 7_919;
const WRAP = 0x3fff_ffff;

/** The check of every frame is made with the key that follows the one before, on both ends. */
export function nextKey(key: number): number {
  return (key * FACTOR + STEP) % WRAP;
}

/** CRC-32 of the body minus the key, as an unsigned number. The same sum gives the key back from a check. */
export function checkValue(body: Uint8Array, key: number): number {
  return (CRC32.buf(body) - key) >>> 0;
}

export function writeClientFrame(to: ByteWriter, id: number, key: number, body: Uint8Array): Uint8Array {
  to.length = 0;
  return to.u16(id).u32(checkValue(body, key)).put(body).done();
}

export function serverFrame(id: number, body: Uint8Array): Uint8Array {
  return new ByteWriter().u32(0).u16(id).put(body).done();
}
