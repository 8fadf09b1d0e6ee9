import { readdirSync } from 'node:fs';
import { test } from 'vitest';
import type { Figure } from './figure';

const folder = import.meta.dirname;
const benches = readdirSync(folder).filter(
  (name) => name.endsWith('.bench.ts') || name.endsWith('.bench.tsx'),
);

test('figures', { timeout: 600_000 }, async () => {
  const lines: string[] = [];
  for (const file of benches) {
    lines.push(`\n${file.replace(/\.bench\.tsx?$/, '')}`);
    const { bench }: { bench(): Promise<Figure[]> } = await import(`./${file}`);
    for (const { name, ratio, aim } of await bench()) {
      const figure = ratio >= 100 ? ratio.toFixed(0) : ratio.toPrecision(3);
      lines.push(`  ${figure.padStart(8)} ×  ${name}${aim ? `  (aim: ${aim})` : ''}`);
    }
  }
  process.stdout.write(`${lines.join('\n')}\n`);
});
