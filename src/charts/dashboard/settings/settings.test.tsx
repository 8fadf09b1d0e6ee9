/*
 * Drives the settings sheets and the recalculation sheet as a user would, by role and label, and
 * checks what reaches the server. ApiService is spied on in each test that saves or calculates, so
 * the arguments of its calls are the main evidence. Calls that must stay unanswered for a while
 * come from held, which lets a test act in the middle of a save or a calculation. The hooks, the
 * request guard and the change bus are the real ones; only the system alert is replaced for the
 * whole run.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeAll, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { subscribeAthleteData } from '#/backend/services/changeBus';
import type { ChartEntry } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { withNewestSetting } from '../data/savedSettings';
import { MetricsChartSettingsModal } from './MetricsChartSettingsModal';
import { PeriodicChartSettingsModal } from './PeriodicChartSettingsModal';
import { PmcRecalculateModal } from './PmcRecalculateModal';
import { PmcSettingsModalFull } from './PmcSettingsModalFull';
import { PowerProfileSettingsModal } from './PowerProfileSettingsModal';
import { useRecalculation } from './useRecalculation';

// Replaced by a bare mock, so that a question to the user can be counted; nobody answers it, and
// the sheet therefore stays open.
vi.mock('#/platform/alert', () => ({ systemAlert: vi.fn() }));

// The tests find controls by their English labels, so the texts must be loaded and the locale set
// before the first render.
beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

/**
 * Takes the first match where several controls share a name, and throws where there is none, so a
 * missing control fails the test at once.
 */
const control = (role: string, name: RegExp | string) =>
  screen.getAllByRole(role, { name })[0] as HTMLElement;
/**
 * The async act lets settled promises and the state changes that follow them finish before the
 * next line of a test looks at the screen.
 */
const press = (role: string, name: RegExp | string) =>
  act(async () => void fireEvent.click(control(role, name)));
const write = (label: string, value: string) =>
  act(async () => void fireEvent.change(screen.getByLabelText(label), { target: { value } }));

/** A call that is answered when the test says so. */
function held() {
  // Placeholders until the promise is made. Its executor runs at once, so both hold the real
  // functions by the time they are returned.
  let answer = (_value: object) => {};
  let refuse = (_failure: unknown) => {};
  const call = new Promise<object>((resolve, reject) => {
    answer = resolve;
    refuse = reject;
  });
  return { call, answer, refuse };
}

