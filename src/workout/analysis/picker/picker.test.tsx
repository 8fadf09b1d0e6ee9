/*
 * Checks the text of single peaks, then the picker as it is rendered: which tabs and rows appear,
 * which rows answer a press, and whether rows vanish when the tab changes. The rendered tests
 * share one recording of 600 samples, a second apart, so an index in it equals the seconds since
 * START.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, it, test, vi } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import {
  CADENCE_TAB,
  ELEVATION_TAB,
  HEART_RATE_TAB,
  type PickerTab,
  POWER_TAB,
  SPEED_TAB,
} from '../rows/types';
import { sampledWorkout } from '../samples/sampledWorkout';
import { formatPeakValue } from './peakValue';
import { WorkoutMapDataPicker } from './WorkoutMapDataPicker';

type Context = Parameters<typeof formatPeakValue>[1];

// Each case names only what differs from a 60 second peak on the power tab in watts. The fourth
// has neither wkg nor weight and so falls back to watts although W/kg is asked for.
test.each<[string, object, Partial<Context>]>([
  ['254 W', { value: 253.6 }, {}],
  ['3.46 W/kg', { value: 253.6, wkg: 3.456 }, { powerUnit: 'W/kg' }],
  ['3.62 W/kg', { value: 253.6 }, { powerUnit: 'W/kg', weightKg: 70 }],
  ['254 W', { value: 253.6 }, { powerUnit: 'W/kg' }],
  ['42.3 kph', { value: 42.25 }, { tab: SPEED_TAB }],
  ['88 rpm', { value: 88 }, { tab: CADENCE_TAB }],
  [`176 ${t('runningMetrics.cadenceUnit')}`, { value: 88 }, { tab: CADENCE_TAB, running: true }],
  ['12.3 m', { value: 12.34 }, { tab: ELEVATION_TAB }],
])('a peak reads %s', (text, row, context) => {
  expect(
    formatPeakValue(
      { interval: 60, value: 0, ...row },
      {
        tab: POWER_TAB,
        running: false,
        powerUnit: 'W',
        ...context,
      },
    ),
  ).toBe(text);
});

const START = 1_700_000_000;
const samples = sampledWorkout(
  Array.from({ length: 600 }, (_, at) => ({ elapsed_time: at, timestamp: START + at, power: 200 })),
);

it('lists only what there is, and lets only those rows be chosen that were recorded', async () => {
  // Without begin the peak has no end either, so no stretch of the samples can be found for it.
  const peak = (interval: number, begin?: number) => ({
    interval,
    value: 150,
    begin,
    end: begin === undefined ? undefined : begin + interval,
  });
  const workout: WorkoutRecord = {
    id: 1,
    details: { peaks: { hr_peak: { max: peak(0), minute: peak(60, START + 60) } } },
  };
  const onRowClick = vi.fn();
  await act(async () =>
    render(
      <WorkoutMapDataPicker
        only="peaks"
        activeTab={POWER_TAB}
        workout={workout}
        samples={samples}
        onRowClick={onRowClick}
        selection={null}
      />,
    ),
  );
  // The power tab is asked for, but only heart rate has peaks: the picker moves there and offers
  // no other tab.
  expect(screen.getAllByRole('tab').map(({ textContent }) => textContent)).toEqual([
    t('display.sa9455a44ea3e'),
  ]);
  const press = (name: TextKey) =>
    fireEvent.click(screen.getByRole('button', { name: new RegExp(`^${t(name)}`) }));
  // The maximum was sent without times, so its row is listed but disabled.
  press('workoutCurve.maximum');
  expect(onRowClick).not.toHaveBeenCalled();
  press('native.n52423c7f1513');
  // The peak runs from START + 60 to START + 120, which are the samples 60 and 120; the end index
  // is included.
  expect(onRowClick.mock.calls[0]?.[0].range).toEqual({ startIdx: 60, endIdx: 120 });
});

it('leaves no row behind of peaks that are equally long', async () => {
  // Two entries share this interval on purpose: keys made from it would clash, and React could
  // then keep a stale row after the change of tab.
  const minute = { interval: 60, value: 150 };
  const peaks = {
    hr_peak: { one: minute, other: minute },
    cd_peak: { one: { ...minute, interval: 5 } },
  };
  const list = (activeTab: PickerTab) => (
    <WorkoutMapDataPicker
      only="peaks"
      activeTab={activeTab}
      samples={samples}
      workout={{ id: 1, details: { peaks } }}
      selection={null}
      onRowClick={() => undefined}
    />
  );
  const { rerender } = render(list(HEART_RATE_TAB));
  expect(screen.getAllByRole('button')).toHaveLength(2);
  // The same picker is updated, not mounted anew, since only that can leave a row of the former
  // tab behind.
  rerender(list(CADENCE_TAB));
  expect(screen.getAllByRole('button')).toHaveLength(1);
});
