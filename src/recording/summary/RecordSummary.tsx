import { useEffect, useEffectEvent, useState } from 'react';
import { useAppSelector } from '#/backend/store/store';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { systemAlert } from '#/platform/alert';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { canRecordWorkout, recordingAthletes } from '#/workout-model/recordingRights';
import { RecordingStorage } from '../storage/RecordingStorage';
import type { FinishedRecording } from '../types';
import { takeRecording } from './handOver';
import { RecordingList } from './RecordingList';
import { RecordSummaryDetail } from './RecordSummaryDetail';

/** The recordings on the phone, for those who may record: one of them, or the list. */
export function RecordSummary() {
  useLocale();
  const { params, back } = useScreen<'recordSummary'>();
  const user = useAppSelector(({ Me }) => Me?.user);
  const roster = useAppSelector(({ header }) => header?.athletes);
  const permitted = recordingAthletes(user, roster).map(({ id }) => Number(id));
  const athleteId = Number(params?.userId) || undefined;
  const allowed =
    canRecordWorkout(user) && (athleteId === undefined || permitted.includes(athleteId));
  const isRefused = Boolean(user?.id) && !allowed;
  const leave = useEffectEvent(back);
  useEffect(() => {
    if (isRefused) leave();
  }, [isRefused]);
  if (!allowed) return null;
  const owner = athleteId ?? Number(user?.id);
  return <AthleteRecordSummary key={params?.sessionId} ownerId={owner} />;
}

function AthleteRecordSummary({ ownerId }: { ownerId: number }) {
  const { params } = useScreen<'recordSummary'>();
  const sessionId = params?.history ? undefined : params?.sessionId;
  const [recording, setRecording] = useState<FinishedRecording>();
  const [ready, setReady] = useState(false);

  const { startRead } = useRequestGuard();

  const show = async (id: string) => {
    const { isCurrent } = startRead();
    setReady(false);
    try {
      const found = await takeRecording(id);
      if (!isCurrent()) return;
      setRecording(found);
    } catch (error) {
      if (!isCurrent()) return;
      systemAlert(t('recordSummary.readError'), (error as Error).message);
    }
    setReady(true);
  };
  const begin = useEffectEvent(async () => {
    const { isCurrent } = startRead();
    await RecordingStorage.prepare();
    if (!isCurrent()) return;
    if (sessionId) await show(sessionId);
    else setReady(true);
  });
  useEffect(() => void begin(), []);
  const shownId = recording?.sessionId;
  useEffect(() => {
    if (!shownId) return undefined;
    // Only leaving counts: an app that ends with the summary open offers the recording again.
    return () => RecordingStorage.reviewSession(shownId);
  }, [shownId]);

  if (recording) {
    const autoSave = params?.autoSave === true && recording.sessionId === sessionId;
    return <RecordSummaryDetail recording={recording} autoSave={autoSave} />;
  }
  if (!ready) return <Page title={t('recordSummary.list')} loading />;
  return <RecordingList ownerId={ownerId} onOpen={(id) => void show(id)} />;
}
