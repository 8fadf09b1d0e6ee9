import type { ReactNode } from 'react';
import type {
  GeneratedWorkout,
  Id,
  StructureBlock,
  SuggestedWorkoutType,
  WorkoutStructure,
  WorkoutTypeRef,
  ZoneSettings,
} from '#/backend/types';
import type { IntensityThresholds } from '#/workout-model/targets/metrics';
import type { ManualEntryOptions } from './entry/manualEntry';

/**
 * What the workout form hands to its pieces, and how they answer. The form holds all that is being
 * edited. An answer is a new value: what was handed out is never changed in place. Callbacks stay
 * the same from one drawing to the next.
 */

/** How the steps of a structure are measured. */
export interface WorkoutSettings {
  primaryLengthMetric: 'duration' | 'distance';
  /** Such as "percentOfFtp". */
  primaryIntensityMetric: string;
  primaryIntensityTargetOrRange: 'range' | 'single';
}

/** 0 where the athlete has none. */
export type AthleteThresholds = Required<Record<keyof IntensityThresholds, number>>;

/** The quick entry's own values. */
export interface QuickEntry extends ManualEntryOptions {
  minutes: number;
  kilometers: number;
}

export interface SimpleWorkoutEntryProps {
  entry: QuickEntry;
  /** Takes the fields that change together; the others stay what they are by then. */
  onEntry: (part: Partial<QuickEntry>) => void;
  sportId: number | null;
  sportName: string;
  athleteName: string;
  /** A Jalali date such as 1403/01/05. */
  date: string;
  title: string;
  onTitle: (title: string) => void;
  description: string;
  onDescription: (description: string) => void;
  /** The day is yet to come. */
  future: boolean;
  /** Drawn inside another screen, which scrolls. */
  embedded: boolean;
  /** A session that was entered before is being changed. */
  editing: boolean;
  /** Its entry is as it was stored. */
  kept?: boolean;
  saving: boolean;
  /** The form isn't ready. */
  disabled: boolean;
  /** Stands under the notes. */
  attachments?: ReactNode;
  onBack: () => void;
  onDatePress: () => void;
  onSportPress: () => void;
  onStructured: () => void;
  onSave: () => void;
}

/** The builder draws the dialogs of its steps itself, and scrolls the page around it. */
export interface WorkoutBuilderProps {
  workoutType: WorkoutTypeRef | null;
  data: readonly StructureBlock[];
  /** Takes the whole list after every edit, and after its undoing. */
  onChange: (blocks: StructureBlock[]) => void;
  settings: WorkoutSettings;
  /** Confirms the setup, or changes the metric later on. */
  onSettingsChange: (settings: WorkoutSettings) => void;
  /** Until then the setup dialog stands open. */
  settingsConfirmed: boolean;
  onSetupCancel: () => void;
  /** Cards to be edited in place, in place of a table of steps. */
  inlineEditing: boolean;
  /** How targets are entered: one of the range modes. */
  targetEntry: number;
  onTargetEntry: (mode: number) => void;
  thresholds: AthleteThresholds;
  zoneSettings: ZoneSettings | null;
  loadingZones: boolean;
  /** Drawn first; `clear` removes all steps, to be undone like every removal. */
  summaryHeader: (clear: (() => void) | undefined) => ReactNode;
}

/** A generated workout, ready for the form. */
export interface GeneratedWorkoutPreview {
  structure: WorkoutStructure;
  suggested_title: string;
  suggested_workout_type: SuggestedWorkoutType | null;
  planned_metrics: NonNullable<GeneratedWorkout['planned_metrics']>;
  warnings: string[];
}

export interface WorkoutAiPromptSheetProps {
  visible: boolean;
  onClose: () => void;
  /** The athlete whom the workout is for. */
  userId: Id;
  workoutTypeId: number | null;
  workoutSettings: WorkoutSettings;
  currentStructure: WorkoutStructure;
  onApply: (preview: GeneratedWorkoutPreview) => void;
}
