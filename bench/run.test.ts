import { test } from 'vitest';

export interface Figure {
  name: string;
  /** How many times the reference, measured in the same run. */
  ratio: number;
  aim?: string;
}

const benches = import.meta.glob<{ bench(): Promise<Figure[]> }>('./*.bench.ts', { eager: false });

test('figures', { timeout: 600_000 }, async () => {
  const lines: string[] = [];
  for (const [file, load] of Object.entries(benches)) {
    lines.push(`\n${file.replace('./', '').replace('.bench.ts', '')}`);
    for (const { name, ratio, aim } of await (await load()).bench()) {
      const figure = ratio >= 100 ? ratio.toFixed(0) : ratio.toPrecision(3);
      lines.push(`  ${figure.padStart(8)} ×  ${name}${aim ? `  (aim: ${aim})` : ''}`);
    }
  }
  process.stdout.write(`${lines.join('\n')}\n`);
});
