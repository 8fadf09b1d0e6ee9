import type { DayText, Id, Numeric } from './answer';

export interface Role {
  id?: number;
  name?: string | null;
}

/** The thresholds and measures an athlete trains by. */
export interface AthleteSetting {
  ftp?: Numeric | null;
  lt_hr?: Numeric | null;
  max_hr?: Numeric | null;
  rest_hr?: Numeric | null;
  weight?: Numeric | null;
}

/** Provider key to whether the account is linked. */
export type ConnectedApps = Record<string, boolean | number | string | null | undefined>;

export interface Person {
  id: Id;
  full_name?: string | null;
  first_name?: string | null;
  last_name?: string | null;
  name?: string | null;
  family?: string | null;
  mobile?: string | null;
  email?: string | null;
  gender?: Numeric | null;
  birthday?: DayText | null;
  profile_image?: string | null;
  setting?: AthleteSetting | null;
  connected_apps?: ConnectedApps | null;
}

/** The signed-in user. The role stands in `role` or, in most answers, in the role of `price`. */
export interface User extends Person {
  role?: string | Role | null;
  role_id?: Id | null;
  price?: { role?: Role | null } | null;
  is_coach?: boolean | null;
  is_admin?: boolean | number | null;
  is_register_completed?: boolean | number | null;
  Is_coached?: boolean | Numeric | null;
  coach_logo?: string | null;
  athletes?: Athlete[] | null;
}

export interface Me {
  user?: User | null;
}

export interface AssistantPermissions {
  view?: boolean;
  edit_workouts?: boolean;
  edit_zones?: boolean;
  edit_events?: boolean;
  manage_athlete?: boolean;
}

/** An athlete as a coach's roster and the athlete details give it. */
export interface Athlete extends Person {
  /** "self" is the coach's own record, "assistant" a shared athlete, all else the coach's own. */
  coaching_relationship?: string | null;
  assistant_permissions?: AssistantPermissions | null;
  last_workout_uploaded_at?: string | null;
  latest_weight?: Numeric | null;
  /** The chosen body metrics, as ids or as records that carry the id. */
  metrics?: (Id | { id?: Id })[] | null;
  selected_metrics?: (Id | { id?: Id })[] | null;
}

export interface Roster {
  athletes?: Athlete[] | null;
}

export interface SignInPayload {
  registration_required?: boolean;
  mobile?: string | null;
  token?: string | null;
  registration_token?: string | null;
  data?: Me | null;
}

export interface CoachCandidate {
  id: number;
  full_name?: string | null;
  profile_image?: string | null;
  coach_logo?: string | null;
  athletes_count?: number | null;
  mobile?: string | null;
}

export interface AssistantAssignment {
  id: number;
  coach_id?: number | null;
  coach?: { full_name?: string | null; mobile?: string | null; email?: string | null } | null;
}

/** Where a workout is on its way to Strava. */
export interface StravaExportStatus {
  status?: string | null;
  /** "activity_removed": deleted there; "reconnect": the permission has to be renewed. */
  error_code?: string | null;
  activity_id?: Numeric | null;
  can_send?: boolean | null;
}
