import { afterEach, beforeAll, expect, it } from 'vitest';
import type { ChartEntry } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { chartUnitName, resolveChartDisplay } from './definitions';

beforeAll(loadAllTexts);
afterEach(() => setRuntimeLocale('fa'));

const shown = (chart_type: string, setting?: ChartEntry['setting']) => {
  const { eye, title } = resolveChartDisplay({ chart_id: 1, chart_type, setting });
  return [eye, title];
};
const summary = (workout_summery_types: string) => ({ workout_summery: { workout_summery_types } });

it.each<[string, ChartEntry['setting'], string, string]>([
  ['periodic_chart', null, 'گزارش تمرین', 'TSS · هفتگی'],
  ['periodic_chart', summary('elevation'), 'گزارش تمرین', 'elevation · هفتگی'],
  ['periodic_chart', { workout_summery: { group_by: 'decade' } }, 'گزارش تمرین', 'TSS · هفتگی'],
  ['periodic_chart', { chart_title: ' تپه ', workout_types: [2] }, 'گزارش تمرین', 'تپه'],
  [
    'periodic_chart',
    { chart_title: '  ', workout_types: ['1'] },
    'گزارش تمرین',
    'TSS · هفتگی · دویدن',
  ],
  ['fitness_summery_chart', { chart_title: 'x' }, 'تفکیک ورزش', 'مسافت بر اساس ورزش'],
  ['fitness_summery_report', { workout_types: [0, 2] }, 'مدت تمرین', 'مدت بر اساس ورزش'],
  ['fitness_summery_report', { fitness_type: 'constructor' }, 'گزارش آمادگی', 'نمای کلی تمرین'],
  [
    'time_in_zone',
    { workout_types: [2, 1] },
    'زون ضربان',
    'توزیع زون HR هفتگی · دوچرخه‌سواری، دویدن',
  ],
  ['readiness', null, 'readiness', 'آمادگی و تمرین'],
  ['constructor', null, 'constructor', 'نمودار'],
  ['power_profile', null, 'سطح توان', 'سطح توان'],
])('calls a %s with %j "%s", "%s"', (type, setting, eye, title) => {
  expect(shown(type, setting)).toEqual([eye, title]);
});

it('follows the language, down to the comma between sports', () => {
  const setting = { workout_types: [2, 1] };
  shown('periodic_chart', setting);
  setRuntimeLocale('en');
  expect(shown('periodic_chart', setting)).toEqual(['Training report', 'TSS · Weekly · Bike, Run']);
});

it.each([
  ['periodic_chart', summary('distance'), 'km'],
  ['periodic_chart', summary('total_ascent'), 'm'],
  ['periodic_chart', summary('work'), 'kJ'],
  ['periodic_chart', null, undefined],
  ['fitness_summery_chart', null, 'km'],
  ['fitness_summery_report', { fitness_type: 'calories' }, 'kcal'],
  ['fitness_summery_report', { fitness_type: 'work' }, undefined],
  ['time_in_zone', null, undefined],
])('names the unit of a %s with %j: %s', (chart_type, setting, unit) => {
  setRuntimeLocale('en');
  expect(chartUnitName({ chart_id: 1, chart_type, setting })).toBe(unit);
});
