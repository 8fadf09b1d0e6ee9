import { execFileSync } from 'node:child_process';
import { join } from 'node:path';

const root = join(import.meta.dirname, '..');

/** Builds the app, or the one in another folder, for browsers, and says where it lies then. */
export function buildWeb(name: string, env: Record<string, string> = {}, folder = root): string {
  const output = join(root, 'dist', name);
  execFileSync(
    join(root, 'node_modules/.bin/expo'),
    ['export', '-p', 'web', '--output-dir', output],
    { cwd: folder, env: { ...process.env, ...env }, stdio: 'ignore' },
  );
  return output;
}
