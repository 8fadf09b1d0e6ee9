/*
 * Runs the "files" step of a sign-out by itself on leftovers in storage and checks what stays.
 * Importing cleanUps is what registers that step.
 */
import { expect, test, vi } from 'vitest';
import { runSignOutStep } from '#/backend/session/signOutSteps';
import { addToStorage, getFromStorage } from '#/backend/storage/durableStore';
import { stored } from '#/platform/recordingStore.fixture';
import { storedQueue } from '#/wellness/checkin/storedCheckins.fixture';
import './cleanUps';

vi.mock('#/platform/recordingStore', () => import('#/platform/recordingStore.fixture'));

test('a sign-out that was cut short leaves neither the day’s readings nor files that the server has', async () => {
  const key = 'xelto:daily-checkin:v1:7';
  // Takes the day's readings out of the queue: "unsent" is what must be left after the step.
  const { today, ...unsent } = JSON.parse(storedQueue(422));
  await addToStorage({ key, value: { ...unsent, today } });
  await addToStorage({ key: 'xelto:daily-checkin:owner', value: 7 });
  // The id has slashes of its own, so the keys are "open/7/7/a.fit/1" for the record and
  // "piece/7/a.fit/1/0" for its content. Only the first may remain.
  const ride = { id: '7/a.fit/1', athleteId: 7, stage: 'processing', pieces: 1 };
  stored.set(`open/7/${ride.id}`, JSON.stringify(ride));
  stored.set(`piece/${ride.id}/0`, 'content');

  await runSignOutStep('files', { expired: false });
  expect(await getFromStorage({ key })).toEqual(unsent);
  expect([...stored.keys()]).toEqual([`open/7/${ride.id}`]);
});
