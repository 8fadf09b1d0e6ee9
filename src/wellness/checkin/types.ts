import type { MetricKey, ReadingKey } from './readings';

export type QuestionKey = 'sleep_quality' | 'energy' | 'muscle_soreness' | 'mental_stress';

/** Answers from 1 to 5, and whether the athlete is ill; what is unanswered is absent or null. */
export type CheckinAnswers = Partial<Record<QuestionKey, number | null>> & {
  illness_or_unusual_pain?: boolean | null;
};

/** One reading of the body, typed or from a device. */
export interface DailyCheckinMetric {
  value: number | null;
  unit: string;
  /** "manual" for what was typed, otherwise the device or service. */
  source: string;
  measurement_type: string | null;
  /** "valid" and "self_reported" can be used; "stale" and "invalid" are named on the screen. */
  quality_status: string;
  observed_at: string | null;
}

export interface ManualMetrics extends Record<MetricKey, number | null> {
  measurement_type?: string | null;
  device?: string | null;
  observed_at?: string | null;
}

export type CheckinStatus = 'normal' | 'caution' | 'review';
export type CheckinReason = QuestionKey | 'symptoms';

/** The typed readings that the server didn't accept, as they were then. */
export type RefusedReadings = Partial<Record<MetricKey, number | null>>;

/** A saved check-in. */
export interface DailyCheckinRecord {
  id: number;
  local_date: string;
  timezone: string;
  revision: number;
  /** Null where the server has one that this version doesn't know. */
  status: CheckinStatus | null;
  reasons: CheckinReason[];
  answers: CheckinAnswers;
  manual_metrics: ManualMetrics;
  biometrics: Record<ReadingKey, DailyCheckinMetric | null>;
  completed_at: string;
  received_late: boolean;
}

/** What the server knows of the owner's current day. */
export interface DailyCheckinDay {
  local_date: string;
  timezone: string;
  prompt_due: boolean;
  prompt_hour: number;
  checkin: DailyCheckinRecord | null;
  metrics: Partial<Record<MetricKey, DailyCheckinMetric | null>>;
}

/** The check-in of one day while it is written, with the readings as typed. */
export interface DailyCheckinDraft extends Record<MetricKey, string> {
  date: string;
  timezone: string;
  /** Of the record that is edited, 0 without one. */
  revision: number;
  answers: CheckinAnswers;
  method: string;
  device: string;
  observedAt: string;
}

export type DailyCheckinErrorCode =
  '' | 'offline' | 'conflict' | 'auth' | 'invalid' | 'unavailable' | 'storage' | 'dayChanged';

/** What the screens see of the check-in. */
export interface DailyCheckinView {
  today: DailyCheckinDay | null;
  /** A check-in of any day waits to be sent. */
  pending: boolean;
  /** Today's waits. */
  dayPending: boolean;
  /** Of today: why it couldn't be loaded, or its answers not be sent. */
  error: DailyCheckinErrorCode;
  /** The first earlier day whose answers the server refused. */
  refusedDay: string | null;
  /** The check-in was offered today already. */
  promptDismissed: boolean;
  /** The form is open. */
  visible: boolean;
  /** What the form edits, and the day that it is about: after midnight still the one before. */
  draft: DailyCheckinDraft | null;
  formDay: DailyCheckinDay | null;
  /** The form's answers wait to be sent: they are locked. */
  formPending: boolean;
  formError: DailyCheckinErrorCode;
  refusedReadings?: RefusedReadings;
  /** The form shows its day's saved check-in. */
  completed: boolean;
  busy: boolean;
  history: DailyCheckinRecord[];
  historyState: 'loading' | 'failed' | 'loaded';
}

/** What the screens may ask of the check-in. */
export interface DailyCheckinActions {
  open: (energy?: number) => Promise<void>;
  /** Opens the answers of an earlier day that the server refused. */
  correct: (date: string) => void;
  /** Answers whether the form is closed: answers that can't be kept aren't given up unasked. */
  close: () => Promise<boolean>;
  change: (draft: DailyCheckinDraft) => void;
  submit: () => Promise<void>;
  editCompleted: () => void;
  refresh: (force?: boolean) => Promise<void>;
  /** Puts the server's version in the place of what the form has; answers whether it came. */
  reloadLatest: () => Promise<boolean>;
  loadHistory: () => Promise<void>;
  canPrompt: () => boolean;
}

export interface DailyCheckinState extends DailyCheckinView, DailyCheckinActions {}
