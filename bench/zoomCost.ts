/*
 * Opens the gallery in a browser and zooms two charts of the same size in turn, its own by wheel
 * events and a uPlot chart by setting its scale. Both go through the same number of steps, in and
 * out again, and the mean time between frames is taken as the cost. The result is the ratio of the
 * two best rounds, with the gallery's own milliseconds beside it.
 */
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { chromiumPath } from '../scripts/chromium.ts';

const CHART = join(import.meta.dirname, '../node_modules/uplot/dist/uPlot.iife.min.js');

/**
 * How long a frame takes in which six hours with four lines are zoomed by one step: in the gallery's
 * chart, and in the quickest chart package for browsers.
 */
export async function zoomCost(address: string) {
  // Frames come as quickly as they are ready, so that their distance is what they cost.
  const args = ['--disable-frame-rate-limit', '--disable-gpu-vsync'];
  const browser = await chromium.launch({ executablePath: chromiumPath(), args });
  const page = await browser.newPage({ viewport: { width: 390, height: 1400 } });
  await page.goto(address);
  const chart = page.getByRole('slider').nth(2);
  await chart.scrollIntoViewIfNeeded();
  // The script leaves its class on the page's global object, where the function below picks it up,
  // so it has to be loaded first.
  await page.addScriptTag({ path: CHART });
  const cost = await page.evaluate(compareZoom, await chart.elementHandle());
  await browser.close();
  return cost;
}

interface PlainChart {
  setScale: (axis: string, range: { min: number; max: number }) => void;
}
type PlainChartClass = new (options: object, data: number[][], place: Element) => PlainChart;

/**
 * Runs inside the page: Playwright sends it over as text, so it can use nothing from this module
 * except types, which are gone by then. Its constants therefore stand inside it.
 */
async function compareZoom(touch: Element | null) {
  const drawing = touch?.parentElement?.querySelector('svg');
  if (!touch || !drawing) throw new Error('The gallery has no such chart');
  const SECONDS = 21_600;
  const STEPS = 40;
  const { left, top, width, height } = touch.getBoundingClientRect();

  const times = Array.from({ length: SECONDS }, (_, second) => second);
  const wave = (by: number) =>
    times.map((second) => 100 + 60 * Math.sin(second / by) + ((second * 7919) % 37));
  // Laid over the page at the size of the gallery's chart, so that both have the same area to
  // draw.
  const place = document.createElement('div');
  place.style.cssText = `position:fixed;left:0;top:0;width:${width}px;height:${height}px`;
  document.body.append(place);
  const PlainChart = (globalThis as unknown as { uPlot: PlainChartClass }).uPlot;
  const lines = ['#da17d8', '#9d3e41', '#ebb550', '#237e0d'];
  const plain = new PlainChart(
    {
      width,
      height,
      legend: { show: false },
      cursor: { show: false },
      scales: { x: { time: false } },
      axes: [{ show: false }, { show: false }],
      series: [{}, ...lines.map((stroke) => ({ stroke, width: 1.8 }))],
    },
    [times, wave(300), wave(500), wave(700), wave(900)],
    place,
  );

  /** Goes in by so many steps, and out again. */
  async function meanFrame(zoom: (direction: 1 | -1, step: number) => void): Promise<number> {
    const began = await new Promise<number>(requestAnimationFrame);
    let now = began;
    for (let step = 0; step < 2 * STEPS; step += 1) {
      // With 40 steps, the step given goes 1 to 40 on the way in and 39 to 0 on the way out. Each
      // round so ends at the full range, where the next one begins.
      zoom(step < STEPS ? 1 : -1, step < STEPS ? step + 1 : 2 * STEPS - step - 1);
      now = await new Promise<number>(requestAnimationFrame);
    }
    return (now - began) / (2 * STEPS);
  }
  // Browsers report a pinch on a trackpad as a wheel event with the control key held. A negative
  // deltaY goes in.
  const turn = (direction: 1 | -1) =>
    touch.dispatchEvent(
      new WheelEvent('wheel', {
        clientX: left + width / 2,
        clientY: top + 50,
        deltaY: -5 * direction,
        ctrlKey: true,
        bubbles: true,
        cancelable: true,
      }),
    );
  const scale = (_: 1 | -1, step: number) => {
    // Half the visible range shrinks evenly in proportion: 10,800 seconds at step 0, about 3,973
    // at step 20 and 1,462 at step 40.
    const half = (SECONDS / 2) * Math.exp(-step / 20);
    plain.setScale('x', { min: SECONDS / 2 - half, max: SECONDS / 2 + half });
  };

  // One trial step proves that the wheel events reach the chart. Otherwise frames in which nothing
  // happens would pass for quick ones.
  const before = drawing.innerHTML;
  turn(1);
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  if (drawing.innerHTML === before) throw new Error('The chart did not zoom');
  // Takes the trial step back, so that the measured rounds start from the full range.
  turn(-1);

  // The charts take turns, and the quickest of five rounds counts for each, so a passing
  // disturbance of the machine weighs little.
  let [ours, theirs] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let round = 0; round < 5; round += 1) {
    ours = Math.min(ours, await meanFrame(turn));
    theirs = Math.min(theirs, await meanFrame(scale));
  }
  return { ratio: ours / theirs, milliseconds: ours };
}
