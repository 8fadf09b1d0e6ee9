/*
 * Measures how long the health page takes to switch to another metric, relative to its first
 * drawing. The page is one element with generated series and callbacks that do nothing, so neither
 * network nor storage takes part. Each round mounts it in a new root, times the drawing, clicks
 * the stress tab, times that, and clears up. The fastest of each kind make the ratio.
 */
import { act, createElement } from 'react';
import { createRoot } from 'react-dom/client';
import { addDays } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { HealthView } from '#/wellness/health/HealthView';
import { healthMetricSeries, healthMetrics, healthWindow } from '#/wellness/health/healthMetrics';
import type { HealthSeries, HealthTrendsReply } from '#/wellness/health/healthTrends';
import type { Figure } from './figure';

const DAYS = 90;
const PROVIDERS = ['qring', 'whoop', 'garmin'];
const ROUNDS = 10;
const LAST_DAY = '2026-12-31';
const nothing = () => undefined;

/** Three sources for each metric. */
function reply(): HealthTrendsReply {
  // The window supplies the first day of the points and is also spread into the reply, so the
  // dates of both agree.
  const shown = healthWindow(DAYS, LAST_DAY);
  const series = healthMetrics.flatMap((name) =>
    PROVIDERS.map((provider): HealthSeries => {
      const metric = healthMetricSeries[name][0] ?? '';
      // Points run forward one day at a time from the start of the window. Values repeat every 13
      // days and stay between 50 and 62: day 0 gives 50, day 1 gives 57, day 2 gives 51.
      const points = Array.from({ length: DAYS }, (_, day) => ({
        date: addDays(shown.from, day),
        value: 50 + ((day * 7) % 13),
        baseline: 55,
        delta: 1,
        sample_count: 12,
      }));
      const about = { context: 'sleep', method: 'strap', aggregation: 'mean', quality: '' };
      return { ...about, id: `${provider}:${metric}`, metric, provider, unit: 'bpm', points };
    }),
  );
  return { schema_version: 1, ...shown, series };
}

/**
 * The work runs inside act, which applies the resulting renders and effects before it returns.
 * Without it the clock could stop before React had drawn.
 */
const taken = (work: () => void): number => {
  const start = performance.now();
  act(work);
  return performance.now() - start;
};

export async function bench(): Promise<Figure[]> {
  const page = createElement(HealthView, {
    data: reply(),
    loading: false,
    error: false,
    saveError: false,
    preferencesReady: true,
    preferences: {},
    choose: nothing,
    refresh: nothing,
    setDays: nothing,
    setLastDay: nothing,
    days: DAYS,
    lastDay: LAST_DAY,
    onBack: nothing,
    navigation: { navigate: nothing, dispatch: nothing, canGoBack: () => false, goBack: nothing },
  });
  let [first, change] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  // Each round needs its own root, as the click leaves the page on stress and a second click there
  // would change nothing.
  for (let round = 0; round < ROUNDS; round += 1) {
    const place = document.body.appendChild(document.createElement('div'));
    const root = createRoot(place);
    first = Math.min(
      first,
      taken(() => root.render(page)),
    );
    const tabs = [...place.querySelectorAll<HTMLElement>('[role=tab]')];
    // Found by its translated label, in the same language as the page, so the search goes on
    // working in another locale.
    const stress = tabs.find(({ textContent }) =>
      textContent?.includes(t('health.metrics.stress')),
    );
    if (!stress) throw new Error('The metrics are gone');
    change = Math.min(
      change,
      taken(() => stress.click()),
    );
    // A click without effect would be very quick and make the figure look excellent, so the round
    // must prove that the tab was selected.
    if (stress.getAttribute('aria-selected') !== 'true') {
      throw new Error('The metric did not change');
    }
    act(() => root.unmount());
    place.remove();
  }
  return [
    {
      name: `health page: another metric, with 30 series of ${DAYS} days, against the first drawing`,
      ratio: change / first,
      aim: '≤ 0.5',
    },
  ];
}
