import { useAppSelector } from '#/backend/store/store';
import { RecordsHistory } from './RecordsHistory';

/** The records of the athlete whom a coach has selected, or of the user. */
export function AthleteRecords() {
  const userId = useAppSelector(({ athlete, Me }) => athlete?.id ?? Me?.user?.id);
  return userId ? <RecordsHistory userId={Number(userId)} peakType="power5sec" /> : null;
}
