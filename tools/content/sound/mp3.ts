import { Mp3Encoder } from '@breezystack/lamejs';
import { SAMPLE_RATE } from './synth.ts';

/** Samples of silence that the encoder puts before the sound. */
const ENCODER_DELAY = 576;
const FRAME_SAMPLES = 576;

/** Encodes one channel. The file tells players how much silence to cut off at both ends, because loops would stumble over it. */
export function encodeMp3(pcm: Int16Array, kbps: number): Uint8Array {
  const encoder = new Mp3Encoder(1, SAMPLE_RATE, kbps);
  const sound = Buffer.concat([encoder.encodeBuffer(pcm), encoder.flush()].map((part) => new Uint8Array(part)));
  const frames = Math.round(sound.length / ((72 * kbps * 1000) / SAMPLE_RATE));
  return Buffer.concat([createInfoFrame(sound, frames, frames * FRAME_SAMPLES - pcm.length - ENCODER_DELAY), sound]);
}

/** A silent first frame that carries the number of frames and the padding at both ends. */
function createInfoFrame(sound: Buffer, frames: number, padding: number): Buffer {
  // The header is that of the first sound frame, but without the extra byte that such frames may have.
  const frame = Buffer.alloc(104);
  sound.copy(frame, 0, 0, 4);
  frame[2]! &= ~2;
  let at = frame.write('Info', 13) + 13;
  at = frame.writeUInt32BE(1, at);
  at = frame.writeUInt32BE(frames, at);
  frame.write('LAME3.100', at, 'latin1');
  frame.writeUIntBE((ENCODER_DELAY << 12) | padding, at + 21, 3);
  return frame;
}
