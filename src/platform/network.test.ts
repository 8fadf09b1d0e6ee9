/*
 * Tests how the network state follows the phone's reports and the server's answers, on a fake
 * clock. `phone` stands for the connection and for whether the app is in front, `server` for what
 * a request meets. Each test changes these, lets time pass, and reads the states gathered in
 * `heard` or the count of requests in `asked`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { fetchNetwork, type NetworkState, probeReachability, subscribeNetwork } from './network.ts';

type Report = (state: { type: string; isConnected: boolean; isInternetReachable: boolean }) => void;

const phone = vi.hoisted(() => ({
  report: (() => {}) as Report,
  type: 'unknown',
  turn: (_active: boolean) => {},
  active: true,
}));
const state = () => ({
  type: phone.type,
  isConnected: phone.type === 'wifi' || phone.type === 'cellular',
  // Where a foreign server is filtered, Android calls every network useless.
  isInternetReachable: false,
});
vi.mock('@react-native-community/netinfo', () => ({
  default: {
    // Called as soon as the module under test is loaded, so it has to exist.
    configure() {},
    fetch: async () => state(),
    addEventListener(report: Report) {
      phone.report = report;
      // Reports at once on subscribing, which is where `heard[0]` comes from.
      report(state());
      return () => {};
    },
  },
}));
vi.mock('./appState', () => ({
  isAppActive: () => phone.active,
  subscribeAppActive(listener: (active: boolean) => void) {
    phone.turn = (active) => {
      // Set before the listener runs, because the probe asks `isAppActive` again before it sends
      // anything.
      phone.active = active;
      listener(active);
    };
    return () => {};
  },
}));

const MINUTE = 60_000;
const server = { answers: true, asked: 0, leadsToFiltered: false };
let heard: NetworkState[] = [];
let stops: (() => void)[] = [];

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(phone, { type: 'unknown', active: true });
  Object.assign(server, { answers: true, asked: 0, leadsToFiltered: false });
  vi.stubGlobal('fetch', async (_url: string, { redirect = 'follow' }: RequestInit) => {
    server.asked += 1;
    // Following the redirect fails here, so the request gets through only if it asks for `manual`.
    const isLost = server.leadsToFiltered && redirect !== 'manual';
    if (!server.answers || isLost) throw new TypeError('no way to the server');
  });
  heard = [];
  // The probe comes first, so that the first report already sets off a request.
  stops = [probeReachability('https://xelto'), subscribeNetwork((next) => heard.push(next))];
});
afterEach(() => {
  // Ending the last subscription also clears the remembered state, so the next test starts from
  // nothing.
  for (const stop of stops) stop();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const connect = async (type: string) => {
  phone.type = type;
  phone.report(state());
  // No time passes, but the pending promises settle, so the answer has been told.
  await vi.advanceTimersByTimeAsync(0);
};

it('counts as connected until the phone knows better, and asks its own server', async () => {
  expect(heard[0]).toEqual({ connected: true, reachable: null });
  await connect('wifi');
  expect(heard.at(-1)).toEqual({ connected: true, reachable: true });
  expect(await fetchNetwork()).toEqual({ connected: true, reachable: true });
  await connect('none');
  expect(heard.at(-1)?.connected).toBe(false);
  const { asked } = server;
  await vi.advanceTimersByTimeAsync(10 * MINUTE);
  expect(server.asked).toBe(asked);
});

it('takes an answer that leads to another host, which may be filtered, for one', async () => {
  server.leadsToFiltered = true;
  await connect('wifi');
  expect(heard.at(-1)).toEqual({ connected: true, reachable: true });
});

it('notices that the server is out of reach, and that it is back', async () => {
  await connect('wifi');
  server.answers = false;
  // The next check comes 60 seconds after a good answer, just within this minute.
  await vi.advanceTimersByTimeAsync(MINUTE);
  expect(heard.at(-1)).toEqual({ connected: true, reachable: false });
  // Nobody knows yet how it is over another connection.
  const before = heard.length;
  server.answers = true;
  await connect('cellular');
  // The change of connection turns false into null, then the answer makes it true.
  expect(heard.slice(before).map(({ reachable }) => reachable)).toEqual([null, true]);
  server.answers = false;
  await vi.advanceTimersByTimeAsync(MINUTE);
  server.answers = true;
  // After a failure the pause is 5 seconds, not a minute.
  await vi.advanceTimersByTimeAsync(5000);
  expect(heard.at(-1)?.reachable).toBe(true);
});

it('leaves the network alone while the app is away, as in a ride behind a locked screen', async () => {
  await connect('cellular');
  phone.turn(false);
  const { asked } = server;
  await connect('wifi');
  await vi.advanceTimersByTimeAsync(120 * MINUTE);
  expect(server.asked).toBe(asked);
  phone.turn(true);
  // The request leaves within the call itself, so there is nothing to wait for.
  expect(server.asked).toBe(asked + 1);
});
