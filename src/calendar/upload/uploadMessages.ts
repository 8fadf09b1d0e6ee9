import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { ToastMessage } from '#/shell/chrome/Toaster';
import { positiveNumber } from '#/workout-model/numbers';
import { getSingleUploadedWorkoutDate } from '../days/uploadedDay';
import type { UploadReport } from './uploadRun';

/** The day to show after the upload: that of the newest workout, else that of the last document. */
export function uploadedDay({ processed, documentDay }: UploadReport): string | undefined {
  const startOf = (index: number) => positiveNumber(processed[index]?.start_time) ?? 0;
  const newest = processed.reduce((best, _, at) => (startOf(at) > startOf(best) ? at : best), 0);
  const file = processed[newest];
  const day = file && getSingleUploadedWorkoutDate({ data: { imports: [file] } });
  return day?.dateKey ?? documentDay;
}

/** One toast takes the place of the one before: what went wrong must not hide behind the rest. */
export function uploadMessage(report: UploadReport): ToastMessage | undefined {
  const messages = uploadMessages(report);
  const worst = messages.find(({ type }) => type === 'error') ?? messages[0];
  const text2 = messages.map((message) => message.text2).join('\n');
  return worst && { ...worst, text2 };
}

/** What there is to say about the files that were chosen. */
export function uploadMessages(report: UploadReport): ToastMessage[] {
  const { processed, metrics, partial } = report;
  const messages: ToastMessage[] = [];
  const say = (type: ToastMessage['type'], title: TextKey, text2: string) =>
    messages.push({ type, text1: t(title), text2 });

  if (processed.length > 0) {
    const text = t('calendarUpload.processed', { count: processed.length });
    say('success', 'native.n86a68c618943', text);
  }
  if (report.pendingWorkouts > 0) {
    say('info', 'calendarUpload.processing', t('calendarUpload.pending'));
  }
  if (report.waitingWorkouts > 0) {
    say('info', 'uiStates.connectionTitle', t('calendarUpload.waiting'));
  }
  if (report.documents > 0) {
    const text = partial ? 'native.n76880039e238' : 'native.n1ab5f890d341';
    say('success', 'native.n39402c4d8636', t(text, { p0: metrics }));
  }
  if (report.pendingDocuments > 0) {
    say('info', 'native.n39402c4d8636', t('calendarUpload.pending'));
  }
  if (report.failedWorkouts > 0) {
    const count = t('native.n3b59b7463d5d', { p0: report.failedWorkouts });
    say('error', 'native.nd57dd49bb96a', report.workoutFailure || count);
  }
  if (report.failedDocuments > 0) {
    const count = t('native.n23dbfda7d413', { p0: report.failedDocuments });
    say('error', 'native.nc76ed0c8fe63', count);
  }
  if (report.unsupported > 0) {
    say('info', 'native.n13343e1eb30b', t('native.n5eb30220520b', { p0: report.unsupported }));
  }
  return messages;
}
