import { spawnSync } from 'node:child_process';

// A log holds what failed and nothing else, so that it can be read from its end.
const watched = process.stdout.isTTY;

/** Runs a program, and tells whether it succeeded. */
export function run(program: string, args: string[], env?: Record<string, string>): boolean {
  const { error, status, stdout, stderr } = spawnSync(program, args, {
    stdio: watched ? 'inherit' : 'pipe',
    maxBuffer: 2 ** 28,
    env: { ...process.env, ...env },
  });
  if (error) console.log(error.message);
  else if (status !== 0 && !watched) console.log(`${stdout}\n${stderr}`);
  return status === 0;
}
