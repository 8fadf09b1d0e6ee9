import type { ComponentType } from 'react';
import type { Id } from '#/backend/types';
import type { ThemeName } from '#/design/theme/tokens';
import type { Navigator } from '#/shell/navigation/navigate';
import type { JalaliDay } from '#/shell/navigation/routeParams';

/** What was pressed long, for the sheet of its actions. */
export type CalendarSheetData =
  | { type: 2; data: JalaliDay & { code: string; name: string; created_at?: string | null } }
  | {
      type: 3;
      data: JalaliDay & {
        id: Id;
        colorSelect: string;
        title: string;
        icon?: string | null;
        workoutType?: Id;
        isDone: boolean;
      };
    }
  | { type: 4; data: JalaliDay & { code: Id } }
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
