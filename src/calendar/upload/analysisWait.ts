import { answerRecord } from '#/backend/api/readers';
import type { Answer, HealthDocument, Id } from '#/backend/types';

const MOST_READS = 90;
const WAIT_MS = 2000;

const ENDS = ['completed', 'partial', 'failed'];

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
  {
    isWanted = () => true,
    sleep = (milliseconds) =>
      new Promise((resolve) => {
        setTimeout(resolve, milliseconds);
      }),
  }: AnalysisWaitOptions = {},
): Promise<HealthDocument | undefined> {
  for (let reads = 0; reads < MOST_READS && isWanted(); reads += 1) {
    const document = answerRecord(await read(id).catch(() => undefined));
    const status = document?.status?.toLowerCase() ?? '';
    if (document && ENDS.includes(status)) return { ...document, status };
    await sleep(WAIT_MS);
  }
  return undefined;
}
