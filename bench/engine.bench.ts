import { execFileSync } from 'node:child_process';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { EngineFigures } from './engineTasks';
import type { Figure } from './figure';

const folder = join(import.meta.dirname, '../dist/bench-engine');

/** React Native's own start, which would ask for a phone; the tasks themselves are module 0. */
const NATIVE_START = /^__r\([1-9]\d*\);$/gm;

/** Bundles and compiles the tasks as a release of the app is, and runs them in that engine. */
function measure(engine: string): EngineFigures {
  const [bundle, compiled] = [join(folder, 'tasks.js'), join(folder, 'tasks.hbc')];
  mkdirSync(folder, { recursive: true });
  const release = ['--platform', 'android', '--dev', 'false', '--bundle-output', bundle];
  execFileSync(
    'node_modules/.bin/expo',
    ['export:embed', '--entry-file', 'bench/engineTasks.ts', ...release],
    {
      env: { ...process.env, EXPO_PUBLIC_BASE_HOST: 'https://sandbox.invalid' },
      stdio: 'ignore',
    },
  );
  writeFileSync(bundle, readFileSync(bundle, 'utf8').replace(NATIVE_START, ''));
  execFileSync(engine, ['-w', '-O', '-emit-binary', '-out', compiled, bundle]);
  return JSON.parse(execFileSync(engine, [compiled], { encoding: 'utf8' }));
}

/** Phones interpret what Node compiles. `HERMES` names their engine; without it there is nothing to tell. */
export async function bench(): Promise<Figure[]> {
  const engine = process.env.HERMES;
  if (!engine) return [];
  const { samples, columns, line, packed, base64 } = measure(engine);
  const of = "in the phones' engine / JSON.parse of the answer there";
  return [
    { name: `six hours of samples ${of}`, ratio: samples, aim: 'at most 2.2' },
    { name: `their columns ${of}`, ratio: columns, aim: 'at most 1.3' },
    { name: `the line of a notice's card ${of}`, ratio: line, aim: 'at most 3.2' },
    { name: `the same text packed for upload ${of}`, ratio: packed, aim: 'at most 70' },
    { name: 'a megabyte as Base64 there / btoa alone', ratio: base64, aim: 'at most 10' },
  ];
}
