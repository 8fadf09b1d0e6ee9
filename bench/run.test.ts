/*
 * Runs the `bench()` of each `.bench.ts` file in this folder, one after another, and prints its
 * ratios beside their aims. Nothing is asserted, so a missed aim only shows in the printout; only
 * a throw or the time limit fails the run.
 */
import { readdirSync } from 'node:fs';
import { test } from 'vitest';
import type { Figure } from './figure';

const folder = import.meta.dirname;
const subjects = readdirSync(folder)
  .filter((name) => name.endsWith('.bench.ts'))
  .map((name) => name.replace('.bench.ts', ''));

test('figures', { timeout: 1_200_000 }, async () => {
  const lines: string[] = [];
  for (const subject of subjects) {
    lines.push(`\n${subject}`);
    const { bench }: { bench(): Promise<Figure[]> } = await import(`./${subject}.bench.ts`);
    for (const { name, ratio, aim } of await bench()) {
      // Three significant digits below 100, none after the point from there on: 0.04567 prints as
      // 0.0457, and 123.4 as 123.
      const figure = ratio >= 100 ? ratio.toFixed(0) : ratio.toPrecision(3);
      lines.push(`  ${figure.padStart(8)} ×  ${name}${aim ? `  (aim: ${aim})` : ''}`);
    }
  }
  process.stdout.write(`${lines.join('\n')}\n`);
});
