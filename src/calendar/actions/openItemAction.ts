import { resetWorkout } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { jalaliDateKey } from '#/locale/jalali';
import { type Navigator, navigate } from '#/shell/navigation/navigate';
import type { CalendarSheetData } from '../agenda/agendaHost';
import { paddedDateKey } from '../days/dayKeys';

/** Leads to where an item is edited or talked about. */
export async function openItemAction(
  action: 'comment' | 'edit',
  item: CalendarSheetData,
  navigation: Navigator,
): Promise<void> {
  if (item.type === 5) return;
  const { year, month, day } = item.data;
  const date = paddedDateKey(jalaliDateKey(year, month, day));
  if (item.type === 2) navigate(navigation, 'metric', { ...item.data, read: false });
  if (item.type === 4) {
    navigate(navigation, 'eventForm', { eventId: item.data.code, data: { date } });
  }
  if (item.type !== 3) return;
  const { id, workoutType } = item.data;
  if (action === 'comment') {
    await resetWorkout(dispatch);
    navigate(navigation, 'comment', { data: id });
  } else {
    navigate(navigation, 'workoutForm', { data: { date, route: 'calendar', id, workoutType } });
  }
}
