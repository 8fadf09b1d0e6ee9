/*
 * Renders the ring card under a connection context made of `noRing` plus the fields a test
 * overrides, then drives it as a user would, by role and accessible name. The tests go from the
 * card to the sheet that it opens, through the saving of a step goal, and over the states in which
 * there are no readings to draw.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { noRing } from '#/devices/connections/ring/noRing';
import { ringClockTime, ringDate } from '#/devices/protocols/ring/clock';
import { ringHistory, ringRecord } from '#/devices/protocols/ring/records.fixture';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { RingConnection, type RingConnectionState } from '#/shell/chrome/deviceConnections';
import { RingTrendsCard } from './RingTrendsCard';

// The queries below look up English names, so the texts have to be loaded and the locale set
// before the first render.
beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  // The card loads it when it is first opened, which takes long.
  await import('./RingAnalytics');
});

/**
 * The date comes from the ring's own clock, so that the single reading falls on the day that the
 * card takes for today.
 */
const today = ringDate(ringClockTime());
const worn = ringHistory(new Date().toISOString(), [
  ringRecord(`heart_rate:${today}`, { heartRates: [61] }),
]);

const show = (ring: Partial<RingConnectionState>) =>
  render(
    <RingConnection value={{ ...noRing, ...ring }}>
      <RingTrendsCard />
    </RingConnection>,
  );
/**
 * The async `act` lets promises that the press starts, such as a save, settle and render before
 * the next assertion.
 */
const press = (role: string, name: string) =>
  act(async () => screen.getByRole(role, { name }).click());

test('the latest reading stands on the card, and its average in the sheet', async () => {
  // With one reading the average is 61 / 1, so the card and the sheet must show the same text.
  show({ history: worn });
  const shown = [screen.getByTestId('ring-latest-pulse')];
  await press('button', 'View all charts');
  shown.push(await screen.findByTestId('ring-average'));
  expect(shown.map(({ textContent }) => textContent)).toEqual(['61 bpm', '61 bpm']);
});

test('nobody is asked to connect a ring before the phone has looked for one', () => {
  show({ recalled: false });
  expect(screen.queryByText('Your recovery starts here')).toBeNull();
  // Without this the first card would stay in the document beside the second.
  cleanup();
  show({});
  screen.getByText('Your recovery starts here');
});

test('a step goal that isn’t saved stays in its field', async () => {
  // The first save is refused and later ones succeed, which covers the failure and the retry in
  // one visit.
  const saveStepGoal = vi.fn().mockResolvedValueOnce(false).mockResolvedValue(true);
  show({ history: worn, saveStepGoal });
  await press('button', 'View all charts');
  await screen.findByTestId('ring-average');
  await press('tab', 'Activity');
  await press('button', 'Set step goal');
  const field = screen.getByRole('textbox', { name: 'Daily step goal' });
  // Looked up anew at each call, because the attribute changes with what is typed.
  const isLocked = () =>
    screen.getByRole('button', { name: 'Save goal' }).getAttribute('aria-disabled') === 'true';
  // "100001" has six digits and so reaches the goal check uncut; it is the check that locks the
  // button, not the field that shortens the number.
  for (const [typed, locked] of [
    ['0', true],
    ['100001', true],
    ['12000', false],
  ] as const) {
    fireEvent.change(field, { target: { value: typed } });
    expect(isLocked(), typed).toBe(locked);
  }
  await press('button', 'Save goal');
  expect(screen.getByText('Could not save the step goal.')).toBeTruthy();
  expect((field as HTMLInputElement).value).toBe('12000');
  await press('button', 'Save goal');
  expect(screen.queryByRole('textbox')).toBeNull();
  // The retry sends the same number again, and as a number rather than the typed text.
  expect(saveStepGoal.mock.calls).toEqual([[12_000], [12_000]]);
});

test.each<[string, Partial<RingConnectionState>, string]>([
  ['no ring', {}, 'Connect smart ring'],
  ['a remembered one', { saved: { id: '1', name: 'R' } }, 'Reconnect ring'],
  ['a connected one', { saved: { id: '1', name: 'R' }, connected: true }, 'Sync now'],
])('with %s the card leads to the first readings', (_, ring, action) => {
  show(ring);
  expect(screen.getByRole('button', { name: action })).toBeTruthy();
});
