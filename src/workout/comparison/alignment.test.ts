import { expect, it, test } from 'vitest';
import { stream, streamOf } from '#/workout-model/streams/streams.fixture';
import { alignStreams, buildCumulativeDistance } from './alignment';
import { comparisonLines } from './lines';

/** Eastwards along the equator, 11.1 m a second. */
const place = (at: number) => ({ positionLat: 0, positionLong: at * 0.0001 });

test.each([
  ['places', streamOf(11, place), 111],
  [
    'a device that has lost itself for a moment',
    streamOf(11, (at) => (at === 4 ? {} : place(at))),
    89,
  ],
  ['speeds alone', streamOf(11, () => ({ speed: 36 })), 100],
  [
    'speeds around a quarter of an hour at a café',
    streamOf(11, (at) => ({ speed: 36, timeSeconds: at < 5 ? at : at + 900 })),
    90,
  ],
  ['neither places nor speeds', streamOf(11, () => ({})), 0],
])('the way of %s', (_, points, metres) => {
  expect(buildCumulativeDistance(points).at(-1)).toBeCloseTo(metres, -0.5);
});

it('reads both workouts at the same places, between samples too', () => {
  const a = streamOf(5, (at) => ({ power: at * 10 }));
  const b = stream({ timeSeconds: 0, power: 100 }, { timeSeconds: 8, power: 180 });
  expect(alignStreams(a, b, 'power', 'time')).toEqual([
    { x: 0, valueA: 0, valueB: 100 },
    { x: 2, valueA: 20, valueB: 120 },
    { x: 4, valueA: 40, valueB: 140 },
    { x: 6, valueA: 40, valueB: 160 },
    { x: 8, valueA: 40, valueB: 180 },
  ]);
  expect(alignStreams([], b, 'power', 'time')).toEqual([
    { x: 0, valueA: null, valueB: 100 },
    { x: 8, valueA: null, valueB: 180 },
  ]);
  const long = alignStreams(
    streamOf(5000, (at) => ({ power: at })),
    [],
    'power',
    'time',
  );
  expect(long).toHaveLength(2000);
  expect(long.slice(0, 4).map(({ valueA }) => valueA)).toEqual([0, 2, 5, 7]);
});

const plot = { left: 0, right: 100, top: 0, bottom: 100 };
const heights = (path: string) =>
  path
    .split(/[ML]/)
    .filter(Boolean)
    .map((point) => point.split(',').map(Number) as [number, number]);

it('draws both on one scale, each as far as it went', () => {
  const streamA = streamOf(101, () => ({ power: 300 }));
  const streamB = streamOf(51, (at) => ({ power: at === 0 ? 100 : 200 }));
  const drawn = comparisonLines({ streamA, streamB, metric: 'power', alignment: 'time' }, plot);
  expect(heights(drawn.lineA).at(-1)).toEqual([100, 0]);
  expect(heights(drawn.lineB).at(-1)).toEqual([50, 50]);
});

it('loses no sprint of a long ride', () => {
  const sprint = (at: number) => at % 210 < 8;
  const streamA = streamOf(21_600, (at) => ({ power: sprint(at) ? 900 : 150 }));
  const { lineA } = comparisonLines(
    { streamA, streamB: [], metric: 'power', alignment: 'time' },
    { ...plot, right: 350 },
  );
  expect(heights(lineA).filter(([, y]) => y === 0).length).toBeGreaterThanOrEqual(100);
});
