import { execFileSync } from 'node:child_process';

interface Cost {
  /** How many times as long as the reference a frame takes. */
  ratio: number;
  milliseconds: number;
  /** Nodes of the drawing that changed. */
  changes: number;
}
interface BrowserCosts {
  load: Cost;
  curves: Cost;
  stream: Cost;
  trends: Cost;
  dial: Cost;
  zoom: Omit<Cost, 'changes'>;
}

let measured: BrowserCosts | undefined;

/** What moving over the charts costs in a browser, measured once for all that report it. */
export function browserCosts(): BrowserCosts {
  if (measured) return measured;
  const printed = execFileSync('node_modules/.bin/node', ['bench/measureScrub.ts'], {
    encoding: 'utf8',
  });
  measured = JSON.parse(printed.trim().split('\n').at(-1) ?? '') as BrowserCosts;
  return measured;
}
