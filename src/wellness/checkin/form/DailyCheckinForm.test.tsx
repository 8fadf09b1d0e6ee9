/*
 * Drives the whole check-in form through its accessible roles and names, as a user would, and
 * checks the words on the page, the buttons that are off and the callbacks that ran. A small
 * stateful wrapper plays the owner of the draft, and the module variables `draft` and `done` carry
 * data in and out of it. A test therefore sets `draft` before it renders, and reads both
 * afterwards.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { makeDraft } from '../checkinModel';
import type { DailyCheckinDay, DailyCheckinDraft, DailyCheckinMetric } from '../types';
import { DailyCheckinForm, type DailyCheckinFormProps } from './DailyCheckinForm';

const frame = { x: 0, y: 0, width: 390, height: 844 };
const insets = { top: 0, left: 0, right: 0, bottom: 0 };

const today: DailyCheckinDay = {
  local_date: '2024-05-01',
  timezone: 'Asia/Tehran',
  prompt_due: true,
  prompt_hour: 6,
  checkin: null,
  metrics: {},
};
const answers = {
  sleep_quality: 4,
  energy: 3,
  muscle_soreness: 2,
  mental_stress: 1,
  illness_or_unusual_pain: false,
};
/**
 * 02:30 UTC is 06:00 in the time zone of `today`, which is the time the page must show.
 */
const reading = (quality_status: string): DailyCheckinMetric => ({
  value: 52,
  unit: 'ms',
  source: 'garmin',
  measurement_type: 'RMSSD',
  quality_status,
  observed_at: '2024-05-01T02:30:00Z',
});

let done: string[];
let draft: DailyCheckinDraft;
const note = (what: string) => () => void done.push(what);

/**
 * The draft is read from the module variable only on mounting, so a test that wants another one
 * must unmount first. Each render writes the current draft back for the assertions. `draft` comes
 * after the spread because the form has to show the edited one.
 */
function Form(props: Partial<DailyCheckinFormProps>) {
  const [written, write] = useState(draft);
  draft = written;
  return (
    <SafeAreaProvider initialMetrics={{ frame, insets }}>
      <DailyCheckinForm
        visible
        today={today}
        completed={false}
        pending={false}
        busy={false}
        error=""
        onChange={write}
        onClose={note('close')}
        onSubmit={note('submit')}
        onRetry={note('retry')}
        onReload={async () => false}
        onConnect={note('connect')}
        onEditCompleted={note('edit')}
        {...props}
        draft={written}
      />
    </SafeAreaProvider>
  );
}

/**
 * The async `act` lets effects and settled promises finish before the test looks at the page.
 */
const show = (props: Partial<DailyCheckinFormProps> = {}) =>
  act(async () => render(<Form {...props} />));
const page = () => screen.getByTestId('daily-checkin-scenic').textContent ?? '';
/**
 * Several buttons may bear the same name; the last one is taken, and a name that isn't there
 * throws.
 */
const button = (name: string | RegExp) =>
  screen.getAllByRole('button', { name }).at(-1) as HTMLElement;
const press = (name: string | RegExp) => act(async () => void fireEvent.click(button(name)));
const choose = (name: RegExp | string) =>
  act(async () => void fireEvent.click(screen.getByRole('radio', { name })));
const isOff = (name: string | RegExp) => button(name).getAttribute('aria-disabled') === 'true';

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  done = [];
  draft = makeDraft(today);
});

// Energy is answered already, so three questions and the review make up "1 / 4". Saving stays off
// at the review until the question about illness or pain is answered there, and the reopened
// question returns straight to it.
test('only open questions are asked, and one that is reopened leads back to the review', async () => {
  draft = { ...draft, answers: { energy: 4 } };
  await show();
  expect(page()).toContain('How was your sleep quality?');
  expect(page()).toContain('1 / 4');
  expect(isOff('Continue')).toBe(true);
  for (const name of [/Sleep quality: Good/, /Soreness: Mild/, /Stress: Calm/]) {
    await choose(name);
    await press('Continue');
  }
  expect(page()).toContain('One last check before saving');
  expect(isOff('Save check-in')).toBe(true);

  await press('Edit answer: Energy');
  expect(page()).toContain('How much energy do you have?');
  await choose('Energy: Depleted (1/5)');
  await press('Continue');
  await choose('Yes');
  expect(page()).toContain('Review before intense training');
  await press('Save check-in');
  expect(done).toEqual(['submit']);
  expect(draft.answers).toEqual({
    sleep_quality: 4,
    energy: 1,
    muscle_soreness: 2,
    mental_stress: 1,
    illness_or_unusual_pain: true,
  });
});

