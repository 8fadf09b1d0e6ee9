import { useEffect, useState } from 'react';
import { after } from '#/platform/after';
import type { RecordingLap, RecordingState } from '../types';

const NOTICE_MS = 3500;

/** The lap that has just closed, for as long as it is told of. */
export function useLapNotice({
  lapCount,
  laps,
}: Pick<RecordingState, 'lapCount' | 'laps'>): RecordingLap | undefined {
  const [seen, setSeen] = useState(lapCount);
  const [told, setTold] = useState<number | null>(null);
  if (lapCount !== seen) {
    setSeen(lapCount);
    setTold(lapCount > seen ? lapCount : null);
  }
  useEffect(() => (told === null ? undefined : after(NOTICE_MS, () => setTold(null))), [told]);
  return told === null ? undefined : laps.at(-1);
}
