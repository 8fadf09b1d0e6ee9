/*
 * Renders the fields in a small form that holds the entry as a real screen would, and checks them
 * through what a user sees or types. The tests cover which fields a sport has, how the load is
 * estimated or typed, and what happens to an entry when the sport changes.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { ActualWorkoutFields } from './ActualWorkoutFields';
import { type ActualEntry, emptyActualEntry } from './actualEntry';

// The labels are looked up in English, so the texts must be loaded and the language set before
// each render.
beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

/**
 * 5400 seconds show as 90 min, the distance comes as text, and a planned load of 0 shows as a
 * dash.
 */
const plan = {
  total_time_planned: 5400,
  distance_planned: '1500',
  tss_planned: 0,
  structure: null,
};

/**
 * The value of the latest render, kept outside the form so that a test can look at it.
 */
let entry: ActualEntry;
function Form({ sportId, start = {} }: { sportId: number; start?: Partial<ActualEntry> }) {
  // The start counts for the first render alone; a later rerender with another start changes
  // nothing.
  const [value, setValue] = useState({ ...emptyActualEntry(), ...start });
  entry = value;
  return <ActualWorkoutFields sportId={sportId} value={value} workout={plan} onChange={setValue} />;
}

const labels = () =>
  screen.getAllByRole('textbox').map((field) => field.getAttribute('aria-label'));
const press = (name: string) => fireEvent.click(screen.getByText(name));

test('a swim has its distance in metres, a strength session has none', () => {
  const { unmount } = render(<Form sportId={3} />);
  expect(labels()).toEqual(['Actual duration', 'Actual distance', 'Actual training load']);
  expect(
    screen.getAllByLabelText(/^Planned/).map((each) => each.getAttribute('aria-label')),
  ).toEqual(['Planned: 90 min', 'Planned: 1500 m', 'Planned: — TSS']);
  unmount();
  render(<Form sportId={9} />);
  expect(labels()).toEqual(['Actual duration', 'Actual training load']);
});

test('the load is estimated from the effort, and a typed one waits meanwhile', () => {
  // The minutes are 45 in Persian digits, which the estimate has to understand.
  render(<Form sportId={1} start={{ minutes: '۴۵', load: '80' }} />);
  press('Estimate from RPE');
  const effort = screen.getByLabelText('Perceived effort (1 to 10)');
  // 11 lies outside the scale and 6.5 isn't a whole number, so neither gives an estimate.
  for (const [typed, load] of [
    ['7', '53'],
    ['11', '—'],
    ['6.5', '—'],
  ] as const) {
    fireEvent.change(effort, { target: { value: typed } });
    expect(document.body.textContent).toContain(`Estimated load: ${load}`);
  }
  press('Enter load');
  // The typed 80 was never overwritten by the estimate of 53.
  expect(screen.getByLabelText<HTMLInputElement>('Actual training load').value).toBe('80');
});

test('another sport takes back what only the first one has, until that is chosen again', () => {
  const typed = { minutes: '30', distance: '5', details: { elevation: '90' } };
  const { rerender } = render(<Form sportId={1} start={typed} />);
  expect(entry).toMatchObject(typed);
  rerender(<Form sportId={3} />);
  // The minutes mean the same in every sport and stay.
  expect(entry).toMatchObject({ minutes: '30', distance: '', details: {} });
  // As the start is ignored by now, the distance and details can only come from what the fields
  // remembered.
  rerender(<Form sportId={1} start={typed} />);
  expect(entry).toMatchObject(typed);
});
