/*
 * Builds days and check-ins in the shape the server answers with, for samples and tests. A
 * record's id is the digits of its date, so 2024-05-04 gives 20240504, and two records of one date
 * share an id.
 */
import type { DailyCheckinDay, DailyCheckinRecord } from './types';

/** A saved check-in as the server answers, with what the sample or test is about. */
export const checkinOf = (
  local_date: string,
  change: Partial<DailyCheckinRecord> = {},
): DailyCheckinRecord => ({
  id: Number(local_date.replaceAll('-', '')),
  local_date,
  timezone: 'Asia/Tehran',
  revision: 1,
  status: 'normal',
  reasons: [],
  answers: {
    sleep_quality: 4,
    energy: 3,
    muscle_soreness: 2,
    mental_stress: 1,
    illness_or_unusual_pain: false,
  },
  manual_metrics: { hrv: null, rhr: null },
  biometrics: { hrv: null, rhr: null, sleep_duration: null },
  completed_at: `${local_date}T03:20:00Z`,
  received_late: false,
  ...change,
});

/**
 * The prompt is due exactly when no check-in is given, so the two can't contradict each other.
 */
export const dayOf = (local_date: string, checkin: DailyCheckinRecord | null): DailyCheckinDay => ({
  local_date,
  timezone: 'Asia/Tehran',
  prompt_due: !checkin,
  prompt_hour: 6,
  checkin,
  metrics: {},
});

export const measured = (value: number, unit: string, source = 'garmin') => ({
  value,
  unit,
  source,
  measurement_type: null,
  quality_status: 'valid',
  observed_at: null,
});
