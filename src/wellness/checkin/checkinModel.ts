import { clockText } from '#/locale/clockText';
import { foldDigits, MISSING } from '#/locale/digits';
import { ofEach } from '#/platform/ofEach';
import { parseEntryNumber } from '#/workout-model/entries/entryNumbers';
import { roundTo } from '#/workout-model/numbers';
import { type MetricKey, metricKeys, typedReadings } from './readings';
import type {
  DailyCheckinDay,
  DailyCheckinDraft,
  DailyCheckinMetric,
  DailyCheckinRecord,
  QuestionKey,
} from './types';

/** In the order in which they are asked. */
export const questionKeys: readonly QuestionKey[] = [
  'sleep_quality',
  'energy',
  'muscle_soreness',
  'mental_stress',
];

/** When the check-in is due, until the server has said otherwise. */
export const PROMPT_HOUR = 6;

/** The last step: the answers once more, the question about illness, and the readings. */
export const REVIEW_STEP = questionKeys.length;

export const isAnswer = (value: unknown): value is number =>
  Number.isInteger(value) && Number(value) >= 1 && Number(value) <= 5;

/** A day of which nothing is known. */
export const emptyDay = (local_date: string, timezone: string): DailyCheckinDay => ({
  local_date,
  timezone,
  prompt_due: false,
  prompt_hour: PROMPT_HOUR,
  checkin: null,
  metrics: {},
});

interface AnsweredDay extends Pick<DailyCheckinDay, 'local_date' | 'timezone'> {
  checkin: Pick<DailyCheckinRecord, 'revision' | 'answers' | 'manual_metrics'> | null;
}

export function makeDraft({ local_date, timezone, checkin }: AnsweredDay): DailyCheckinDraft {
  const manual = checkin?.manual_metrics;
  return {
    date: local_date,
    timezone,
    revision: checkin?.revision ?? 0,
    answers: { ...checkin?.answers },
    ...ofEach(metricKeys, (key) => String(manual?.[key] ?? '')),
    method: manual?.measurement_type || 'unknown',
    device: manual?.device ?? '',
    observedAt: manual?.observed_at ?? '',
  };
}

/** Digits of any kind as ASCII, and every decimal mark as a point, the comma too. */
export const numericInput = (text: string): string => foldDigits(text).trim().replace(/[٫,]/g, '.');

/** Null where nothing was typed, NaN where it is no number. */
export const manualNumber = (text: string): number | null => parseEntryNumber(numericInput(text));

export const metricInputInvalid = (key: MetricKey, text: string, value: number | null): boolean =>
  text.trim() !== '' && !(value !== null && typedReadings[key].isPossible(value));

export const validDraft = ({ answers, ...draft }: DailyCheckinDraft): boolean =>
  questionKeys.every((key) => isAnswer(answers[key])) &&
  typeof answers.illness_or_unusual_pain === 'boolean' &&
  !metricKeys.some((key) => metricInputInvalid(key, draft[key], manualNumber(draft[key])));

/** Minutes as hours and minutes, rounded first: 479.6 is "8:00". */
export const hoursAndMinutes = (minutes: number): string => clockText(Math.round(minutes));

export function metricText(metric: DailyCheckinMetric | null | undefined): string {
  if (metric?.value == null) return MISSING;
  const { value, unit } = metric;
  return unit === 'min' ? hoursAndMinutes(value) : `${roundTo(value, 1)} ${unit}`;
}

export const usableCheckinMetric = (metric: DailyCheckinMetric | null | undefined): boolean =>
  metric?.value != null &&
  Number.isFinite(metric.value) &&
  metric.value > 0 &&
  ['valid', 'self_reported'].includes(metric.quality_status);

/** The steps that are still to be answered, and the review. */
export const checkinQuestionSteps = ({ answers }: DailyCheckinDraft): number[] => [
  ...questionKeys.flatMap((key, step) => (answers[key] == null ? [step] : [])),
  REVIEW_STEP,
];

export const firstCheckinStep = (draft: DailyCheckinDraft): number =>
  checkinQuestionSteps(draft)[0] ?? REVIEW_STEP;
