import CRC32 from 'crc-32';

// Client frame: u16 id, u32 check, body. Server frame: 4 bytes unused, u16 id, body. All big-endian; one WebSocket message is one frame.
export const HEADER_BYTES = 6;

const KEY_FACTOR = 3;
const KEY_STEP = 7_919;
const KEY_MODULUS = 0x3fff_ffff;

/** Client and server both advance the key with every frame that the client sends. */
export function nextKey(key: number): number {
  return (key * KEY_FACTOR + KEY_STEP) % KEY_MODULUS;
}

/** CRC-32 of the body minus the key, as an unsigned number. Given a check value in place of the key, it returns the key. */
export function getChecksum(body: Uint8Array, key: number): number {
  return (CRC32.buf(body) - key) >>> 0;
}

export function createClientFrame(id: number, key: number, body: Uint8Array): Uint8Array {
  const check = getChecksum(body, key);
  const frame = createFrame(body);
  frame[0] = id >> 8;
  frame[1] = id;
  for (let i = 0; i < 4; i++) frame[2 + i] = check >>> (24 - 8 * i);
  return frame;
}

export function createServerFrame(id: number, body: Uint8Array): Uint8Array {
  const frame = createFrame(body);
  frame[4] = id >> 8;
  frame[5] = id;
  return frame;
}

function createFrame(body: Uint8Array): Uint8Array {
  const frame = new Uint8Array(HEADER_BYTES + body.length);
  frame.set(body, HEADER_BYTES);
  return frame;
}
