import { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { answerRecord } from '#/backend/api/readers';
import { abortedRead } from '#/backend/http/readCache';
import { notifyAthleteDataChanged, subscribeAthleteData } from '#/backend/services/changeBus';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { keepDrawing, keptDrawing } from '#/backend/storage/keptDrawings';
import type { Answer, FtpRecommendation, Id, WorkoutRecord } from '#/backend/types';
import { positiveNumber } from '#/workout-model/numbers';
import { extractStreamRaw } from '#/workout-model/streams/parse';
import { zonesOf } from '#/workout-model/zones/athleteZones';
import { lineOfText, readWorkoutLine, textOfLine, type WorkoutLine } from '../chart/workoutLine';
import { createTurns } from './turns';

/** What the cards have read, for the next time that they scroll into view. */
const lines = new Map<string, WorkoutLine | null>();
const recommendations = new Map<Id, FtpRecommendation | null>();
const powerReferences = new Map<number, Promise<number | null>>();

const forgetPower = () => {
  recommendations.clear();
  powerReferences.clear();
};
subscribeAthleteData(undefined, forgetPower);
registerSignOutStep('store', () => {
  lines.clear();
  forgetPower();
});

/** A recording has megabytes: a workout that is opened meanwhile must not wait behind a whole list. */
const inTurn = createTurns(2);

/** Names a recording by what the workout says of it: another one has another line. */
export const recordingOf = (workout: WorkoutRecord): string =>
  JSON.stringify([
    ...[workout.id, workout.fit_file_id, workout.total_time, workout.distance],
    ...[workout.power_average, workout.max_power],
    ...[workout.heart_rate_average, workout.heart_rate_maximum],
  ]);

export function keptLine(workout: WorkoutRecord): WorkoutLine | null | undefined {
  const recording = recordingOf(workout);
  if (!lines.has(recording)) {
    const line = lineOfText(keptDrawing(workout.id, recording));
    if (line) lines.set(recording, line);
  }
  return lines.get(recording);
}

/** The line of a workout's card; null for one without a recording. */
export async function loadLine(
  workout: WorkoutRecord,
  signal: AbortSignal,
  owner?: Id,
): Promise<WorkoutLine | null> {
  const known = keptLine(workout);
  if (known !== undefined) return known;
  const isSameSession = captureAuthSessionScope();
  return inTurn(async () => {
    if (signal.aborted) throw abortedRead();
    const { id, total_time } = workout;
    const answer = await ApiService.getWorkoutData(id, { signal });
    const line = readWorkoutLine(extractStreamRaw(answer), positiveNumber(total_time) ?? 0);
    if (!isSameSession()) return line;
    const recording = recordingOf(workout);
    lines.set(recording, line);
    // One that is missing may still come.
    if (line) keepDrawing({ id, owner, source: recording, text: textOfLine(line) });
    return line;
  });
}

const offerOf = (answer: Answer<FtpRecommendation>): FtpRecommendation | null =>
  answerRecord(answer) ?? null;

/** What the server makes of the athlete's FTP after a workout; null when it has nothing to say. */
export async function loadRecommendation(id: Id): Promise<FtpRecommendation | null> {
  const known = recommendations.get(id);
  if (known !== undefined) return known;
  const isSameSession = captureAuthSessionScope();
  const offer = offerOf(await ApiService.getWorkoutFtpRecommendation(id));
  if (isSameSession()) recommendations.set(id, offer);
  return offer;
}

/** Makes the offered FTP the athlete's. All that was reckoned with the one before is asked for anew. */
export async function applyRecommendation(id: Id, athleteId: number | undefined): Promise<void> {
  const isSameSession = captureAuthSessionScope();
  const offer = await sendApplied(id);
  if (!isSameSession()) return;
  notifyAthleteDataChanged(athleteId);
  recommendations.set(id, offer);
}

async function sendApplied(id: Id): Promise<FtpRecommendation> {
  let failure: unknown = new Error('The FTP was not applied');
  try {
    const offer = offerOf(await ApiService.applyWorkoutFtpRecommendation(id));
    if (offer?.status) return offer;
  } catch (error) {
    failure = error;
  }
  // It may have happened all the same, by this press or somebody else's.
  const offer = offerOf(await ApiService.getWorkoutFtpRecommendation(id));
  if (offer?.status !== 'applied') throw failure;
  return offer;
}

/** The athlete's FTP, for workouts that don't know it; one request for all cards. */
export function athletePowerReference(athleteId: number): Promise<number | null> {
  const known = powerReferences.get(athleteId);
  if (known) return known;
  const reading = read(zonesOf(athleteId)).then(
    ({ zones }) => positiveNumber(zones?.ftp) ?? positiveNumber(zones?.power_zones?.threshold),
  );
  powerReferences.set(athleteId, reading);
  reading.catch(() => {
    if (powerReferences.get(athleteId) === reading) powerReferences.delete(athleteId);
  });
  return reading;
}
