/*
 * Draws modals as on an iPhone and checks the order in which they open, close and make way for
 * views of the system. Time is faked: a test either moves the clock on or fires the end of a
 * modal's animation by hand. That keeps apart what follows from a modal's own event and what only
 * a timer brings about.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { type ReactNode, useState } from 'react';
import { Platform, Text, View } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { noteAppTouch, openSystemView } from '#/platform/systemViews';
import { AppModal, isAppModalOpen, ModalFront } from './AppModal';
import { ScreenInFront } from './modalTurns';
import { leaveModals, removeScreens } from './openModals';

const phone = Platform.OS;
beforeEach(() => {
  vi.useFakeTimers();
  Platform.OS = 'ios' as typeof phone;
});
// The default modal place is shared by the whole module. Unmounting starts the timers that free
// it, so they have to run out, still as iOS, before the platform and the real clock come back; a
// turn still held would block the next test.
afterEach(async () => {
  cleanup();
  await act(async () => vi.runAllTimers());
  Platform.OS = phone;
  vi.useRealTimers();
});

interface Sheets {
  menu?: boolean;
  menuSlides?: boolean;
  confirm?: boolean;
  form?: boolean;
}

/** A menu with a question on top of it, and a form beside them. */
function Page({ menu = false, menuSlides, confirm = false, form = false }: Sheets) {
  return (
    <>
      <AppModal visible={menu} leaving={menuSlides} animationType="slide">
        <Text>menu</Text>
        <AppModal visible={confirm} animationType="slide">
          <Text>confirm</Text>
        </AppModal>
      </AppModal>
      <AppModal visible={form} animationType="slide">
        <Text>form</Text>
      </AppModal>
    </>
  );
}

const pass = (ms: number) => act(async () => vi.advanceTimersByTimeAsync(ms));
/** Draws it, and lets its modals come in one after the other. */
async function open(page: ReactNode) {
  // A modal counts as having come after 700 ms at the latest, and one on top waits for the one
  // below. A menu with a question on it is thus settled after about 1400 ms, within these two
  // seconds.
  const drawn = render(page);
  await pass(2000);
  return drawn;
}

const box = (name: string) => screen.queryByText(name);
/** Lets a modal reach the end of its way out. */
const leave = (name: string) =>
  act(async () => {
    // Fires on the text and on each element above it, so the test needn't know which of them
    // carries the animation. Where the modal isn't drawn, nothing happens.
    for (let at = box(name) as Element | null; at; at = at.parentElement)
      fireEvent.animationEnd(at);
  });

test('a sheet opens once the one before it has left', async () => {
  const { rerender } = await open(<Page menu />);
  rerender(<Page form />);
  // The form has asked for its turn, but the menu holds the shared place until it has left.
  expect([box('menu') !== null, box('form')]).toEqual([true, null]);
  await leave('menu');
  expect([box('menu'), box('form') !== null]).toEqual([null, true]);
});

test('a sheet leaves after what stands on top of it', async () => {
  const { rerender } = await open(<Page menu confirm />);
  expect(box('confirm')).not.toBeNull();
  // Both close in the same render. The menu's closing is queued in the place on top of it, so it
  // has to wait until the question has left.
  rerender(<Page form />);
  await leave('confirm');
  expect([box('confirm'), box('menu') !== null, box('form')]).toEqual([null, true, null]);
  await leave('menu');
  expect([box('menu'), box('form') !== null]).toEqual([null, true]);
});

test('what stands in front of all opens over a sheet', async () => {
  const front = (
    <ModalFront value={null}>
      <AppModal>
        <Text>front</Text>
      </AppModal>
    </ModalFront>
  );
  await open(
    <ModalFront value={front}>
      <Page menu />
    </ModalFront>,
  );
  expect([box('menu') !== null, box('front') !== null]).toEqual([true, true]);
});

