import { fireEvent, render, screen } from '@testing-library/react';
import type { ReactElement } from 'react';
import { AccessibilityInfo, View } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { XeltoRadialMetric } from './ring';
import { XeltoAnnotatedLineChart } from './XeltoAnnotatedLineChart';
import { XeltoBarChart, XeltoGroupedBarChart } from './XeltoBarChart';
import { XeltoFillLineChart } from './XeltoFillLineChart';
import { XeltoHighlightedBarChart } from './XeltoHighlightedBarChart';
import { XeltoHorizontalBarList } from './XeltoHorizontalBarList';
import { type LineSeries, XeltoLineChart } from './XeltoLineChart';
import { XeltoSparkline } from './XeltoSparkline';

beforeEach(() => {
  // Without an answer nothing moves.
  vi.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockReturnValue(
    new Promise(() => undefined),
  );
  setRuntimeLocale('en');
});

const series = (...values: number[]): LineSeries => ({
  data: values.map((value) => ({ value })),
  color: '#29D4C6',
});
const draw = (chart: ReactElement) => render(chart).container;
const linesIn = (chart: Element) =>
  [...chart.querySelectorAll('path[fill=none]')].map((path) => path.getAttribute('d'));
const textsIn = (chart: Element) =>
  [...chart.querySelectorAll('text')].map((text) => text.textContent);

const hole = Number.NaN;
const bars = (...values: number[]) => values.map((value) => ({ label: 'a', value }));

test.each<[string, ReactElement]>([
  ['lines', <XeltoLineChart key="" series={[series(1, hole, 3), series(hole)]} />],
  [
    'annotated lines',
    <XeltoAnnotatedLineChart
      key=""
      series={[{ ...series(1, hole, 3), peakIndex: 5 }]}
      referenceLines={[{ y: 9 }]}
    />,
  ],
  ['a filled line', <XeltoFillLineChart key="" data={bars(1, hole, 3)} focusedIndex={1} />],
  ['an empty filled line', <XeltoFillLineChart key="" data={[]} />],
  ['a sparkline', <XeltoSparkline key="" filled endDot points={[1, hole, 3]} />],
  [
    'bars without a scale',
    <XeltoBarChart
      key=""
      maxValue={0}
      selectedGroupIndex={0}
      groups={[{ label: 'a', bars: [{ value: 0 }, { value: 5 }, { value: hole }] }]}
    />,
  ],
  ['bars without a value', <XeltoGroupedBarChart key="" data={[{ label: 'a', bars: [] }]} />],
  ['a highlighted bar', <XeltoHighlightedBarChart key="" data={bars(hole, 0)} />],
  ['a ring', <XeltoRadialMetric key="" value={hole} max={0} />],
  ['shares', <XeltoHorizontalBarList key="" items={bars(hole)} />],
])('what is missing leaves no trace in the drawing of %s', (_, chart) => {
  expect(draw(chart).innerHTML).not.toMatch(/NaN|Infinity|undefined/);
});

test('a line follows its values over the whole range, straight or smooth', () => {
  const [line] = linesIn(
    draw(<XeltoLineChart interpolation="linear" height={140} series={[series(0, 5, 10)]} />),
  );
  expect(line).toBe('M 8 116 L 150 66 L 292 16');
});

test('a flat line keeps its colours: its gradient is laid over the plot', () => {
  const chart = draw(<XeltoLineChart series={[series(0, 0, 0)]} />);
  const stroke = chart.querySelector('path[fill=none]')?.getAttribute('stroke');
  const gradient = chart.querySelector(`#${/#(\w+)/.exec(stroke ?? '')?.[1]}`);
  expect(gradient?.getAttribute('gradientUnits')).toBe('userSpaceOnUse');
});

test('two charts on one page have colours of their own', () => {
  const chart = <XeltoLineChart showArea series={[series(1, 2), series(2, 1)]} />;
  const page = draw(
    <View>
      {chart}
      {chart}
    </View>,
  );
  const ids = [...page.querySelectorAll('[id]')].map(({ id }) => id);
  expect(ids).toHaveLength(8);
  expect(new Set(ids).size).toBe(8);
});

test.each([
  [
    [0, 42],
    ['50', '38', '25', '13', '0'],
  ],
  [
    [-4, 0],
    ['100', '73', '45', '18', '-10'],
  ],
])('a filled line with %j counts in tens', (values, rows) => {
  expect(textsIn(draw(<XeltoFillLineChart showXLabels={false} data={bars(...values)} />))).toEqual(
    rows,
  );
});

test('the highest bar stands out, the first one of equals, and a bar of 0 can be seen', () => {
  const chart = draw(<XeltoHighlightedBarChart data={bars(0, 30, 30)} />);
  const drawn = [...chart.querySelectorAll('rect')];
  expect(drawn.map((bar) => /high/.test(bar.getAttribute('fill') ?? ''))).toEqual([
    false,
    true,
    false,
  ]);
  expect(drawn[0]?.getAttribute('height')).toBe('2');
});

test('the selected bars show their values where they are tall enough', () => {
  const groups = [{ label: 'a', bars: [{ value: 12.34 }, { value: 12 }, { value: 3 }] }];
  const chart = draw(<XeltoBarChart groups={groups} selectedGroupIndex={0} chartHeight={280} />);
  expect(chart.textContent).toBe('12.312a');
});

test('of two zones with one name, a press explains the one that was pressed', () => {
  const item = { label: 'Easy', value: 10 };
  const items = [
    { ...item, tooltip: '0 – 120' },
    { ...item, tooltip: '120 – 140' },
  ];
  render(<XeltoHorizontalBarList items={items} />);
  const shown = () => screen.getAllByRole('button').map((button) => button.textContent);
  const press = (at: number) => fireEvent.click(screen.getAllByRole('button')[at] as Element);
  press(1);
  expect(shown()).toEqual(['Easy', '120 – 140']);
  press(0);
  expect(shown()).toEqual(['0 – 120', 'Easy']);
  press(0);
  expect(shown()).toEqual(['Easy', 'Easy']);
});
