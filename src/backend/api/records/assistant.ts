import type { DayText, Id } from './answer';
import type { WorkoutStructure } from './structure';
import type { WorkoutTypeRef } from './workouts';

export interface AssistantConversationSummary {
  id: Id;
  title?: string | null;
  updated_at?: string | null;
}

export interface AssistantBootstrap {
  /** False: the assistant takes no questions now. */
  available?: boolean | null;
  athletes?: { id: number; name?: string | null }[] | null;
  tools?: string[] | null;
  conversations?: AssistantConversationSummary[] | null;
}

/** A table or chart of an answer. */
export interface AssistantBlock {
  id: Id;
  type?: 'table' | 'line' | 'bar';
  title?: string | null;
  x_key?: string;
  value_keys?: string[];
  dataset?: {
    columns?: { key: string; label?: string | null; unit?: string | null }[] | null;
    rows?: Record<string, string | number | null>[] | null;
    coverage?: {
      complete?: boolean;
      total_samples?: number;
      included_samples?: number;
      aggregation?: string | null;
      source?: string | null;
    } | null;
    athlete_id?: number | null;
  } | null;
}

/** A proposed workout (`kind` "draft") or one that exists. */
export interface AssistantWorkoutDraft {
  id: Id;
  kind?: string | null;
  athlete_id?: number | null;
  athlete_name?: string | null;
  workout?: {
    id?: number;
    title?: string | null;
    description?: string | null;
    workout_day?: DayText | null;
    workout_type?: WorkoutTypeRef | null;
    structure?: WorkoutStructure | null;
  } | null;
  warnings?: string[] | null;
}

export interface AssistantSource {
  id: Id;
  athlete_id?: number | null;
  athlete_name?: string | null;
  tool?: string | null;
  from?: string | null;
  workout_id?: number | null;
}

export interface AssistantMessage {
  id: Id;
  /** "user" for a question; anything else is an answer. */
  role?: string | null;
  content?: string | null;
  blocks?: AssistantBlock[] | null;
  workouts?: AssistantWorkoutDraft[] | null;
  sources?: AssistantSource[] | null;
  tools?: { name: string; status?: string | null }[] | null;
}

export interface AssistantConversation extends AssistantConversationSummary {
  /** Empty means every athlete. */
  athlete_ids?: number[] | null;
  messages?: AssistantMessage[] | null;
}

export interface AssistantChatRequest {
  message: string;
  /** Made once for a question; a retry sends it again and gets the same answer. */
  request_id: string;
  conversation_id?: Id;
  athlete_ids: number[];
  days: number;
  locale: string;
}
