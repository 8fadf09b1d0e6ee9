/*
 * Builds the catalogue of body metrics once, when the module loads: fixed entries first, then one
 * number metric for each laboratory row. All of them go through one helper, which adds choices to
 * select metrics alone, and lookups by id scan the finished list.
 */
import { LABORATORY_METRICS } from './laboratoryMetrics.ts';

interface MetricChoice {
  id: number;
  fa_name: string;
  en_name: string;
}

interface MetricType {
  id: number;
  name: string;
  persian_name: string;
  data_type: 'number' | 'text' | 'select';
  unit: string | null;
  metricTypeItems: MetricChoice[];
}

/**
 * Matched by position with the English list below, so both must keep the same order and length.
 */
const SCALE = ['خیلی کم', 'کم', 'متوسط', 'زیاد', 'خیلی زیاد'];
const SCALE_EN = ['Very low', 'Low', 'Medium', 'High', 'Very high'];

/**
 * Choice ids grow out of the metric's own id: metric 5 gets 51 to 55 and metric 6 gets 61 to 65.
 * More than ten steps in the scale would make neighbours collide.
 */
const type = (
  id: number,
  name: string,
  persian_name: string,
  data_type: MetricType['data_type'] = 'number',
  unit: string | null = null,
): MetricType => ({
  id,
  name,
  persian_name,
  data_type,
  unit,
  metricTypeItems:
    data_type === 'select'
      ? SCALE.map((fa_name, index) => ({
          id: id * 10 + index + 1,
          fa_name,
          en_name: SCALE_EN[index] ?? '',
        }))
      : [],
});

export const WEIGHT = 1;
export const RESTING_HEART_RATE = 2;
export const SLEEP_HOURS = 3;

/** The metrics a daily check-in leaves on the calendar, in the order of its questions. */
export const CHECKIN_METRICS = [31, 32, 33, 34];

/**
 * Laboratory ids count from 101 by place in their list, so a row inserted there shifts the ids
 * after it.
 */
export const METRIC_TYPES: MetricType[] = [
  type(WEIGHT, 'Weight', 'وزن', 'number', 'kg'),
  type(RESTING_HEART_RATE, 'Resting Heart Rate', 'ضربان قلب استراحت', 'number', 'bpm'),
  type(SLEEP_HOURS, 'Sleep Hours', 'ساعت خواب', 'number', 'h'),
  type(4, 'Body Fat Percentage', 'درصد چربی بدن', 'number', '%'),
  type(5, 'Soreness', 'کوفتگی عضلانی', 'select'),
  type(6, 'Mood', 'حال روحی', 'select'),
  type(7, 'Muscle Mass', 'توده عضلانی', 'number', 'kg'),
  type(8, 'Hydration Level', 'میزان آب بدن', 'select'),
  type(9, 'Injury', 'آسیب', 'text'),
  type(10, 'Ferritin', 'فریتین', 'number', 'ng/mL'),
  type(11, 'Hematocrit', 'هماتوکریت', 'number', '%'),
  type(12, 'Vitamin D', 'ویتامین دی', 'number', 'ng/mL'),
  type(31, 'Daily Sleep Quality', 'کیفیت خواب روزانه'),
  type(32, 'Daily Energy', 'انرژی روزانه'),
  type(33, 'Daily Muscle Soreness', 'کوفتگی روزانه'),
  type(34, 'Daily Mental Stress', 'استرس روزانه'),
  ...LABORATORY_METRICS.map(([name, persian, unit], at) =>
    type(101 + at, name, persian, 'number', unit),
  ),
];

/**
 * Gives undefined for an id that is not in the list.
 */
export const metricType = (id: number) => METRIC_TYPES.find((each) => each.id === id);
