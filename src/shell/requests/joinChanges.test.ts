/*
 * Saves one form twice through the same join, to check what the second attempt sends once the user
 * has put everything back. That depends on whether the first save may be stored and on what the
 * record holds by then. The last test changes the session between opening and sending.
 */
import { expect, test, vi } from 'vitest';
import { ApiError } from '#/backend/http/errors';
import { invalidateAuthSessionScope } from '#/backend/session/authSession';
import { createJoin } from './joinChanges';

/**
 * With this status the join drops what it sent; without one, as below, it keeps it as possibly
 * stored.
 */
const refusal = new ApiError('No', '', { status: 422 });
const silence = new ApiError('', '', {});

const opened = {
  title: 'Run',
  load: '40',
  day: '2025-03-20 00:00:00',
  steps: [{ name: 'Hill', rest: null }],
};
/**
 * Counts as stored in the record below: the blank at the end is trimmed, `۵۰٫۵` reads as 50.5, and
 * `rest: null` equals a missing field.
 */
const changed = {
  title: 'Ride ',
  load: '۵۰٫۵',
  day: '2025-03-21 00:00:00',
  steps: [{ name: 'Lake', rest: null }],
};
/** As servers write it. */
const arrived = {
  title: 'Ride',
  load: 50.5,
  day: '2025-03-21T00:00:00.000Z',
  steps: [{ id: 7, name: 'Lake' }],
};

/** A save that goes wrong, and one after the user has put everything back. */
async function saveTwice(failure: Error | undefined, newest: object): Promise<object> {
  const join = createJoin();
  join(changed, opened, opened);
  const write = async () => {
    if (failure) throw failure;
  };
  await join.send(write).catch(() => undefined);
  // Nothing differs from `opened` here, so a field is sent as the user's own only where `newest`
  // has what the first save sent. With a load of 70 there, the sent 50.5 doesn't match and 70
  // stays.
  return join(opened, opened, newest as typeof opened);
}

test.each<[string, Error | undefined, object, object]>([
  ['nothing arrived', silence, opened, opened],
  ['it arrived', silence, arrived, opened],
  ['it arrived, and what goes with it was refused', undefined, arrived, opened],
  [
    'it arrived, and somebody went on from there',
    silence,
    { ...arrived, load: 70 },
    { ...opened, load: 70 },
  ],
  ['it was refused, and somebody else wrote it meanwhile', refusal, arrived, arrived],
  [
    'it was refused, and somebody wrote something else',
    refusal,
    { title: 'Swim' },
    { title: 'Swim' },
  ],
])('what is put back after a save that failed: %s', async (_, failure, newest, sent) => {
  expect(await saveTwice(failure, newest)).toEqual(sent);
});

test('a change isn’t sent in the name of whoever has signed in since the form was opened', async () => {
  const join = createJoin();
  // Must follow `createJoin`, which captures the session. The first `send` throws before it calls
  // `write` and captures the session anew, so the second one goes through.
  invalidateAuthSessionScope();
  const write = vi.fn();
  await expect(join.send(write)).rejects.toThrow();
  expect(write).not.toHaveBeenCalled();
  // The form is still open after a sign-out that failed.
  await join.send(write);
  expect(write).toHaveBeenCalledOnce();
});
