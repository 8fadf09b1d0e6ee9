/*
 * Checks a set of interface parts from outside: it renders them, finds their buttons by accessible
 * name, presses them and looks at which callbacks ran with which arguments. Small tables cover the
 * pure helpers that choose an accent, an icon or a place on a bar. The tests share one setup,
 * which loads the texts once and puts the language back to English before each test, so the
 * English names looked up here hold. Tests that depend on waiting switch to fake timers before
 * they render.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { AccessibilityInfo } from 'react-native';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { DSChartLibCard } from './DSChartLibCard';
import { DSChartManagerRow } from './DSChartManagerRow';
import { sportAccent, XeltoDayWorkoutListRtl } from './XeltoDayWorkoutList';
import { metricIcon, thumbPlace, XeltoReadinessWidgetFa } from './XeltoReadinessWidget';

beforeAll(loadAllTexts);
beforeEach(() => {
  // Without an answer nothing moves.
  vi.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockReturnValue(
    new Promise(() => undefined),
  );
  setRuntimeLocale('en');
});
// Unmounting comes first, so a component's cleanup still meets the timers it was started with.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

// Case plays no part in the match, and an unknown, empty or missing sport falls back to neutral.
test.each([
  ['Cycling', 'cyan'],
  ['RUN', 'pink'],
  ['Rowing', 'neutral'],
  ['', 'neutral'],
  [undefined, 'neutral'],
])('%s has the accent %s', (sport, accent) => {
  expect(sportAccent(sport)).toBe(accent);
});

test('a day lists its workouts, and a press hands back the one that was pressed', () => {
  const onPress = vi.fn();
  // The first item has neither id, sport nor handler, so pressing it below also shows that a press
  // without a handler does no harm.
  const items = [
    { title: 'No sport' },
    { id: '7', sport: 'run', title: 'Easy', metrics: ['5 km'], done: true, onPress },
  ];
  render(<XeltoDayWorkoutListRtl items={items} />);
  const cards = screen.getAllByRole('button');
  // A sport adds its initial in front, and a finished workout ends in ✓ where the other has ›.
  expect(cards.map((card) => card.textContent)).toEqual(['No sport›', 'REasy5 km✓']);
  // Signs would be read by their own names.
  screen.getByRole('button', { name: 'No sport' });
  screen.getByRole('button', { name: /5 km ?Completed$/ });
  for (const card of cards) fireEvent.click(card);
  expect(onPress.mock.calls).toEqual([[items[1]]]);
});

// The place stays between 2 and 96. Mirroring counts from the other end, so 40 stands at 60, while
// 0 would stand at 100 and is held at 96.
test.each([
  [0, false, 2],
  [100, false, 96],
  [0, true, 96],
  [130, true, 2],
  [40, true, 60],
  [Number.NaN, false, 2],
])('readiness %s (mirrored: %s) stands at %i percent', (value, mirrored, place) => {
  expect(thumbPlace(value, mirrored)).toBe(place);
});

// Fatigue wins where a label names recovery as well. "Sleep" shows the accent deciding, with the
// bolt left when there is none.
test.each([
  ['Recovery after fatigue', undefined, 'mci/battery-low'],
  ['باطری', 'green', 'mci/battery-medium'],
  ['Performance', 'ember', 'mci/lightning-bolt-outline'],
  ['Sleep', 'cyan', 'mci/water-outline'],
  ['Sleep', undefined, 'mci/lightning-bolt-outline'],
] as const)('the figure %s (%s) has the icon %s', (label, accent, icon) => {
  expect(metricIcon(label, accent)).toBe(icon);
});

test('a pressed readiness figure is reported by its key', () => {
  const onMetricPress = vi.fn();
  const figures = { readiness: 70, recovery: 81, fatigue: 34, form: 12 };
  const { rerender } = render(
    <XeltoReadinessWidgetFa {...figures} onMetricPress={onMetricPress} />,
  );
  for (const name of ['Recovery 81', 'Form 12', 'Fatigue 34']) {
    fireEvent.click(screen.getByRole('button', { name }));
  }
  // Pressing "Form 12" reports 'readiness', not 'form'.
  expect(onMetricPress.mock.calls).toEqual([['recovery'], ['readiness'], ['fatigue']]);
  rerender(<XeltoReadinessWidgetFa {...figures} />);
  expect(screen.queryAllByRole('button')).toEqual([]);
});

test('a chart is added once, says so for a moment and can then be removed', () => {
  vi.useFakeTimers();
  const [onAdd, onRemove] = [vi.fn(), vi.fn()];
  const card = (isAdded: boolean) => (
    <DSChartLibCard
      isAdded={isAdded}
      onAdd={onAdd}
      onRemove={onRemove}
      name="Load"
      description=""
      chartType="pmc_report"
      color="#29D4C6"
      category=""
      categoryColor="#F5B740"
    />
  );
  const { rerender } = render(card(false));
  const add = screen.getByRole('button', { name: 'Add Load' });
  // Both clicks fall into one act, so the second arrives before React has rendered again and must
  // still not add the chart twice.
  act(() => {
    add.click();
    add.click();
  });
  expect(onAdd).toHaveBeenCalledOnce();
  rerender(card(true));
  expect(screen.queryByRole('button')).toBeNull();
  expect(screen.getByText('Added')).toBeTruthy();
  // Taking the chart away during the "Added" moment brings the button back, but still disabled.
  rerender(card(false));
  expect(screen.getByRole('button', { name: 'Add Load' }).getAttribute('aria-disabled')).toBe(
    'true',
  );
  rerender(card(true));
  // Once 1600 ms have passed, the notice has given way to the remove button.
  act(() => vi.advanceTimersByTime(1600));
  fireEvent.click(screen.getByRole('button', { name: /Remove chart Load$/ }));
  expect(onRemove).toHaveBeenCalledOnce();
});

test('only holding the handle drags a chart', () => {
  vi.useFakeTimers();
  const drag = vi.fn();
  render(
    <DSChartManagerRow
      drag={drag}
      name="Load"
      description=""
      chartType=""
      color=""
      isDragging={false}
      onConfigure={vi.fn()}
      onDelete={vi.fn()}
    />,
  );
  const handle = screen.getByRole('button', { name: 'Move chart Load' });
  fireEvent.click(handle);
  expect(drag).not.toHaveBeenCalled();
  // A plain click did nothing; the button has to stay down, here for 200 ms, before the drag
  // begins.
  fireEvent.mouseDown(handle, { button: 0 });
  act(() => vi.advanceTimersByTime(200));
  expect(drag).toHaveBeenCalledOnce();
});
