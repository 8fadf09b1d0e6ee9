/*
 * Renders WorkoutPowerQualityCard with mocked load and requestReview, and checks what the user
 * reads when answers come late, fail or carry numbers as marks. The helpers build on each other:
 * card makes the element, draw mounts it, press and write act on it, and says counts a text on the
 * page. English texts are loaded once beforehand, because buttons and messages are looked up by
 * their translation. Both mocks get default answers before each test, which a test replaces before
 * the step that needs them.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { PowerQualityStatus } from '#/backend/types';
import type { KeyBelow } from '#/locale/texts';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale, t } from '#/locale/translate';
import * as toaster from '#/shell/chrome/Toaster';
import { WorkoutPowerQualityCard } from './WorkoutPowerQualityCard';

/**
 * Version 4 has to come back as the second argument of requestReview.
 */
const doubted = { quarantined: true, reason: 'source_changed', version: 4 };
const load = vi.fn<(id: number) => Promise<PowerQualityStatus | undefined>>();
const requestReview = vi.fn();

beforeAll(async () => {
  await loadTexts('en', 'app');
  setRuntimeLocale('en');
});
beforeEach(() => {
  // The reset also drops recorded calls and unused one-time answers, so no test inherits them.
  load.mockReset().mockResolvedValue(doubted);
  requestReview.mockReset().mockResolvedValue({ ...doubted, review_requested: true });
});

const card = (workoutId: number, hasPower?: boolean) => (
  <WorkoutPowerQualityCard
    workoutId={workoutId}
    hasPower={hasPower}
    load={load}
    requestReview={requestReview}
  />
);
/**
 * The async act lets the promise of load settle before a test reads the page.
 */
const draw = (...props: Parameters<typeof card>) => act(async () => render(card(...props)));
/**
 * Counts occurrences: splitting by a text that stands there twice gives three parts, less one is
 * 2.
 */
const says = (key: KeyBelow<'powerQuality'>) =>
  (document.body.textContent ?? '').split(t(`powerQuality.${key}`)).length - 1;
const press = (key: KeyBelow<'powerQuality'>, times = 1) =>
  act(async () => {
    // Looked up once, so repeated clicks hit the same element even if the first one changes it.
    const button = screen.getByRole('button', { name: t(`powerQuality.${key}`) });
    for (let time = 0; time < times; time += 1) fireEvent.click(button);
    // A timeout of zero runs after the pending promise callbacks, so the answer is drawn when act
    // ends.
    await new Promise((resolve) => setTimeout(resolve));
  });

test('only the last opened workout’s state is shown', async () => {
  let answer = (_status: PowerQualityStatus) => {};
  // The first load stays open until answer is called, by which time workout 2 is on screen;
  // drawing the late answer would fill the card again.
  load.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  load.mockResolvedValue({ quarantined: false });
  const { rerender, container } = await draw(1);
  await act(async () => rerender(card(2)));
  await act(async () => answer(doubted));
  expect(container.textContent).toBe('');
});

test('a state that can’t be read is asked for again, and no matter without power', async () => {
  load.mockRejectedValue(new Error('offline'));
  const { container } = await draw(1, false);
  expect(container.textContent).toBe('');
  cleanup();
  await draw(1);
  expect(says('loadError')).toBe(2);
  load.mockResolvedValue({ ...doubted, restoration_pending: true });
  await press('retry');
  expect([says('title'), says('sourceReason'), says('restoring')]).toEqual([1, 1, 0]);
});

test('marks that are numbers are no texts, and a 0 is none', async () => {
  // React prints a bare 0 that is left over from a condition, hence the check for '0' below.
  load.mockResolvedValue({ quarantined: 1, restoration_pending: 0, review_requested: 0 });
  const { container } = await draw(1);
  expect([says('title'), says('request'), says('requested')]).toEqual([1, 1, 0]);
  expect(container.textContent).not.toContain('0');
});

const write = (value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name: t('powerQuality.noteLabel') }), {
    target: { value },
  });

test('a request that didn’t arrive is told of when its workout isn’t open any more', async () => {
  const toast = vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined);
  let refuse = () => {};
  requestReview.mockReturnValue(new Promise((_, reject) => (refuse = () => reject(new Error()))));
  await draw(1);
  await press('request');
  write('new meter');
  await press('send');
  // Unmounts the card while the request is still pending, so that only a toast can carry the
  // failure.
  cleanup();
  await act(async () => refuse());
  expect(toast.mock.calls.map(([{ text2 }]) => text2)).toEqual([t('powerQuality.submitError')]);
});

test('a review is asked for once, in a few words', async () => {
  await draw(1);
  await press('request');
  // Two letters once trimmed, too few to be sent.
  write(' ab ');
  await press('send');
  expect(requestReview).not.toHaveBeenCalled();
  write(' new meter ');
  requestReview.mockRejectedValueOnce(new Error('offline'));
  await press('send');
  expect(says('submitError')).toBe(1);
  // Two clicks in a row may add one call only: with the refused one before, that makes the two
  // expected.
  await press('send', 2);
  expect(requestReview.mock.calls).toEqual(Array(2).fill([1, 4, 'new meter']));
  expect([says('requested'), says('submitError')]).toEqual([1, 0]);
});