test('a sheet that was removed with its screen holds up no other one for long', async () => {
  const { rerender } = await open(<Page key="one" menu />);
  rerender(<Page key="two" form />);
  expect(box('form')).toBeNull();
  // A removed modal fires no end of its animation. Only the timer of 700 ms frees the place, and
  // this goes past it.
  await act(async () => vi.advanceTimersByTime(1000));
  expect(box('form')).not.toBeNull();
});

test('a question of a screen that is covered holds up no other sheet, and comes once that is in front', async () => {
  const screens = (seen: boolean, form: boolean) => (
    <>
      <ScreenInFront value={seen}>
        <Page menu />
      </ScreenInFront>
      <Page form={form} />
    </>
  );
  const { rerender } = await open(screens(false, true));
  // The menu is wanted, but its screen isn't in front, so it never joins the queue and the form
  // gets the turn.
  expect([box('menu'), box('form') !== null]).toEqual([null, true]);
  rerender(screens(true, false));
  await leave('form');
  expect([box('menu') !== null, box('form')]).toEqual([true, null]);
  // Its screen is covered by what it led to.
  rerender(screens(false, false));
  // Being in front matters only for opening: a modal that is already shown keeps its turn when its
  // screen gets covered.
  expect(box('menu')).not.toBeNull();
});

test('a sheet that is to close while it comes in leaves once it has come', async () => {
  const { rerender } = render(<Page menu />);
  // Well short of the 700 ms after which the menu would count as having come, so the close below
  // falls into its way in.
  await pass(100);
  rerender(<Page />);
  // This first end belongs to the way in and lets the postponed close begin. Only the second one
  // ends the way out.
  await leave('menu');
  expect(box('menu')).not.toBeNull();
  await leave('menu');
  expect(box('menu')).toBeNull();
});

test('modals leave from the top down before their screens are removed', async () => {
  await open(<Page menu confirm />);
  const remove = vi.fn();
  // The promise is deliberately not awaited: it settles only after the modals have left, which the
  // loop below brings about step by step.
  await act(async () => void removeScreens(remove));
  const seen = [];
  for (const name of ['confirm', 'menu']) {
    seen.push([box('menu') !== null, box('confirm') !== null, remove.mock.calls.length]);
    await leave(name);
    await act(async () => vi.advanceTimersByTime(50));
  }
  // Each entry is taken before that round's modal leaves: first both stand, then the menu alone,
  // with nothing removed yet. The last number shows one removal after both are gone.
  expect([...seen, remove.mock.calls.length]).toEqual([[true, true, 0], [true, false, 0], 1]);
});

const answers: (() => void)[] = [];
const answer = () => {
  // Taking the answers out of the list while giving them means that a later call doesn't give them
  // again.
  for (const give of answers.splice(0)) give();
};
// A picker left unanswered would otherwise go on holding up modals in the next test.
afterEach(answer);

/** Opens a picker, which stays until the answer is given. */
function openPicker(options?: { answersAtOnce: boolean }) {
  // The promise stays pending because its resolve function is only stored; answer settles it
  // later.
  const opened = vi.fn(() => new Promise<void>((resolve) => void answers.push(resolve)));
  void openSystemView(opened, options);
  return opened;
}

test.each<[string, Sheets]>([
  ['closes', {}],
  ['slides away and then closes', { menu: true, menuSlides: true }],
])('a picker opens once the sheet has left that %s by the same press', async (_, closing) => {
  const { rerender } = await open(<Page menu />);
  // Asked for while the sheet still stands, before it is told to close, as when one press does
  // both.
  const opened = openPicker();
  rerender(<Page {...closing} />);
  // Shorter than the 700 ms after which a closing modal counts as gone, so the picker must still
  // be waiting here.
  await pass(300);
  expect([opened.mock.calls.length, isAppModalOpen()]).toEqual([0, true]);
  rerender(<Page />);
  await leave('menu');
  await pass(100);
  expect([opened.mock.calls.length, box('menu')]).toEqual([1, null]);
});

const touch = () =>
  fireEvent.touchStart(box('menu') as HTMLElement, { changedTouches: [{ identifier: 1 }] });

