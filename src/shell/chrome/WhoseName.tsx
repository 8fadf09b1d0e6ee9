import { useAppSelector } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { ReplayMask } from '#/design/surfaces/replayMask';
import { DataText } from '#/design/text/DataText';
import { athleteRecord } from './athleteRecord';

/** The name of somebody whose records the user changes; none where they are the user's own. */
export const useWhoseName = (id: Id | undefined): string | undefined =>
  useAppSelector((state) => {
    const person = athleteRecord(state, id);
    return person === state.Me?.user ? undefined : person?.full_name?.trim() || undefined;
  });

/** Says in a page that changes something for whom that is. */
export function WhoseName({ id }: { id: Id | undefined }) {
  const name = useWhoseName(id);
  return (
    name !== undefined && (
      <ReplayMask>
        <DataText numberOfLines={1} kind="large" tone="accent" bold>
          {name}
        </DataText>
      </ReplayMask>
    )
  );
}
