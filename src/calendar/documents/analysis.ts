import { ApiService } from '#/backend/api/apiService';
import { answerRecord } from '#/backend/api/readers';
import type { Answer, HealthDocument, Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { appendFile } from '#/platform/formPart';
import type { FormFile } from '#/platform/localFile';
import { sleep as timer } from '#/platform/sleep';

const MOST_READS = 90;
const WAIT_MS = 2000;

const ENDS = ['completed', 'partial', 'failed'];

interface DocumentUpload {
  athleteId: Id;
  file: FormFile;
  /** The day that the test was probably made on, as "2025-02-19". */
  testDay?: string;
  note?: string;
}

/** Sends a medical report to be analysed, and gives the id under which the server keeps it. */
export async function sendHealthDocument({
  athleteId,
  file,
  testDay,
  note = '',
}: DocumentUpload): Promise<Id> {
  const form = new FormData();
  appendFile(form, 'file', file);
  form.append('user_id', String(athleteId));
  if (testDay) form.append('test_date_hint', testDay);
  if (note.trim()) form.append('note', note.trim());
  // The analysis names what it finds in Persian; the app translates the names.
  form.append('locale', 'fa');
  const id = answerRecord(await ApiService.analyzeHealthDocument(form))?.id;
  if (!id) throw new Error(t('display.se64a1b00a3b3'));
  return id;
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
