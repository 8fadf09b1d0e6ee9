import { useState } from 'react';
import { sameId } from '#/backend/store/ids';
import type { PeakRecord } from '#/backend/types';

/** The record that the user picked, as long as the filters stay and the record is there. */
export function useRecordSelection(records: readonly PeakRecord[], scope: string) {
  const [picked, setPicked] = useState<{ scope: string; id: number }>();
  // Coming back to the same filters later finds nothing picked.
  if (picked && picked.scope !== scope) setPicked(undefined);
  const find = (id: number | undefined) => records.find((record) => sameId(record.id, id));
  const selectRecord = (id?: number | null) => {
    if (id == null) setPicked(undefined);
    else if (find(id)) setPicked({ scope, id });
  };
  return { selectedRecord: find(picked?.id), selectRecord };
}
