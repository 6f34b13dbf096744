import { Mp3Encoder } from '@breezystack/lamejs';
import { RATE } from './synth.ts';

/** One channel at `kbps`. */
export function encodeMp3(pcm: Int16Array, kbps: number): Uint8Array {
  const encoder = new Mp3Encoder(1, RATE, kbps);
  return Buffer.concat([encoder.encodeBuffer(pcm), encoder.flush()].map((part) => new Uint8Array(part)));
}
