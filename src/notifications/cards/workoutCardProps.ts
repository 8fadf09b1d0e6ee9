import { isRecord, recordsOf } from '#/backend/api/readers';
import { sameId } from '#/backend/store/ids';
import type { Athlete, NotificationItem, WorkoutRecord } from '#/backend/types';
import { t } from '#/locale/translate';
import { athleteName } from '#/shell/chrome/athleteName';
import { notificationAthleteId, workoutNotificationKind } from '../kinds';
import { wasUnread } from '../readMarks';

type Person = Pick<Athlete, 'full_name' | 'profile_image'>;

/** What the card of a workout takes out of its notice. Only coaches are told whose it is. */
export function workoutCardProps(
  item: NotificationItem,
  isCoach: boolean,
  athletes: readonly Athlete[],
) {
  const workout = item.notifiable as unknown as WorkoutRecord;
  const athleteId = notificationAthleteId(item);
  const { athlete, user } = item.notifiable ?? {};
  const known = athletes.find(({ id }) => sameId(id, athleteId));
  const people = [known, [athlete, user].find(isRecord) as Person | undefined, item.user_id];
  const first = (field: keyof Person) =>
    people.map((person) => person?.[field]).find((value) => value) ?? undefined;
  const name = first('full_name') ?? (known ? athleteName(known) : t('native.n0a12fb4ffc71'));
  const { scope, records } = item.details ?? {};
  return {
    workout,
    athleteId,
    athleteName: isCoach ? name : undefined,
    athleteImage: first('profile_image'),
    unread: wasUnread(item),
    description: item.description,
    annualRecords: scope === 'year' ? recordsOf(records) : undefined,
    notificationKind: workoutNotificationKind(item.description, item.workout_kind),
  };
}