it('can be neither changed nor left while it saves, and says why that failed', async () => {
  const [onClose, onSaved] = [vi.fn(), vi.fn()];
  const first = held();
  // The first save hangs until the test refuses it; each later one succeeds, which lets the same
  // sheet be tried twice.
  const save = vi
    .spyOn(ApiService, 'updateChart')
    .mockReturnValueOnce(first.call)
    .mockResolvedValue({});
  // No comparison_period is stored here, and with a group_count of 4 the sheet is expected to
  // begin with the month.
  const entry = { chart_id: 7, setting: { chart_title: 'Mine', group_count: 4 } };
  render(<PowerProfileSettingsModal visible entry={entry} onClose={onClose} onSaved={onSaved} />);
  expect(screen.getByRole('radio', { checked: true }).getAttribute('aria-label')).toMatch(/month/i);

  await press('radio', /year/i);
  await press('button', /^save/i);
  // While busy, close returns without calling onClose, and the save button now bears its saving
  // label. Pressing either must change nothing: no onClose, and still one call to the server.
  await press('button', /^close/i);
  await press('button', /^saving/i);
  expect(onClose).not.toHaveBeenCalled();
  expect(save).toHaveBeenCalledTimes(1);
  // The message in the server's answer is what the user reads. The sheet stays open with the year
  // still chosen, so the next save needs no new input.
  await act(async () => first.refuse({ response: { status: 422, data: { message: 'Not now' } } }));
  expect(screen.getByText('Not now')).toBeDefined();
  expect(onSaved).not.toHaveBeenCalled();

  // Choosing the year turns group_count from 4 into 52, while the untouched title is carried over
  // from the stored setting.
  await press('button', /^save/i);
  const setting = {
    chart_title: 'Mine',
    comparison_period: 'year',
    group_count: 52,
    date_range: {},
  };
  expect(save).toHaveBeenLastCalledWith(7, { setting });
  expect([onSaved, onClose].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  // The chart is known to be so before any list says it.
  expect(withNewestSetting(entry, 0).setting).toEqual(setting);
});

it('asks about what was typed until that is being saved', async () => {
  // This call is never answered, so the sheet stays busy from the save until the end of the test.
  vi.spyOn(ApiService, 'updateChart').mockReturnValueOnce(held().call);
  const props = { visible: true, onClose: vi.fn(), onSaved: vi.fn() };
  render(<PeriodicChartSettingsModal {...props} entry={{ chart_id: 1, setting: {} }} />);
  await write('Chart title', 'Mine');
  await press('button', /^close/i);
  // The typed title is unsaved, so closing asks first. The count must still be one after the
  // second close, which falls into the running save.
  expect(systemAlert).toHaveBeenCalledOnce();
  await press('button', /^save/i);
  await press('button', /^close/i);
  expect(systemAlert).toHaveBeenCalledOnce();
});

// With no stored grouping the sheet saves its default, week. A grouping it has no control for,
// decade, must come back unchanged instead of being replaced by that default.
it.each([
  [undefined, 'week'],
  ['decade', 'decade'],
])('changes of a setting only what it has controls for: %s', async (stored, group_by) => {
  const save = vi.spyOn(ApiService, 'updateChart').mockResolvedValue({});
  // Holds values that the sheet doesn't edit, such as workout_types and the height of 300; they
  // have to be in the saved setting just as they are here.
  const setting = {
    workout_types: [2],
    chart_appearance: { color: '#f4b942', height: 300 },
    workout_summery: {
      show_planed_vs_actual_values: true,
      workout_summery_types: 'calories',
      group_by: stored,
    },
  };
  const props = { visible: true, onClose: vi.fn(), onSaved: vi.fn() };
  render(<PeriodicChartSettingsModal {...props} entry={{ chart_id: 1, setting }} />);
  await press('tab', 'Kilojoules');
  // A title of blanks only is saved as an empty one.
  await write('Chart title', '  ');
  await press('tab', 'Line');
  await press('button', /^save/i);
  expect(save).toHaveBeenCalledWith(1, {
    setting: {
      workout_types: [2],
      chart_title: '',
      chart_appearance: {
        kind: 'line',
        color: '#f4b942',
        height: 300,
        grid: true,
        labels: true,
        average: true,
        insight: true,
      },
      workout_summery: {
        show_planed_vs_actual_values: true,
        show_workout_summery: true,
        workout_summery_types: 'work',
        group_by,
      },
    },
  });
});

it('lets the chart of a trend be about nothing else', () => {
  const setting = { athlete_detail_metric: 'distance' };
  const props = { visible: true, onClose: vi.fn(), onSaved: vi.fn() };
  render(<PeriodicChartSettingsModal {...props} entry={{ chart_id: 1, setting }} />);
  // The query gives null for a missing tab where the get variant would throw. The grouping tabs
  // must remain, since only the subject of the chart is fixed.
  expect(screen.queryByRole('tab', { name: 'Calories' })).toBeNull();
  expect(screen.getByRole('tab', { name: 'Monthly' })).toBeDefined();
});

const range = { start: '2026-01-01', end: '2026-03-31' };

/**
 * The recalculation is made outside the sheet and handed in, as useChartSheets does, so its busy
 * state doesn't depend on the sheet.
 */
function LoadSheets({ entry }: { entry: ChartEntry }) {
  const recalculation = useRecalculation(5);
  const props = { visible: true, entry, dateRange: range, recalculation, onClose: vi.fn() };
  return <PmcSettingsModalFull {...props} onSaved={vi.fn()} onRecalculate={vi.fn()} />;
}

it('calculates the load anew from constants typed in any digits', async () => {
  const save = vi.spyOn(ApiService, 'updateChart').mockResolvedValue({});
  const calculate = vi.spyOn(ApiService, 'recalculateTrainingMetrics').mockResolvedValue({});
  const changed = vi.fn();
  // Listens for athlete 5, the one the recalculation is made for. A success is announced through
  // noteSaved, and the listener must hear it exactly once.
  const stop = subscribeAthleteData(5, changed);
  render(<LoadSheets entry={{ chart_id: 3, chart_type: 'pmc_report' }} />);
  // A period of zero days is refused before anything is sent, so even the setting isn't saved.
  await write('Fitness period (days)', '0');
  await press('button', /^save/i);
  expect(save).not.toHaveBeenCalled();

  // Persian digits for 28, which must reach the server as the number 28. The constants left alone
  // go out with the defaults of loadConstants: 7 for atl_period and 0 for initial_atl.
  await write('Fitness period (days)', '۲۸');
  await write('Starting fitness', '12.5');
  await press('button', /^save/i);
  expect(calculate).toHaveBeenCalledExactlyOnceWith(3, 5, {
    start_date: '2026-01-01',
    end_date: '2026-03-31',
    full_history: true,
    ctl_period: 28,
    atl_period: 7,
    initial_ctl: 12.5,
    initial_atl: 0,
  });
  expect(changed).toHaveBeenCalledTimes(1);
  stop();
});

it('calculates nothing when only the layers of the chart have changed', async () => {
  vi.spyOn(ApiService, 'updateChart').mockResolvedValue({});
  const calculate = vi.spyOn(ApiService, 'recalculateTrainingMetrics').mockResolvedValue({});
  render(<LoadSheets entry={{ chart_id: 3, chart_type: 'pmc_report' }} />);
  // A layer is only drawn differently and none of the load constants change, so the setting is
  // saved without the slow calculation.
  await press('switch', 'Intensity');
  await press('button', /^save/i);
  expect(ApiService.updateChart).toHaveBeenCalledTimes(1);
  expect(calculate).not.toHaveBeenCalled();
});

function Recalculate({ onClose }: { onClose: () => void }) {
  const recalculation = useRecalculation(5);
  const entry = { chart_id: 3, setting: { pmc: { fitness_CTL_constant: 28 } } };
  // The ftp handed in is 180 while the zones answer with 250, and the sheet is expected to show
  // 250 W.
  const props = { visible: true, userId: 5, entry, dateRange: range, recalculation, ftp: 180 };
  return <PmcRecalculateModal {...props} onEditFtp={vi.fn()} onClose={onClose} />;
}

it('starts one calculation at a time and can be left meanwhile', async () => {
  const zones = { data: { zones: { power_zones: { threshold: 250 } } } };
  vi.spyOn(ApiService, 'getAthleteZones').mockResolvedValue(zones as never);
  const slow = held();
  const calculate = vi
    .spyOn(ApiService, 'recalculateTrainingMetrics')
    .mockReturnValueOnce(slow.call);
  const onClose = vi.fn();
  render(<Recalculate onClose={onClose} />);
  expect(await screen.findByText('250 W')).toBeDefined();

  // Both clicks go to the same element with nothing awaited between them, so the second arrives
  // while the first call is unanswered and has to be dropped.
  const run = control('button', /^run/i);
  await act(async () => {
    fireEvent.click(run);
    fireEvent.click(run);
  });
  expect(calculate).toHaveBeenCalledTimes(1);
  expect(calculate.mock.lastCall?.[2]).toMatchObject({ full_history: true, ctl_period: 28 });
  // Unlike a save, a calculation doesn't hold the sheet. It stays mounted here because visible
  // remains true, so the later failure can still be shown in it.
  await press('button', /^cancel/i);
  expect(onClose).toHaveBeenCalledTimes(1);
  await act(async () => slow.refuse({ response: { status: 500, data: { message: 'Full' } } }));
  expect(screen.getByRole('alert').textContent).toBe('Full');
});

it('draws the metrics of the profile, or those chosen, in their order', async () => {
  const save = vi.spyOn(ApiService, 'updateChart').mockResolvedValue({});
  // One id is a string, yet it must be saved as the number 2. Mood, of type select, must not be
  // offered.
  const metrics = [
    { id: 1, name: 'Weight', persian_name: 'وزن' },
    { id: '2', name: 'Vitamin D', persian_name: 'ویتامین دی' },
    { id: 3, name: 'Mood', data_type: 'select' },
  ];
  vi.spyOn(ApiService, 'getMetricOptions').mockResolvedValue({ data: { metrics } });
  const entry = { chart_id: 1, setting: { selected_metrics: [] } };
  render(<MetricsChartSettingsModal visible entry={entry} onClose={vi.fn()} onSaved={vi.fn()} />);
  // Waits until the options have been read. The callers cut off the first checkbox, which isn't
  // one of the metrics.
  const names = async () => {
    await screen.findAllByRole('checkbox');
    return screen.getAllByRole('checkbox').map((row) => row.getAttribute('aria-label'));
  };
  expect((await names()).slice(1)).toEqual(['Weight', 'Vitamin D']);
  // Typed with the Arabic yeh, while the stored name has the Persian one; the search must treat
  // both letters alike.
  await write('Search metrics', 'ويتامين');
  expect((await names()).slice(1)).toEqual(['Vitamin D']);
  await press('checkbox', 'Vitamin D');
  await write('Search metrics', '');
  // Vitamin D was ticked before Weight, so the order saved is 2, 1 and not that of the list.
  await press('checkbox', 'Weight');
  await press('button', /^save/i);
  expect(save).toHaveBeenLastCalledWith(1, { setting: { selected_metrics: [2, 1] } });
  // With both ticks removed nothing is chosen, and saving must be disabled.
  await press('checkbox', 'Weight');
  await press('checkbox', 'Vitamin D');
  expect(control('button', /^save/i).getAttribute('aria-disabled')).toBe('true');
});
