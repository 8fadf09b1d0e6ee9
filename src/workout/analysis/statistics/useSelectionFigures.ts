import { useEffect, useMemo, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField, answerRecord } from '#/backend/api/readers';
import type { Id, RangeCalculation } from '#/backend/types';
import { after } from '#/platform/after';
import { useAnswer } from '#/shell/requests/useAnswer';
import type { AnalysisSelection } from '../selection';
import { selectionFigures } from './selectionFigures';

/** The server is asked once the selection has stood still for so long. */
const SETTLED_MS = 400;

async function readRange(workoutId: Id, userId: Id, start: number, end: number) {
  const answer = await ApiService.getSelectedRange(workoutId, userId, start, end);
  return (
    answerField(answer, 'calculation') ??
    (answerRecord(answer) as RangeCalculation | undefined) ??
    {}
  );
}

/**
 * The figures of a selected stretch: what the phone makes of its samples at once, and what the server
 * makes of them as soon as it has answered.
 */
export function useSelectionFigures(
  workoutId: Id,
  userId: Id | null | undefined,
  selection: AnalysisSelection | null,
) {
  const [settled, setSettled] = useState<AnalysisSelection | null>(null);
  useEffect(() => after(SETTLED_MS, () => setSettled(selection)), [selection]);

  const { startStamp, endStamp } = selection ?? {};
  const asked =
    userId && startStamp != null && endStamp != null
      ? ([workoutId, userId, startStamp, endStamp] as const)
      : undefined;
  const { data, error } = useAnswer({
    ask: asked && settled === selection ? asked.join(' ') : undefined,
    about: asked?.join(' '),
    read: () => readRange(...(asked as NonNullable<typeof asked>)),
  });
  const calculation = asked && data;
  const highlight = useMemo(
    () => (selection ? selectionFigures(selection, calculation) : undefined),
    [selection, calculation],
  );
  return { highlight, loading: Boolean(asked && !data && !error) };
}
