import { toBase64 } from '#/platform/base64';
import { files } from '#/platform/files';

const RATE = 8000;
const COUNT = 2000;
const HERTZ = 880;
const PEAK = 12_000;
/** Samples that it takes to swell and to fade. */
const EDGE = 80;
const HEADER = 44;

/** A quarter of a second of a clear tone, as a WAV file. */
export function cueTone(): Uint8Array {
  const data = new DataView(new ArrayBuffer(HEADER + 2 * COUNT));
  const name = (at: number, text: string) =>
    [...text].forEach((letter, index) => void data.setUint8(at + index, letter.charCodeAt(0)));
  const long = (at: number, value: number) => data.setUint32(at, value, true);
  const short = (at: number, value: number) => data.setUint16(at, value, true);
  name(0, 'RIFF');
  long(4, data.byteLength - 8);
  name(8, 'WAVEfmt ');
  long(16, 16);
  short(20, 1);
  short(22, 1);
  long(24, RATE);
  long(28, 2 * RATE);
  short(32, 2);
  short(34, 16);
  name(36, 'data');
  long(40, 2 * COUNT);
  for (let at = 0; at < COUNT; at += 1) {
    const swell = Math.min(1, at / EDGE, (COUNT - at) / EDGE);
    const value = Math.sin((2 * Math.PI * HERTZ * at) / RATE) * PEAK * swell;
    data.setInt16(HEADER + 2 * at, Math.round(value), true);
  }
  return new Uint8Array(data.buffer);
}

async function writeTone(): Promise<string> {
  if (!files.caches) return `data:audio/wav;base64,${toBase64(cueTone())}`;
  const path = `${files.caches}/xelto-workout-cue.wav`;
  await files.writeBytes(path, cueTone());
  return path;
}

let written: Promise<string> | null = null;

/** Where the tone can be played from. */
export function cueToneSource(): Promise<string> {
  const task = written ?? writeTone();
  written = task;
  task.catch(() => {
    written = null;
  });
  return task;
}