test('a double press on “Continue” doesn’t save', async () => {
  draft = { ...draft, answers };
  await show();
  await press('Edit answer: Energy');
  // With the clock standing still the two presses are 0 ms apart. The answers are complete, so
  // "Save" is enabled and only the guard against double presses can hold it back.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now());
  await press('Continue');
  await press('Save check-in');
  clock.mockRestore();
  expect(done).toEqual([]);
});

/**
 * The label has the day on a second line, hence `\s+` for the line break.
 */
const RELOAD = /^Load latest and discard local changes\s+Wednesday 1 May$/;

// Each row gives the props, the buttons that must be on and those that must be off. Waiting
// offline isn't treated as a failure, so no row may show the connection error. A pending form can
// be closed even while it sends.
test.each<[string, Partial<DailyCheckinFormProps>, (string | RegExp)[], string[]]>([
  ['waits for the network', { pending: true, error: 'offline' }, ['Retry', 'Close'], []],
  ['was refused', { pending: true, error: 'conflict' }, [RELOAD, 'Close'], ['Retry']],
  ['still sends', { pending: true, busy: true }, ['Close'], ['Saving…']],
  ['is saved', { completed: true, error: 'offline' }, ['Back', 'View and edit'], []],
  ['has answers that were refused', { error: 'invalid' }, [RELOAD, 'Save check-in'], []],
])('a check-in that %s', async (_, props, on, off) => {
  draft = { ...draft, answers };
  await show(props);
  expect([...on, ...off].map(isOff)).toEqual([...on.map(() => false), ...off.map(() => true)]);
  expect(page().includes('Could not connect')).toBe(false);
  if (props.pending) {
    await press('Close');
    expect(done).toEqual(['close']);
  }
});

// `onReload` answers false here, so the conflict text must give way to the connection error.
test('the server’s version that doesn’t come is no silent failure', async () => {
  draft = { ...draft, answers };
  await show({ pending: true, error: 'conflict' });
  expect(page()).not.toContain('Could not connect');
  await press(RELOAD);
  expect(page()).toContain('Could not connect. Your answers are kept. Try again.');
});

test('answers of an earlier day say which day they are about', async () => {
  draft = { ...draft, answers };
  await show({ isOver: true });
  expect(page()).toContain('Wednesday 1 May');
  cleanup();
  await show({ isOver: true, completed: true });
  expect(page()).not.toContain('Today');
});

// The columns are the reading's quality, the typed text, the words expected and whether there is
// an input field. Only an empty text beside a valid reading does without the field.
test.each([
  ['valid', '', 'Automatic · GARMIN', false],
  ['valid', '48', 'Manual entry', true],
  ['stale', '', 'Old data', true],
  ['invalid', '60', 'Invalid data', true],
  ['valid', '0', 'Check your answers, HRV and resting heart rate.', true],
])('a reading that is %s, beside %j typed: %s', async (quality, hrv, words, hasField) => {
  draft = { ...draft, answers, hrv };
  await show({ today: { ...today, metrics: { hrv: reading(quality) } } });
  expect(page()).toContain(words);
  expect(screen.queryByRole('textbox', { name: 'HRV' }) !== null).toBe(hasField);
  expect(isOff('Save check-in')).toBe(hrv === '0');
  // Clearing the typed value brings the device's reading back, even where the typed one was
  // invalid.
  if (quality !== 'valid' || !hasField) return;
  await press('Use watch data');
  expect(page()).toContain('52 ms');
  expect(page()).toContain('06:00');
});

test('a reading that the server refused is marked until it is another one', async () => {
  draft = { ...draft, answers, hrv: '900' };
  const words = 'This value wasn’t accepted';
  const props = { error: 'invalid', refusedReadings: { hrv: 900 } } as const;
  await show(props);
  // Splitting into two parts means that the words occur exactly once.
  expect(page().split(words)).toHaveLength(2);
  cleanup();
  draft = { ...draft, hrv: '90' };
  await show(props);
  expect(page()).not.toContain(words);
});

// The wrapper stays mounted while the form is hidden, so the sleep answer is kept. On reopening
// three questions are left, and with the review that gives "1 / 4" instead of "2 / 5".
test('each opening begins at the first open question', async () => {
  const view = render(<Form />);
  await choose(/Sleep quality: Good/);
  await press('Continue');
  expect(page()).toContain('2 / 5');
  view.rerender(<Form visible={false} />);
  await act(async () => view.rerender(<Form />));
  expect(page()).toContain('1 / 4');
  expect(page()).toContain('How much energy');
});
