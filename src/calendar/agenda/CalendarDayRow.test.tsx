import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import type { AgendaHost } from './agendaHost';
import { CalendarDayRow } from './CalendarDayRow';

await loadAllTexts();
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test('an open calendar moves on at midnight, with its races and workouts', async () => {
  setRuntimeLocale('en');
  vi.useFakeTimers({ now: new Date(2026, 4, 10, 23, 59) });
  const host = { themeMode: 'light', userId: 7 } as AgendaHost;
  // 20 Ordibehesht 1405 is 10 May 2026.
  const days = [20, 21].map((day) => ({
    ...{ year: 1405, month: 2, day, dayOfWeek: 0 },
    extra: {
      events: [{ id: day, name: 'Race' }],
      workouts: [{ id: day, title: 'Run', total_time_planned: 3600 }],
    },
  }));
  const rows = await act(async () =>
    days.map((item) => render(<CalendarDayRow item={item} selected={false} host={host} />)),
  );
  const said = () =>
    rows.map(({ container }) =>
      container.textContent.match(/Today|\d days? to go|Not reported|No result recorded/g),
    );
  expect(said()).toEqual([['Today', 'Today'], ['1 day to go']]);
  await act(async () => void vi.advanceTimersByTime(60_000));
  expect(said()).toEqual([
    ['Not reported', 'No result recorded'],
    ['Today', 'Today'],
  ]);
});
