import { useRef, useState } from 'react';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { offerLocation } from '#/platform/location';
import { askLocationAccess, locationAccess } from '#/platform/locationAccess';
import { showToast } from '#/shell/chrome/toastSurface';
import type { GpsCheck } from '../dashboard/StatusRow';
import { RecordingService } from '../engine/RecordingService';
import { mayKeepGoing } from '../live/foregroundService';
import { cue, finishRecording, startRecording } from '../live/liveRecording';
import type { Strap } from '../live/pairedSensors';
import { offerLocationSettings } from '../map/offerLocationSettings';
import type { FinishedRecording, RecordingStartOptions } from '../types';
import { failureText } from './failureText';

interface ControlsInput {
  /** What is to be recorded; null while that isn't known yet. */
  options: RecordingStartOptions | null;
  strap: Strap;
  noteGps: (check: GpsCheck) => void;
  onFinished: (recording: FinishedRecording) => void;
}

/** Runs it, or says under a title why it can't be done. */
function attempt(title: TextKey, action: () => void): boolean {
  try {
    action();
    return true;
  } catch (failure) {
    systemAlert(t(title), failureText(failure));
    return false;
  }
}

/** False where the user has been told what is missing. */
async function demandSenses(
  { userId, sportType }: RecordingStartOptions,
  { strap, noteGps }: Pick<ControlsInput, 'strap' | 'noteGps'>,
): Promise<boolean> {
  if (userId === 0) throw new Error(t('recorder.refused.athlete'));
  if (sportType === 'heartRate') {
    // One that connects during the countdown is there in time.
    if (strap === 'none') throw new Error(t('recorder.refused.heartRate'));
    return true;
  }
  let access = await locationAccess();
  // Android opens a window for each question, also for one that is answered already, and the answer
  // waits there until a phone that was locked meanwhile is unlocked.
  if (access !== 'precise') access = await askLocationAccess();
  if (access === 'blocked') {
    offerLocationSettings(t('native.n7685adffa456'), t('recorder.refused.location'));
    return false;
  }
  // It records all the same: sensors may tell the way, and the permission can be given later.
  if (access === 'approximate') {
    noteGps({ status: 'error', message: t('recorder.gps.approximate') });
  } else if (access === 'precise') noteGps({ status: 'unchecked' });
  else throw new Error(t('recorder.refused.location'));
  if (!(await mayKeepGoing())) await offerLocation().catch(() => undefined);
  return true;
}

async function begin(options: RecordingStartOptions, strap: Strap): Promise<void> {
  if (options.sportType === 'heartRate' && strap !== 'connected') {
    throw new Error(t('recorder.refused.heartRate'));
  }
  const kept = await startRecording(options);
  if (!kept) showToast({ type: 'info', text1: t('recorder.stayOpen') });
}

/** What the buttons of the recorder do. */
export function useControls({ options, strap, noteGps, onFinished }: ControlsInput) {
  const [starting, setStarting] = useState(false);
  const busy = useRef(false);

  /** One thing at a time on the way to a recording; says why it can't be done. */
  async function attemptStart<Done>(
    work: (options: RecordingStartOptions) => Promise<Done>,
  ): Promise<Done | undefined> {
    if (busy.current || !options || RecordingService.getStatus() !== 'idle') return undefined;
    busy.current = true;
    setStarting(true);
    const done = await work(options).catch((failure) => {
      systemAlert(t('native.n7685adffa456'), failureText(failure));
      return undefined;
    });
    busy.current = false;
    setStarting(false);
    return done;
  }

  return {
    starting,
    start: () => attemptStart((all) => begin(all, strap)),
    /** Asks for all that a recording needs; whether it can start. */
    prepare: async () =>
      (await attemptStart((all) => demandSenses(all, { strap, noteGps }))) === true,
    pause() {
      attempt('recorder.failure.pause', () => RecordingService.pause());
      cue();
    },
    resume() {
      if (attempt('recorder.failure.resume', () => RecordingService.resume())) cue();
    },
    lap: () => void attempt('recorder.failure.lap', () => RecordingService.lap()),
    async stop() {
      try {
        const finished = await finishRecording();
        if (finished) onFinished(finished);
      } catch (failure) {
        systemAlert(t('recorder.failure.save'), failureText(failure));
      }
    },
  };
}
