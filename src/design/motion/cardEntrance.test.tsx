import { act, cleanup, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { AccessibilityInfo, Animated } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { CardEntranceGroup, CardEntranceRoot, CardMotionView, EnterOnce } from './cardEntrance';

/** How each entrance was started, and a way to let it end. */
const started: { duration?: number; delay?: number }[] = [];
let finish: (() => void)[] = [];

beforeEach(() => {
  started.length = 0;
  finish = [];
  vi.spyOn(Animated, 'timing').mockImplementation((_value, { duration, delay }) => {
    started.push({ duration, delay });
    // Nothing moves the value; calling the stored function only reports the end, which makes the
    // card drop its motion styles.
    const start = (done?: (result: { finished: boolean }) => void) => {
      finish.push(() => done?.({ finished: true }));
    };
    return { start, stop: vi.fn(), reset: vi.fn() } as never;
  });
});

afterEach(() => {
  cleanup();
  // The language outlives a test; 'fa' is the one in which cards start at +48 px.
  setRuntimeLocale('fa');
});

async function show(children: ReactNode, reduced = false) {
  vi.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockResolvedValue(reduced);
  let view: ReturnType<typeof render> | undefined;
  // The async `act` lets the answer about reduced motion arrive, since no entrance starts before
  // it.
  await act(async () => {
    view = render(<CardEntranceGroup>{children}</CardEntranceGroup>);
  });
  return {
    redraw: (next: ReactNode) =>
      act(async () => view?.rerender(<CardEntranceGroup>{next}</CardEntranceGroup>)),
  };
}

const cards = Array.from({ length: 9 }, (_, index) => (
  <CardMotionView key={String(index)} testID={`card${index}`} />
));
const card = () => screen.getByTestId('card0');

test('cards follow one another, the late ones together', async () => {
  await show(cards);
  // Delays are the card's number times 70, capped at number 6: the seventh, eighth and ninth cards
  // all get 420.
  expect(started.map(({ delay }) => delay)).toEqual([0, 70, 140, 210, 280, 350, 420, 420, 420]);
  expect(card().style.opacity).toBe('0');
  expect(card().style.transform).toBe('translateX(48px)');
  await act(async () => finish[0]?.());
  expect(card().style.opacity).toBe('');
});

test('in English they come in from the left', async () => {
  setRuntimeLocale('en');
  await show(cards);
  expect(card().style.transform).toBe('translateX(-48px)');
});

test('with reduced motion they only fade, briefly and all at once', async () => {
  // The setting is known from the cards before.
  await show(cards, true);
  cleanup();
  // Drops the starts of the first round, so that only cards drawn with a known setting are
  // compared.
  started.length = 0;
  await show(cards, true);
  // The set folds nine equal starts into one entry; a single staggered card would add a second.
  expect(new Set(started.map((entrance) => JSON.stringify(entrance)))).toEqual(
    new Set(['{"duration":120,"delay":0}']),
  );
  expect(card().style.transform).toBe('translateX(0px)');
});

test('a card inside another moves only as the start of something new', async () => {
  await show(
    <CardMotionView>
      <CardMotionView testID="card0" />
      <CardEntranceRoot>
        <CardMotionView />
      </CardEntranceRoot>
    </CardMotionView>,
  );
  // The outer card and the one below `CardEntranceRoot` start; `card0` sees that it is inside an
  // entrance and stays put.
  expect(started).toHaveLength(2);
  expect(card().style.opacity).toBe('');
});

test('an entrance plays when the card is ready, and again for a new key only', async () => {
  const view = (ready: boolean, replayKey: string) => (
    <CardMotionView testID="card0" ready={ready} replayKey={replayKey} />
  );
  const { redraw } = await show(view(false, 'a'));
  expect([started.length, card().style.opacity]).toEqual([0, '']);
  const plays: number[] = [];
  for (const next of [view(true, 'a'), view(false, 'a'), view(true, 'a'), view(true, 'b')]) {
    await redraw(next);
    plays.push(started.length);
  }
  // Turning ready plays once; going unready and back with key 'a' adds nothing, and key 'b' plays
  // the second.
  expect(plays).toEqual([1, 1, 1, 2]);
});

test('only what is new comes in; the rest stands there at once, until it changes', async () => {
  const rows = (ids: string[], replayKey?: string) =>
    ids.map((id) => (
      <EnterOnce key={id} id={id} kept={id === 'kept'}>
        <CardMotionView testID={id} replayKey={replayKey} />
      </EnterOnce>
    ));
  const { redraw } = await show(rows(['kept', 'run']));
  const opacity = (id: string) => screen.getByTestId(id).style.opacity;
  expect([opacity('kept'), opacity('run'), started.length]).toEqual(['', '0', 1]);
  // Taking 'run' away unmounts its card, but the group still remembers the id, so on its return
  // only 'swim' starts.
  await redraw(rows(['kept']));
  await redraw(rows(['kept', 'run', 'swim']));
  expect([opacity('run'), opacity('swim'), started.length]).toEqual(['', '0', 2]);
  // A kept card counts as played for its first key, here undefined, so a new key starts the third
  // entrance.
  await redraw(rows(['kept'], 'new figures'));
  expect(started).toHaveLength(3);
});
