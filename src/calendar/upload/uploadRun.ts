import { ApiService } from '#/backend/api/apiService';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import type { HealthDocument, Id } from '#/backend/types';
import { dayOfDateKey } from '#/locale/serverDay';
import type { LocalFile } from '#/platform/localFile';
import {
  followWorkoutFile,
  leaveWorkoutFile,
  takeWorkoutFile,
  type WorkoutImportResult,
} from '#/rides/importWorkoutFile';
import { dateKeyOfParam } from '../days/dayKeys';
import { pollHealthDocumentAnalysis, sendHealthDocument } from '../documents/analysis';
import { classifyCalendarPickFile } from './fileKinds';

export interface UploadProgress {
  /** The number of the file at work, 0 before the first. */
  current: number;
  total: number;
  phase?: 'uploading' | 'processing';
}

/** What became of the chosen files. */
export interface UploadReport {
  processed: NonNullable<WorkoutImportResult['item']>[];
  pendingWorkouts: number;
  /** They go as soon as the line is back. */
  waitingWorkouts: number;
  failedWorkouts: number;
  /** The server's words about the last workout that failed. */
  workoutFailure?: string;
  /** Analysed documents, and the metrics that were read from them. */
  documents: number;
  metrics: number;
  /** Some documents could only be read in part. */
  partial: boolean;
  pendingDocuments: number;
  failedDocuments: number;
  unsupported: number;
  /** The day of the last document that says when its test was. */
  documentDay?: string;
}

interface UploadTarget {
  athleteId: Id;
  /** The day that was shown when the files were chosen. */
  dateKey: string;
  /** Whoever signed out or chose another athlete sends nothing more. */
  isCurrent: () => boolean;
  onProgress: (progress: UploadProgress) => void;
}

/** Sends the files one after the other, and waits for what the server makes of each. */
export async function uploadCalendarFiles(
  files: readonly LocalFile[],
  target: UploadTarget,
): Promise<UploadReport> {
  const report: UploadReport = {
    processed: [],
    pendingWorkouts: 0,
    waitingWorkouts: 0,
    failedWorkouts: 0,
    documents: 0,
    metrics: 0,
    partial: false,
    pendingDocuments: 0,
    failedDocuments: 0,
    unsupported: 0,
  };
  const total = files.length;
  const rides = await takeWorkouts(files, target.athleteId, report);
  if (total > 1) target.onProgress({ current: 0, total });
  try {
    await sendInTurn(files, rides, target, report);
  } finally {
    for (const ride of rides.values()) leaveWorkoutFile(ride);
  }
  return report;
}

async function sendInTurn(
  files: readonly LocalFile[],
  rides: ReadonlyMap<LocalFile, string>,
  target: UploadTarget,
  report: UploadReport,
): Promise<void> {
  const total = files.length;
  for (const [index, file] of files.entries()) {
    if (!target.isCurrent()) break;
    const current = index + 1;
    const kind = classifyCalendarPickFile(file.name, file.type);
    if (kind === 'unsupported') {
      report.unsupported += 1;
    } else if (kind === 'health_document') {
      if (total > 1) target.onProgress({ current, total });
      await sendDocument(file, target, report);
    } else {
      const tell = (phase: UploadProgress['phase']) => target.onProgress({ current, total, phase });
      const ride = rides.get(file);
      tell('uploading');
      if (ride) noteWorkout(await followWorkoutFile(ride, () => tell('processing')), report);
    }
  }
}

/** Workouts first of all: from here on they reach the calendar whatever becomes of this screen. */
async function takeWorkouts(
  files: readonly LocalFile[],
  athleteId: Id,
  report: UploadReport,
): Promise<Map<LocalFile, string>> {
  const rides = new Map<LocalFile, string>();
  for (const file of files) {
    const kind = classifyCalendarPickFile(file.name, file.type);
    if (kind === 'unsupported' || kind === 'health_document') continue;
    try {
      rides.set(file, await takeWorkoutFile(file, athleteId));
    } catch (failure) {
      noteWorkout({ kind: 'failed', message: extractApiErrorMessage(failure, '') }, report);
    }
  }
  return rides;
}

function noteWorkout({ kind, item, message }: WorkoutImportResult, report: UploadReport): void {
  if (item) report.processed.push(item);
  else if (kind === 'pending') report.pendingWorkouts += 1;
  else if (kind === 'waiting') report.waitingWorkouts += 1;
  else {
    report.failedWorkouts += 1;
    report.workoutFailure = message || report.workoutFailure;
  }
}

async function sendDocument(
  file: LocalFile,
  { athleteId, dateKey, isCurrent }: UploadTarget,
  report: UploadReport,
): Promise<void> {
  try {
    const testDay = dayOfDateKey(dateKey);
    const id = await sendHealthDocument({ athleteId, file, testDay });
    const document = await pollHealthDocumentAnalysis(ApiService.getHealthDocument, id, {
      isWanted: isCurrent,
    });
    if (document) noteDocument(document, report);
    else report.pendingDocuments += 1;
  } catch {
    report.failedDocuments += 1;
  }
}

function noteDocument(document: HealthDocument, report: UploadReport): void {
  if (document.status === 'failed') {
    report.failedDocuments += 1;
    return;
  }
  report.documents += 1;
  report.metrics += document.saved_metrics?.length ?? 0;
  report.partial ||= document.status === 'partial';
  report.documentDay = dateKeyOfParam(document.test_date) ?? report.documentDay;
}
