/*
 * Checks who is woken by a change of an athlete's data, and that revisions and cached answers
 * follow it. Listeners, revisions and the read cache outlive a single test, so subscriptions are
 * stopped after each one and the cache is emptied where it matters.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { invalidateReadResources, peekReadResource, readResource } from '#/backend/http/readCache';
import { athleteDataRevision, notifyAthleteDataChanged, subscribeAthleteData } from './changeBus';

const woken: string[] = [];
let stops: (() => void)[] = [];
beforeEach(() => {
  woken.length = 0;
});
afterEach(() => {
  for (const stop of stops) stop();
  stops = [];
});

describe('a change of an athlete’s data', () => {
  const listen = (name: string, userId?: number | string) =>
    stops.push(subscribeAthleteData(userId, () => woken.push(name)));

  it('wakes those it concerns, even when one of them fails', () => {
    listen('text', '12');
    stops.push(
      subscribeAthleteData(12, () => {
        // Sits between two working listeners, so `number` shows that the failure did not end the
        // round.
        throw new Error('This view is broken');
      }),
    );
    listen('number', 12);
    listen('other', 13);
    listen('all');
    notifyAthleteDataChanged('12');
    expect(woken).toEqual(['text', 'number', 'all']);
    woken.length = 0;
    notifyAthleteDataChanged();
    expect(woken).toEqual(['text', 'number', 'other', 'all']);
  });

  it('makes results that were kept with its revision old', () => {
    // Compared with earlier values rather than fixed ones, because the counters keep running
    // between tests. 5 and "5" share one counter.
    const before = [athleteDataRevision(5), athleteDataRevision('6')];
    notifyAthleteDataChanged('5');
    expect(athleteDataRevision(5)).not.toBe(before[0]);
    expect(athleteDataRevision(6)).toBe(before[1]);
    notifyAthleteDataChanged();
    expect(athleteDataRevision(6)).not.toBe(before[1]);
  });

  it('drops the answers kept about that athlete', async () => {
    invalidateReadResources();
    const keys = ['a:/user/12/charts', 'a:/user/13/charts', 'a:/athlete/home'];
    for (const key of keys) await readResource(key, async () => key);
    notifyAthleteDataChanged(12);
    // `/athlete/home` names no user, so it is dropped on anybody's change; the answer for 13
    // stays.
    expect(keys.map((key) => peekReadResource(key))).toEqual([undefined, keys[1], undefined]);
  });
});
