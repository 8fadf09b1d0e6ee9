import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import type { QuickEntry, SimpleWorkoutEntryProps } from '../formPieces';
import { SimpleWorkoutEntry } from './SimpleWorkoutEntry';

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

const [RUN, BIKE, DAY_OFF, STRENGTH] = [1, 2, 7, 9];
const callbacks = {
  onTitle: vi.fn(),
  onDescription: vi.fn(),
  onBack: vi.fn(),
  onDatePress: vi.fn(),
  onSportPress: vi.fn(),
  onStructured: vi.fn(),
  onSave: vi.fn(),
};

let entry: QuickEntry;
type Start = Partial<Omit<SimpleWorkoutEntryProps, 'entry'>> & Partial<QuickEntry>;

/** Holds the entry as the form does. */
function Form({ minutes = 0, kilometers = 0, load = '', mode = 'planned', ...card }: Start) {
  const [held, hold] = useState<QuickEntry>({
    minutes,
    kilometers,
    load,
    mode,
    rpe: null,
    loadMethod: 'manual',
    details: { elevation: '90' },
  });
  entry = held;
  return (
    <SimpleWorkoutEntry
      {...callbacks}
      sportId={RUN}
      sportName="Run"
      athleteName="Sara"
      date="1403/01/05"
      title=""
      description=""
      future={false}
      embedded={false}
      editing={false}
      saving={false}
      disabled={false}
      {...card}
      entry={held}
      onEntry={(part) => hold((before) => ({ ...before, ...part }))}
    />
  );
}

const button = (name: string) => screen.queryByRole('button', { name });
const isOff = (name: string) => button(name)?.getAttribute('aria-disabled') === 'true';
const sliders = () =>
  screen.queryAllByRole('slider').map((slider) => slider.getAttribute('aria-label'));
const turn = (name: string, value: string) =>
  fireEvent.change(screen.getByRole('combobox', { name }), { target: { value } });
const press = (slider: string, key: string) =>
  fireEvent.keyDown(screen.getByRole('slider', { name: slider }), { key });

const measures = ['Workout duration', 'Distance', 'Training load'];

test.each<[string, Start, string, string, string[], checkbox: boolean]>([
  ['a planned run', {}, 'Add this session', 'Add to plan', measures, true],
  ['a run done', { mode: 'completed', minutes: 5 }, 'Save this', 'Save completed', measures, true],
  ['a run to come', { future: true }, 'Add this session', 'Add to plan', measures, false],
  ['a stored run', { editing: true }, 'Add this session', 'Save changes', measures, true],
  ['a rest day', { sportId: DAY_OFF }, 'Rest days', 'Add to plan', [], false],
  [
    'strength',
    { sportId: STRENGTH },
    'Add this session',
    'Add to plan',
    ['Workout duration', 'Training load'],
    true,
  ],
])('the card of %s has what belongs to it', (_, start, hint, save, expected, checkbox) => {
  render(<Form {...start} />);
  screen.getByText(new RegExp(`^${hint}`));
  screen.getByRole('button', { name: new RegExp(`^${save}`) });
  expect(sliders()).toEqual(expected);
  expect(screen.queryByRole('checkbox', { name: 'Workout completed' }) !== null).toBe(checkbox);
});

test('what is done needs a time, a distance or a load before it is saved', () => {
  render(<Form mode="completed" />);
  screen.getByText('Enter a whole load value between 0 and 10,000.');
  expect(isOff('Save completed workout')).toBe(true);
  press('Training load', 'ArrowRight');
  expect(isOff('Save completed workout')).toBe(false);
  expect(entry.load).toBe('5');
});

test('a pace alone can’t be saved; a distance then makes the duration', () => {
  render(<Form />);
  turn('Pace minutes', '6');
  screen.getByText('Set duration or distance to save the selected pace.');
  expect(isOff('Add to plan')).toBe(true);
  press('Distance', 'ArrowRight');
  expect(entry).toMatchObject({ minutes: 0.6, kilometers: 0.1 });
  expect(isOff('Add to plan')).toBe(false);
});

test.each([
  ['a stored session was done leaves its plan alone', true, { minutes: 60, kilometers: 10.1 }],
  ['a new session was done holds for its plan as well', false, { minutes: 60.6, kilometers: 10.1 }],
])('the pace at which %s', (_, editing, expected) => {
  render(<Form editing={editing} mode="completed" minutes={60} kilometers={10} />);
  turn('Pace minutes', '6');
  fireEvent.click(screen.getByRole('checkbox', { name: 'Workout completed' }));
  press('Distance', 'ArrowRight');
  expect(entry).toMatchObject({ mode: 'planned', ...expected });
});

test('another sport takes back the distance and the details, a rest day in between doesn’t', () => {
  const { rerender } = render(<Form minutes={30} kilometers={10} load="50" />);
  rerender(<Form sportId={DAY_OFF} />);
  rerender(<Form sportId={BIKE} />);
  expect(entry).toMatchObject({ minutes: 30, kilometers: 10, load: '50' });
  rerender(<Form sportId={RUN} />);
  expect(entry).toMatchObject({ minutes: 30, kilometers: 0, load: '50', details: {} });
  // One that was left by mistake has them still.
  rerender(<Form sportId={BIKE} />);
  expect(entry).toMatchObject({ kilometers: 10, details: { elevation: '90' } });
});

test('a long session can be made shorter and as long again', () => {
  render(<Form minutes={400} load="1111" />);
  press('Workout duration', 'PageDown');
  press('Workout duration', 'End');
  press('Training load', 'Home');
  press('Training load', 'End');
  expect(entry).toMatchObject({ minutes: 400, load: '1130' });
});

test('details of the sport are entered beside the measures', () => {
  render(<Form mode="completed" minutes={30} kilometers={10.55} />);
  fireEvent.click(screen.getByText('Add sport details (optional)'));
  const field = screen.getByRole('textbox', { name: 'Average heart rate (bpm)' });
  fireEvent.change(field, { target: { value: '150' } });
  const details = { elevation: '90', averageHeartRate: '150' };
  expect(entry).toMatchObject({ minutes: 30, kilometers: 10.55, details });
});

test('nothing changes during a save', () => {
  render(<Form saving minutes={30} kilometers={10} />);
  for (const name of measures) press(name, 'End');
  expect(entry).toMatchObject({ minutes: 30, kilometers: 10, load: '' });
  expect(isOff('Saving…')).toBe(true);
});
