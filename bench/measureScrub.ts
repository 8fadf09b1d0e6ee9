/**
 * Builds the design gallery, moves a mouse along its charts in Chromium and prints what it costs: for
 * the load of two years, the best efforts of a rider and of a coach's athletes, and the samples of six hours,
 * which are zoomed as well.
 */
import { chromium } from '@playwright/test';
import { startSandbox } from '../sandbox/server.ts';
import { chromiumPath } from '../scripts/chromium.ts';
import { buildWeb } from './buildWeb.ts';
import { zoomCost } from './zoomCost.ts';

const webRoot = buildWeb('bench-gallery', { EXPO_PUBLIC_GALLERY: '1' });
const server = await startSandbox({ port: 0, webRoot });
const browser = await chromium.launch({ executablePath: chromiumPath() });
const page = await browser.newPage({ viewport: { width: 390, height: 1400 } });

const address = (part: string) => `${server.url}/gallery?part=${part}&locale=en`;
async function scrubbed(part: string, at: number, how: 'over' | 'round' = 'over') {
  await page.goto(address(part));
  const chart = page.getByRole('slider').nth(at);
  await chart.scrollIntoViewIfNeeded();
  return page.evaluate(scrubCost, { touch: await chart.elementHandle(), how });
}

const costs = {
  load: await scrubbed('load', 1),
  curves: await scrubbed('curves', 1),
  stream: await scrubbed('stream', 0),
  trends: await scrubbed('trends', 0),
  dial: await scrubbed('plan', 0, 'round'),
};
await browser.close();
const zoom = await zoomCost(address('stream'));
await server.close();
console.log(JSON.stringify({ ...costs, zoom }));

interface Scrub {
  touch: Element | null;
  /** With the mouse over a chart, or with its button held round a dial. */
  how: 'over' | 'round';
}

async function scrubCost({ touch, how }: Scrub) {
  if (!touch) throw new Error('The gallery has no such chart');
  const SCRUB_MS = 3000;
  /** Milliseconds a frame while something happens in each of them. */
  async function meanFrame(work: (share: number) => void): Promise<number> {
    const began = await new Promise<number>(requestAnimationFrame);
    let [now, frames] = [began, 0];
    while (now - began < SCRUB_MS) {
      work((now - began) / SCRUB_MS);
      now = await new Promise<number>(requestAnimationFrame);
      frames += 1;
    }
    return (now - began) / frames;
  }

  const { left, top, width } = touch.getBoundingClientRect();
  const round = (type: string, share: number) => {
    const angle = Math.PI * (0.5 + share);
    const clientX = left + width * (0.5 + 0.38 * Math.cos(angle));
    const clientY = top + width * (0.5 + 0.38 * Math.sin(angle));
    const held = { clientX, clientY, button: 0, buttons: 1, bubbles: true };
    touch.dispatchEvent(new MouseEvent(type, held));
  };
  const scrub = (share: number) => {
    if (how === 'round') {
      round('mousemove', share);
      return;
    }
    const place = { clientX: left + share * width, clientY: top + 100 };
    const move = { ...place, pointerType: 'mouse', pointerId: 1, isPrimary: true, bubbles: true };
    touch.dispatchEvent(new PointerEvent('pointermove', move));
  };
  const plain = document.createElement('div');
  plain.style.cssText = 'position:fixed;left:0;top:0;width:2px;height:200px;background:red';
  document.body.append(plain);
  const move = (share: number) => {
    plain.style.transform = `translateX(${share * width}px)`;
  };

  const drawing = touch.parentElement?.querySelector('svg');
  let changes = 0;
  const watch = new MutationObserver((records) => {
    changes += records.length;
  });
  if (!drawing) throw new Error('The chart has no drawing');
  watch.observe(drawing, { attributes: true, childList: true, subtree: true, characterData: true });

  let [ours, theirs] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  const value = () => touch.getAttribute('aria-valuetext') ?? touch.getAttribute('aria-valuenow');
  const read = value();
  if (how === 'round') round('mousedown', 0);
  for (let round = 0; round < 2; round += 1) {
    ours = Math.min(ours, await meanFrame(scrub));
    theirs = Math.min(theirs, await meanFrame(move));
  }
  scrub(0.5);
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  if (value() === read) throw new Error('The chart did not follow');
  return { ratio: ours / theirs, milliseconds: ours, changes };
}
