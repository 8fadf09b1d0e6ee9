import { ApiService } from '#/backend/api/apiService';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import type { HealthDocument, Id, SyncedFitFile } from '#/backend/types';
import { importWorkoutFile } from '#/devices/connections/importWorkoutFile';
import { dayOfDateKey } from '#/locale/serverDay';
import type { LocalFile } from '#/platform/localFile';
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
  processed: SyncedFitFile[];
  pendingWorkouts: number;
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
    failedWorkouts: 0,
    documents: 0,
    metrics: 0,
    partial: false,
    pendingDocuments: 0,
    failedDocuments: 0,
    unsupported: 0,
  };
  const total = files.length;
  if (total > 1) target.onProgress({ current: 0, total });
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
      tell('uploading');
      await sendWorkout(file, target, report, () => tell('processing'));
    }
  }
  return report;
}

async function sendWorkout(
  file: LocalFile,
  { athleteId, isCurrent }: UploadTarget,
  report: UploadReport,
  onProcessing: () => void,
): Promise<void> {
  try {
    const options = { isWanted: isCurrent, onProcessing };
    const result = await importWorkoutFile(file, athleteId, options);
    if (result.kind === 'processed' && result.item) report.processed.push(result.item);
    else if (result.kind === 'pending') report.pendingWorkouts += 1;
    else {
      report.failedWorkouts += 1;
      report.workoutFailure = result.message ?? report.workoutFailure;
    }
  } catch (failure) {
    report.failedWorkouts += 1;
    report.workoutFailure = extractApiErrorMessage(failure, '') || report.workoutFailure;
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
