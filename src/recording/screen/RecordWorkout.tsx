import { useIsFocused, usePreventRemove } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { holdRestart } from '#/backend/services/restartHolds';
import { useAppSelector } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { Header } from '#/shell/chrome/Header';
import { LatePart } from '#/shell/late/LatePart';
import { late } from '#/shell/late/late';
import { hideMainTabBar } from '#/shell/navigation/tabRegistry';
import { useScreen } from '#/shell/navigation/useScreen';
import { useRead } from '#/shell/requests/useRead';
import { localSportName } from '#/workout-model/days/workoutItem';
import {
  canRecordWorkout,
  recordingAthletes,
  recordingOwner,
} from '#/workout-model/recordingRights';
import { zonesOf } from '#/workout-model/zones/athleteZones';
import { RecorderDashboard } from '../dashboard/RecorderDashboard';
import { RecordingService } from '../engine/RecordingService';
import { wantCues } from '../live/liveRecording';
import { loadPairedSensors, type PairedSensor, strapAmong } from '../live/pairedSensors';
import { sensorLinks, useConnectedSensors } from '../live/sensorLinks';
import { routePreview } from '../map/routePreview';
import { useRecorderMap } from '../map/useRecorderMap';
import { useRecorderPreferences } from '../preferences/useRecorderPreferences';
import { handOver } from '../summary/handOver';
import type { FinishedRecording, RecordingSport } from '../types';
import { useControls } from './useControls';
import { useGpsCheck } from './useGpsCheck';
import { useIsUnderWay, useRecordingState } from './useRecordingState';
import { useUnfinishedOffer } from './useUnfinishedOffer';
import { useWorkoutPlan } from './useWorkoutPlan';

const MapContent = late(async () => (await import('../map/MapContent')).MapContent, LatePart);

/** Browsers fetch a screen when it is opened: this one is needed also when the line is gone by then. */
const fetchSummary = () => void import('../summary/RecordSummary').catch(() => undefined);

/** A recording under way is shown to whoever holds the phone: nobody else could stop it. */
export function RecordWorkout() {
  const { params, back } = useScreen<'recordWorkout'>();
  const user = useAppSelector(({ Me }) => Me?.user);
  const underWay = useIsUnderWay();
  const allowed = canRecordWorkout(user);
  const refused = Boolean(user?.id) && !allowed && !underWay;
  useEffect(() => {
    if (refused) back();
  }, [refused, back]);
  const { plannedWorkout, recordingSport, workoutTypeId } = params ?? {};
  // Opened with another workout it begins anew.
  const visit = [plannedWorkout?.id, recordingSport, workoutTypeId].join();
  return allowed || underWay ? <AthleteRecordWorkout key={visit} /> : null;
}

/** Whom the next recording is for: the selected athlete, until a start has settled it. */
function useOwner() {
  const user = useAppSelector(({ Me }) => Me?.user);
  const roster = useAppSelector(({ header }) => header?.athletes);
  const selectedId = useAppSelector(({ athlete }) => athlete?.id);
  const [pinned, setPinned] = useState<Id | null>(() =>
    RecordingService.getStatus() === 'idle' ? null : RecordingService.getState().userId,
  );
  const ownerId = Number(pinned ?? recordingOwner(user, roster, selectedId)?.id ?? 0);
  const lockOwner = useCallback(
    (locked: boolean) => setPinned((before) => (locked ? (before ?? ownerId) : null)),
    [ownerId],
  );
  return {
    ownerId,
    athletes: recordingAthletes(user, roster),
    pinned: pinned !== null,
    lockOwner,
  };
}

