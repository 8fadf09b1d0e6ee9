import { ApiService } from '#/backend/api/apiService';
import { answerList, answerRecord, recordsOf } from '#/backend/api/readers';
import { extensionOf } from '#/backend/files/fileNames';
import { ApiError } from '#/backend/http/errors';
import type { Answer, HealthDocument, Id } from '#/backend/types';
import { addDays, phoneDay, type ServerDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { appendFile } from '#/platform/formPart';
import type { LocalFile } from '#/platform/localFile';
import { sleep as timer } from '#/platform/sleep';
import { createAdders } from '#/shell/requests/createAdder';
import { DOCUMENT_ENDINGS } from '../upload/fileKinds';

const MOST_READS = 90;
const WAIT_MS = 2000;

const ENDS = ['completed', 'partial', 'failed'];

interface DocumentUpload {
  athleteId: Id;
  file: LocalFile;
  /** The day that the test was probably made on, as "2025-02-19". */
  testDay?: string;
  note?: string;
}

const RECENT_DAYS = 35;

/** The reports among which a new one stands: on its day, or on that which its analysis has found. */
async function readReports(athleteId: Id, testDay: ServerDay | undefined) {
  const today = phoneDay();
  const since = addDays(today, 1 - RECENT_DAYS);
  const ranges = [[since, today]];
  if (testDay && (testDay < since || testDay > today)) ranges.push([testDay, testDay]);
  const answers = await Promise.all(
    ranges.map(([from = '', to = '']) =>
      ApiService.getCalenderEvents(athleteId, from, to, { force: true }),
    ),
  );
  const days = answers.flatMap((answer) => answerList(answer));
  if (days.length === 0) return undefined;
  return days.flatMap(({ healthDocuments }) => recordsOf(healthDocuments));
}

const sendOnce = createAdders<HealthDocument>();

/** Sends a medical report to be analysed, once, and gives the id under which the server keeps it. */
export async function sendHealthDocument(chosen: DocumentUpload): Promise<Id> {
  const file = { ...chosen.file, name: reportName(chosen.file) };
  const report = { ...chosen, file };
  const { athleteId, testDay, note } = report;
  let id: Id = '';
  await sendOnce(JSON.stringify([athleteId, file.size, file.name, testDay, note]), {
    async send() {
      id = answerRecord(await ApiService.analyzeHealthDocument(reportForm(report)))?.id ?? '';
      if (!id) throw new ApiError(t('display.se64a1b00a3b3'), '', {});
    },
    read: () => readReports(athleteId, testDay),
    isVague: true,
    isIn(added) {
      id = added.find((each) => each.original_filename === file.name)?.id ?? '';
      return id !== '';
    },
  });
  return id;
}

/** Only what is called as a report is ever opened again: others get the ending of their type. */
function reportName({ name, type }: LocalFile): string {
  const ending = type.toLowerCase().split('/')[1] ?? '';
  const isReport = (each: string) => DOCUMENT_ENDINGS.includes(each);
  return !isReport(extensionOf(name)) && isReport(ending) ? `${name}.${ending}` : name;
}

function reportForm({ athleteId, file, testDay, note = '' }: DocumentUpload): FormData {
  const form = new FormData();
  appendFile(form, 'file', file);
  form.append('user_id', String(athleteId));
  if (testDay) form.append('test_date_hint', testDay);
  if (note.trim()) form.append('note', note.trim());
  // The analysis names what it finds in Persian; the app translates the names.
  form.append('locale', 'fa');
  return form;
}

interface AnalysisWaitOptions {
  /** A wait that nobody needs any more ends without a result. */
  isWanted?: () => boolean;
  sleep?: (milliseconds: number) => Promise<void>;
}

/**
 * The document once its analysis is over, its status in lower case; nothing while it still runs
 * after the last read. A read that fails says nothing about the document: the next one may.
 */
export async function pollHealthDocumentAnalysis(
  read: (id: Id) => Promise<Answer<HealthDocument>>,
  id: Id,
  { isWanted = () => true, sleep = timer }: AnalysisWaitOptions = {},
): Promise<HealthDocument | undefined> {
  for (let reads = 0; reads < MOST_READS && isWanted(); reads += 1) {
    const document = answerRecord(await read(id).catch(() => undefined));
    const status = String(document?.status).toLowerCase();
    if (document && ENDS.includes(status)) return { ...document, status };
    await sleep(WAIT_MS);
  }
  return undefined;
}
