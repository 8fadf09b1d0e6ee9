/*
 * Runs `lookForPosition` against a made-up `expo-location` whose behaviour each case sets through
 * the shared `phone` object. Every case gives the search 20 ms and checks both the answer and how
 * often the switch-on dialog came up. The dialog hides the page and shows it again, which is all
 * that can be noticed when its own answer never comes.
 */
import { beforeEach, expect, it, vi } from 'vitest';

/** The phone's own location service. */
const phone = vi.hoisted(() => ({
  on: true,
  agrees: true,
  /** Android loses the answer now and then. */
  answers: true,
  dialogs: 0,
  /** How the search ends: at once, with this code, or not at all. */
  search: 'found' as string,
}));

function turn(state: 'hidden' | 'visible'): void {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state);
  document.dispatchEvent(new Event('visibilitychange'));
}

vi.mock('expo-location', () => ({
  Accuracy: { High: 4 },
  getProviderStatusAsync: async () => ({ locationServicesEnabled: phone.on }),
  async enableNetworkProviderAsync() {
    phone.dialogs += 1;
    turn('hidden');
    // Longer than the 20 ms of patience: if that ran from the start, the case that switches
    // location on would end as 'late'.
    await new Promise((resolve) => setTimeout(resolve, 50));
    phone.on = phone.agrees;
    const answer = phone.answers ? Promise.resolve() : new Promise(() => {});
    // The timer is set before the wait, so the page returns even if `answer` never settles;
    // otherwise the answer arrives first, since settled promises go before timers.
    setTimeout(() => turn('visible'));
    await answer;
    if (!phone.agrees) throw new Error('refused');
  },
  getCurrentPositionAsync: () =>
    new Promise((resolve, reject) => {
      // An empty `search` settles nothing, so only the patience timer can end that case, as
      // 'late'.
      if (phone.search === 'found') resolve({});
      else if (phone.search) reject({ code: phone.search });
    }),
}));

beforeEach(
  () =>
    void Object.assign(phone, {
      on: true,
      agrees: true,
      answers: true,
      dialogs: 0,
      search: 'found',
    }),
);

it.each([
  ['a position', {}, 'found', 0],
  ['a slow search', { search: '' }, 'late', 0],
  ['no permission', { search: 'ERR_LOCATION_UNAUTHORIZED' }, 'denied', 0],
  ['no Google services', { search: 'ERR_LOCATION_REQUEST_REJECTED' }, 'late', 0],
  ['no position', { search: 'ERR_CURRENT_LOCATION_IS_UNAVAILABLE' }, 'unavailable', 0],
  // The user takes longer than the search may.
  ['location just switched on', { on: false }, 'found', 1],
  ['location left off', { on: false, agrees: false }, 'unavailable', 1],
  ['location on, and no answer', { on: false, answers: false }, 'found', 1],
  ['location off, and no answer', { on: false, agrees: false, answers: false }, 'unavailable', 1],
])('answers for %s', async (_, state, answer, dialogs) => {
  Object.assign(phone, state);
  const { lookForPosition } = await import('./location.ts');
  expect(await lookForPosition(20)).toBe(answer);
  expect(phone.dialogs).toBe(dialogs);
});