function AthleteRecordWorkout() {
  const { params, navigation, open, back } = useScreen<'recordWorkout'>();
  const { plannedWorkout, recordingSport, workoutTypeId, workoutTypeName } = params ?? {};
  const focused = useIsFocused();
  const underWay = useIsUnderWay();
  const state = useRecordingState();
  const [sport, setSport] = useState<RecordingSport>(
    () => (underWay ? undefined : recordingSport) ?? state.sportType,
  );
  const { ownerId, athletes, pinned, lockOwner } = useOwner();
  const { preferences, update, ready, saveError } = useRecorderPreferences(sport);
  const { plan, loading, error } = useWorkoutPlan(plannedWorkout, ownerId, setSport);
  const own = useRead(ownerId ? zonesOf(ownerId) : undefined);
  const { gpsCheck, checkGps, noteGps } = useGpsCheck();
  const map = useRecorderMap(state);

  const sensors = useAppSelector(({ recording }) => recording.pairedSensors) as PairedSensor[];
  const connected = useConnectedSensors();
  const ofConnected = sensors.filter(({ id }) => connected.has(id));
  const strap = strapAmong(sensors, connected);

  const show = (sessionId: string, userId: number, autoSave: boolean) =>
    open('recordSummary', { sessionId, userId, autoSave });
  const showFinished = (recording: FinishedRecording) => {
    handOver(recording);
    show(recording.sessionId, recording.userId, true);
  };
  const showList = () => open('recordSummary', { history: true, userId: ownerId });
  useUnfinishedOffer(ownerId, {
    athletes,
    onReview: ({ id, userId }) => show(id, userId, false),
    onList: showList,
  });
  const sportType = plan?.sport ?? sport;
  const controls = useControls({
    options:
      plannedWorkout && !plan
        ? null
        : {
            userId: ownerId,
            sportType,
            workoutTypeId: plan?.workoutTypeId ?? workoutTypeId,
            workout: plan ?? undefined,
            autoLapMeters: preferences.autoLapMeters,
          },
    strap,
    noteGps,
    onFinished: showFinished,
  });

  // From the press on start on, the countdown included.
  const beginning = pinned && state.status === 'idle';
  useEffect(() => (beginning ? holdRestart() : undefined), [beginning]);
  useEffect(() => void loadPairedSensors(), []);
  useEffect(fetchSummary, []);
  useEffect(() => wantCues(preferences.cues), [preferences.cues]);
  useEffect(() => {
    if (!focused) return undefined;
    if (RecordingService.getStatus() === 'idle') {
      RecordingService.reset();
      routePreview.clear();
    }
    hideMainTabBar(true);
    return () => hideMainTabBar(false);
  }, [focused]);
  // A strap takes a while to connect: it is there when the start is pressed.
  useEffect(() => (focused ? sensorLinks.hold(sport) : undefined), [focused, sport]);
  usePreventRemove(underWay, () =>
    systemAlert(t('recorder.leave.title'), t('recorder.leave.removed')),
  );

  return (
    <RecorderDashboard
      athleteHeader={
        <Header
          hideDevicePrompt
          navigation={navigation}
          athleteOptions={athletes}
          athleteSelectionId={ownerId || null}
          athleteSelectionLocked={pinned || controls.starting || state.status !== 'idle'}
        />
      }
      state={state}
      sport={sport}
      sportLabel={localSportName(workoutTypeName)}
      sportLocked={workoutTypeId !== undefined}
      onSport={setSport}
      preferences={preferences}
      onPreferences={update}
      preferencesReady={ready}
      preferencesSaveError={saveError}
      plan={plan}
      planLoading={loading}
      planError={error}
      setting={own.data?.zones}
      gpsCheck={gpsCheck}
      onCheckGps={() => void checkGps()}
      hrConnected={strap === 'connected'}
      sensorCount={ofConnected.length}
      map={<MapContent map={map} />}
      starting={controls.starting}
      focused={focused}
      onPrepare={controls.prepare}
      onStart={() => void controls.start()}
      onPause={controls.pause}
      onResume={controls.resume}
      onLap={controls.lap}
      onStop={controls.stop}
      onSensors={() => open('sensorPair')}
      onHistory={showList}
      onBack={() =>
        underWay ? systemAlert(t('recorder.leave.title'), t('recorder.leave.body')) : back()
      }
      onOwnerLockChange={lockOwner}
    />
  );
}
