import type { Id, Numeric } from './answer';
import type { AnnualRecordEntry } from './workouts';

export interface CoachAthleteRequest {
  id: number;
  status?: string | null;
  initiated_by?: 'coach' | 'athlete' | null;
  athlete?: { id?: Id; full_name?: string | null } | null;
  coach?: { id?: Id; full_name?: string | null } | null;
}

export interface NotificationItem {
  id: Id;
  /** "Workout", "Event", "UserMetricData", "CoachAthleteRequest" or another kind. */
  notifiable_type?: string | null;
  /** A record of that kind. */
  notifiable?: Record<string, unknown> | null;
  user_id?: { id?: Id; full_name?: string | null; profile_image?: string | null } | null;
  /** Only false, 0 and "0" mean unread. */
  is_read?: boolean | Numeric | null;
  description?: string | null;
  workout_kind?: string | null;
  details?: { scope?: string | null; records?: AnnualRecordEntry[] | null } | null;
  created_at?: string | null;
}

/** Day key to the notifications of that day. */
export type NotificationGroups = Record<string, NotificationItem[]>;

export interface NotificationPage {
  notifications?: NotificationGroups | null;
  pagination?: { next_page?: number | null } | null;
  unread_count?: number | null;
}
