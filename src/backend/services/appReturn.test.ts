/*
 * Plays app states and network changes by hand to check when a return to the app is announced and
 * when the day changes. The listeners that the code registers end up in `phone`, and `appTurns`
 * and `networkTurns` call them. The second test also runs on a fake clock.
 */
import { act, renderHook } from '@testing-library/react';
import { AppState } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { startConnectivityMonitoring } from '#/backend/http/connectivity';
import type { NetworkState } from '#/platform/network';
import { subscribeAppReturn, useToday } from './appReturn';

const phone = vi.hoisted(() => ({
  app: new Set<(state: string) => void>(),
  network: (_: NetworkState) => {},
}));
vi.mock('#/platform/network', () => ({
  probeReachability() {},
  subscribeNetwork(listener: (state: NetworkState) => void) {
    phone.network = listener;
    return () => {};
  },
}));

const appTurns = (...states: string[]) => {
  // Goes through a copy, since a listener may unsubscribe while it is called.
  for (const state of states) for (const listener of [...phone.app]) listener(state);
};
const networkTurns = (connected: boolean, reachable: boolean | null = null) =>
  phone.network({ connected, reachable });

beforeEach(() => {
  phone.app.clear();
  vi.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    phone.app.add(listener as (state: string) => void);
    return { remove: () => void phone.app.delete(listener as never) } as never;
  });
});

test('an app that was away, or without a network, is told when that is over', () => {
  const back = vi.fn();
  const stops = [startConnectivityMonitoring(), subscribeAppReturn(back)];
  // The first news of a working network is no reconnection, and passing through `inactive` does
  // not count as having been away.
  networkTurns(true);
  appTurns('inactive', 'active');
  expect(back).not.toHaveBeenCalled();
  appTurns('inactive', 'background', 'active');
  expect(back).toHaveBeenCalledTimes(1);
  // Unreachable and then disconnected is one outage: it is announced once, when it ends.
  networkTurns(true, false);
  networkTurns(false);
  expect(back).toHaveBeenCalledTimes(1);
  networkTurns(true);
  expect(back).toHaveBeenCalledTimes(2);
  for (const stop of stops) stop();
  appTurns('background', 'active');
  expect(back).toHaveBeenCalledTimes(2);
});

test('today becomes another day at midnight, or when the phone wakes up after it', () => {
  // Months count from 0, so 4 is May, and midnight is exactly 10,000 ms away.
  vi.useFakeTimers({ now: new Date(2026, 4, 10, 23, 59, 50) });
  const { result } = renderHook(useToday);
  expect(result.current).toBe('2026-05-10');
  act(() => void vi.advanceTimersByTime(10_000));
  expect(result.current).toBe('2026-05-11');
  // Moves the clock without running timers, so the new day is noticed by the return to the front.
  vi.setSystemTime(new Date(2026, 4, 14, 7));
  act(() => appTurns('background', 'active'));
  expect(result.current).toBe('2026-05-14');
  vi.useRealTimers();
});