// Each row names the event that frees the modals. In the last one the promise settles while the
// viewer still stands, so its answer alone must not free them.
test.each<[string, { answersAtOnce: boolean } | undefined, () => void]>([
  ['a picker has answered and left', undefined, answer],
  ['somebody touches a sheet below a picker whose answer got lost', undefined, touch],
  ['somebody touches a sheet below the viewer', { answersAtOnce: true }, touch],
])('nothing opens or closes until %s', async (_, options, end) => {
  // The touch on the menu's text reaches this view, and so noteAppTouch hears of it.
  const page = (sheets: Sheets) => (
    <View onTouchStart={noteAppTouch}>
      <Page {...sheets} />
    </View>
  );
  const { rerender } = await open(page({ menu: true }));
  openPicker(options);
  await pass(1000);
  if (options?.answersAtOnce) answer();
  rerender(page({ menu: true, confirm: true }));
  // A whole minute shows that no timer gives up the wait by itself.
  await pass(60_000);
  expect([box('confirm'), isAppModalOpen()]).toEqual([null, true]);
  rerender(page({}));
  // The close is still held back, so this end of an animation must not take the menu away; the
  // same call further down does, once the wait is over.
  await leave('menu');
  expect(box('menu')).not.toBeNull();
  await act(async () => end());
  await pass(2000);
  await leave('menu');
  expect([box('menu'), isAppModalOpen()]).toEqual([null, false]);
});

test('screens below a picker stay until that has left: a modal in them would stay for good', async () => {
  await open(<Page menu />);
  openPicker();
  await pass(1000);
  const remove = vi.fn();
  await act(async () => void removeScreens(remove));
  // Far longer than the 5000 ms that removeScreens grants modals for leaving. That limit starts to
  // count only when no system view covers the app, so nothing may be removed yet.
  await pass(60_000);
  expect([box('menu') !== null, remove.mock.calls.length]).toEqual([true, 0]);
  await act(async () => answer());
  await pass(1000);
  await leave('menu');
  await pass(100);
  expect(remove).toHaveBeenCalledOnce();
});

/** It is taken away at once where others only hide; perhaps with a question on top of it. */
function Passing({ asks }: { asks: boolean }) {
  // Closing takes the outer modal out of the tree at once, while the inner one below only turns
  // invisible. This is the harder case for leaveModals, which must therefore call onRequestClose
  // only when nothing covers the modal.
  const [open, setOpen] = useState(true);
  const [asking, setAsking] = useState(asks);
  return (
    open && (
      <AppModal animationType="slide" onRequestClose={() => setOpen(false)}>
        <Text>menu</Text>
        <AppModal visible={asking} animationType="slide" onRequestClose={() => setAsking(false)}>
          <Text>confirm</Text>
        </AppModal>
      </AppModal>
    )
  );
}

test.each([
  ['a picker', false],
  ['a picker and another modal', true],
])('a pressed notification takes no modal away below %s', async (_, asks) => {
  await open(<Passing asks={asks} />);
  openPicker();
  await pass(1000);
  const left = vi.fn();
  await act(async () => void leaveModals().then(left));
  await pass(60_000);
  expect(box('menu')).not.toBeNull();
  await act(async () => answer());
  await pass(800);
  // Without a question the menu is gone by now. With one it still stands, since the question is
  // closed first and hasn't finished leaving.
  expect(box('menu') !== null).toBe(asks);
  if (asks) await leave('confirm');
  await pass(100);
  await pass(1000);
  // Called once, with true: nobody else asked for the modals to leave in the meantime.
  expect([box('menu'), left.mock.calls]).toEqual([null, [[true]]]);
});

test('a pressed notification takes no modal away while it comes in', async () => {
  render(<Passing asks={false} />);
  await act(async () => void leaveModals());
  // The modal was drawn without the settling time of the open helper, so after 300 ms it is still
  // coming in and has to be there. The next second goes past the 700 ms, and then it may close.
  await pass(300);
  expect(box('menu')).not.toBeNull();
  await pass(1000);
  expect(box('menu')).toBeNull();
});
