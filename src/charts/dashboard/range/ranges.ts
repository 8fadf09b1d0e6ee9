import { formatDateForApi, isoToJalaliPicker } from '#/charts/render/kit/pickerDates';
import { addDays, phoneDay, type ServerDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';

/** The days that the range buttons offer, with the keys of their labels. */
export const RANGE_OPTIONS = [
  { value: 7, label: 'charts.range7' },
  { value: 14, label: 'charts.range14' },
  { value: 30, label: 'charts.range30' },
  { value: 90, label: 'charts.range90' },
  { value: 180, label: 'charts.range180' },
  { value: 365, label: 'charts.range365' },
  { value: 730, label: 'charts.range730' },
  { value: -1, label: 'display.sba9227f6c947' },
] as const;

/** The choice whose days the user picks. */
export const CUSTOM_RANGE = -1;

const USUAL_DAYS = 90;

/** What the user has chosen; the dates are those of the date wheel, such as 1403/01/01. */
export interface ChosenRange {
  range: number;
  customStart: string;
  customEnd: string;
}

/** The first and the last day that charts show. */
export interface DisplayRange {
  start: ServerDay;
  end: ServerDay;
}

/** How the server is asked for them. */
export type ChartRangeQuery = { range: number } | { start_date: ServerDay; end_date: ServerDay };

export function usualRange(): ChosenRange {
  const today = isoToJalaliPicker(phoneDay());
  return { range: USUAL_DAYS, customStart: today, customEnd: today };
}

export function chartRangeQuery({ range, customStart, customEnd }: ChosenRange): ChartRangeQuery {
  if (range !== CUSTOM_RANGE) return { range };
  const [start_date, end_date] = [customStart, customEnd].map(formatDateForApi);
  return start_date && end_date ? { start_date, end_date } : { range: USUAL_DAYS };
}

export function displayRange(query: ChartRangeQuery, today: ServerDay = phoneDay()): DisplayRange {
  if ('start_date' in query) return { start: query.start_date, end: query.end_date };
  return { start: addDays(today, -(query.range || USUAL_DAYS)), end: today };
}

/** Why the server isn't asked for the range; nothing where it can be. */
export function rangeFault(chosen: ChosenRange): string | undefined {
  const { start, end } = displayRange(chartRangeQuery(chosen));
  return start > end ? t('charts.dashboardCurve.invalidRange') : undefined;
}
