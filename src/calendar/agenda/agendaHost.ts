import type { ComponentType } from 'react';
import type { CalendarDayItem, Id } from '#/backend/types';
import type { ThemeName } from '#/design/theme/tokens';
import type { Navigator } from '#/shell/navigation/navigate';

type DayFields = Pick<CalendarDayItem, 'year' | 'month' | 'day' | 'dayOfWeek'>;

/** What was pressed long, for the sheet of its actions. */
export type CalendarSheetData =
  | { type: 2; data: DayFields & { code: string; name: string; created_at?: string | null } }
  | {
      type: 3;
      data: DayFields & {
        id: Id;
        colorSelect: string;
        title: string;
        icon?: string | null;
        workoutType?: Id;
      };
    }
  | { type: 4; data: DayFields & { code: Id } }
  | {
      type: 5;
      data: {
        id: Id;
        original_filename?: string | null;
        test_type?: string | null;
        status?: string | null;
      };
    };

/** Makes a picture to share of a recorded workout. */
export type ShareWorkoutButton = ComponentType<{ workoutId: Id; themeMode: ThemeName }>;

/** What the days of the agenda know of the calendar around them. */
export interface AgendaHost {
  navigation: Navigator;
  /** Whose calendar is shown. */
  userId: Id | undefined;
  athleteName: string;
  themeMode: ThemeName;
  ShareButton: ShareWorkoutButton;
  onSelectDay(dateKey: string): void;
  onLongPressItem(item: CalendarSheetData): void;
}
