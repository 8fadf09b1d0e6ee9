/*
 * Runs the feed against a clock and a server that the tests move by hand. Each read notes its
 * `force` flag in `forced` and leaves a function in `answers`; `answer` settles the newest one, so
 * a test can act while a load is under way. The three variables are shared and begin anew before
 * each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { createHomeFeed, type HomeFeed } from './homeFeed';

/**
 * Local time, in May: an hour back or half a minute on is the same day, 24 hours on is the next.
 */
const MORNING = new Date(2027, 4, 3, 6, 30).getTime();
let now = MORNING;
let answers: ((answer: unknown) => void)[] = [];
let forced: boolean[] = [];

beforeEach(() => {
  now = MORNING;
  answers = [];
  forced = [];
});

const open = (more = {}) =>
  createHomeFeed<unknown>({
    now: () => now,
    read: (force) => {
      forced.push(force);
      return new Promise((resolve, reject) =>
        answers.push((answer) => (answer instanceof Error ? reject(answer) : resolve(answer))),
      );
    },
    ...more,
  });

/** Lets the newest request end. */
async function answer(value: unknown) {
  answers.at(-1)?.(value);
  // The callback passes at once; the wait lets the feed take in the answer before the test goes
  // on.
  await vi.waitFor(() => undefined);
}

const refused = (status: number) => Object.assign(new Error(String(status)), { status });

async function opened(more = {}) {
  const feed = open(more);
  feed.focus();
  await answer('today');
  return feed;
}

// An answer is fresh for less than 30,000 ms, so 5000 asks nothing and 30,000 asks unforced.
// Another day or a noted change forces the read; `renew` does nothing after a blur.
test.each([
  ['back at once', 5000, () => undefined, []],
  ['back after a while', 30_000, () => undefined, [false]],
  ['the next morning', 86_400_000, () => undefined, [true]],
  ['after the clock was set back', -3_600_000, () => undefined, [false]],
  ['something was changed meanwhile', 5000, (feed: HomeFeed<unknown>) => feed.noteChange(), [true]],
  ['another screen asked for news meanwhile', 5000, (feed: HomeFeed<unknown>) => feed.renew(), []],
])('%s', async (_, later, meanwhile, asked) => {
  const feed = await opened();
  feed.blur();
  meanwhile(feed);
  now += later;
  feed.focus();
  expect(forced.slice(1)).toEqual(asked);
});

test('what changes while the home loads is loaded after it, also when the user has left', async () => {
  const feed = open();
  feed.focus();
  feed.blur();
  feed.noteChange();
  feed.renew();
  await answer('before the change');
  expect(forced).toHaveLength(1);
  feed.focus();
  expect(forced).toEqual([false, true]);
  // Three reasons to load during one read merge into a single read after it; the pull among them
  // keeps `refreshing` true until that one ends.
  feed.noteChange();
  feed.renew();
  void feed.load({ pull: true });
  void feed.load();
  await answer('once');
  expect(forced).toHaveLength(3);
  expect(feed.getState().refreshing).toBe(true);
  await answer('after the change');
  expect(feed.getState()).toMatchObject({ value: 'after the change', refreshing: false });
  expect(forced).toHaveLength(3);
});

test.each([
  ['something was changed', (feed: HomeFeed<unknown>) => feed.noteChange()],
  ['midnight passed', () => void (now += 86_400_000)],
])('who comes back while the home still loads sees it after %s', async (_, happens) => {
  const feed = open();
  feed.focus();
  feed.blur();
  happens(feed);
  // No answer has come yet, so this asks again, finds the load under way out of date and queues
  // another.
  feed.focus();
  await answer('before');
  await answer('after');
  expect(feed.getState()).toMatchObject({ value: 'after', loading: false });
});

test('cards load again with each look, not for what a start finds as the phone has it', async () => {
  const feed = await opened({ kept: 'today' });
  const revisions = [feed.getState().revision];
  // A minute makes the last answer old, so a plain `focus` loads too.
  const after = async (value: unknown, load: () => void) => {
    now += 60_000;
    load();
    await answer(value);
    revisions.push(feed.getState().revision);
  };
  await after('today', feed.focus);
  await after('other', feed.focus);
  // Without a line the cards would have nothing but their failure to show.
  await after(new Error('no line'), feed.focus);
  await after('other', () => feed.load({ pull: true }));
  await after('other', () => {
    feed.noteChange();
    feed.renew();
  });
  // The first answer equals `kept`, hence 0. Two looks raise it to 2, the failure doesn't, the
  // pull and the change do.
  expect(revisions).toEqual([0, 1, 2, 2, 3, 4]);
});

test.each([
  [500, 'today'],
  [429, 'today'],
  [404, undefined],
])('a failure with %i leaves %s', async (status, value) => {
  const feed = await opened();
  void feed.load({ pull: true });
  await answer(refused(status));
  expect(feed.getState()).toMatchObject({ value, loaded: value !== undefined, refreshing: false });
  // The first answer leaves it at 0; the failed pull, being forced, raises it.
  expect(feed.getState().revision).toBe(1);
  // Trying again doesn't wait until the last answer is old.
  void feed.load({ invalidate: true });
  expect(forced).toHaveLength(3);
});

test('nothing reaches a screen that is gone', async () => {
  const feed = open();
  feed.focus();
  // The read isn't cancelled; its answer is dropped.
  feed.stop();
  await answer('late');
  expect(feed.getState().loaded).toBe(false);
});
