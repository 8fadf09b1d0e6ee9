import { BASE_HOST } from '#/backend/config';
import { handleError } from '#/backend/http/failureTexts';
import { RequestHandler } from '#/backend/http/requestHandler';
import { abortedRead, type SharedRead, shareRead } from '#/backend/http/sharedRead';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import type { Id } from '#/backend/types';
import { type DownloadResult, download } from '#/platform/download';
import { files } from '#/platform/files';
import type { LocalFile } from '#/platform/localFile';
import { steadyDownload } from '#/platform/steadyDownload';
import { cleanFileName } from './fileNames';
import { FileNotOpened } from './fileNotOpened';
import { removeOldFiles, USER_FOLDER, userFiles } from './userFiles';

const RECORDS = ['note', 'workout', 'healthDocument'] as const;

/** A file that the server keeps for one of its records. */
export interface ServerFile {
  /** What it belongs to and which of its files it is: together they find the copy on the phone. */
  record: (typeof RECORDS)[number];
  recordId: Id;
  id: Id;
  name: string;
  url: string;
  /**
   * Sends the session's token. Only for addresses that the app built from its server's own: those
   * that a record names may lead anywhere.
   */
  withToken?: boolean;
  /** The MIME type to ask for, where the server needs to be told. */
  accept?: string;
  /** Fetches it again though there is a copy, for files that the server builds anew each time. */
  fresh?: boolean;
}

const LONGEST_REFUSAL = 100_000;
/** Any other one is the platform's, for a line that broke. */
const OWN_CODES = new Set(['ECONNABORTED', 'ERR_CANCELED']);

/** By place: two presses on the same file share one download. */
const arriving = new Map<string, SharedRead<LocalFile>>();

export const nameOf = ({ name, record, id }: ServerFile): string =>
  cleanFileName(name, `${record}-${id}`);

/** The file on this device, fetched if it isn't there yet; an abort ends the caller's wait. */
export async function fetchFile(file: ServerFile, signal?: AbortSignal): Promise<LocalFile> {
  const place = placeOf(file);
  const kept = file.fresh ? undefined : await userFiles.find(place, nameOf(file));
  if (kept) return kept;
  let transfer = arriving.get(place);
  if (!transfer) {
    const end = () => {
      if (arriving.get(place) === transfer) arriving.delete(place);
    };
    transfer = shareRead((stop) => receive(file, place, stop).finally(end), end);
    arriving.set(place, transfer);
  }
  return transfer.join(signal);
}

function placeOf({ record, recordId, id }: ServerFile): string {
  const ids = [recordId, id].map(String);
  if (!ids.every((part) => /^[\w-]{1,64}$/.test(part))) throw new FileNotOpened('FILE_REFUSED');
  return `${record}-${ids.join('/')}`;
}

const DAYS_KEPT = 30;

/** Removes the copies that were fetched long ago: few users ever sign out. Never fails. */
export async function removeOldCopies(): Promise<void> {
  const inside = (folder: string) => files.list(folder).catch(() => []);
  if (!USER_FOLDER) return;
  for (const place of await inside(USER_FOLDER)) {
    if (!RECORDS.some((record) => place.startsWith(`${record}-`))) continue;
    const folder = `${USER_FOLDER}/${place}`;
    for (const id of await inside(folder)) {
      await removeOldFiles(`${folder}/${id}`, DAYS_KEPT).catch(() => undefined);
    }
  }
}

async function receive(file: ServerFile, place: string, signal: AbortSignal): Promise<LocalFile> {
  const isSameSession = captureAuthSessionScope();
  const { url, accept, withToken = false } = file;
  if (!isSafeAddress(url, withToken)) throw new FileNotOpened('FILE_REFUSED');
  const headers: Record<string, string> = accept ? { Accept: accept } : {};
  // Every platform drops the token when the server sends the request on to another host.
  await RequestHandler.applyAuthHeader(headers, withToken);
  const received = await userFiles.put(place, nameOf(file), async (path) => {
    const answer = await steadyDownload(download, url, path, { headers, signal }).catch(
      ({ code }) => {
        if (code === 'E2BIG') throw new FileNotOpened('FILE_REFUSED');
        return handleError({ code: OWN_CODES.has(code) ? code : 'ERR_NETWORK' }, url);
      },
    );
    if (answer.status < 200 || answer.status > 299) await refuse(url, path, answer);
    return answer.content;
  });
  if (isSameSession()) return received;
  await userFiles.remove(place);
  throw abortedRead();
}

/** Nothing is read in the clear, except from the server of a developer. */
function isSafeAddress(url: string, withToken: boolean): boolean {
  const own = BASE_HOST || globalThis.location?.origin;
  if (url.startsWith(`${own}/`) || (!BASE_HOST && /^\/[^/\\]/.test(url))) return true;
  return !withToken && /^https:\/\/\w/i.test(url);
}

/** Fails as any refused request does, with the server's words where it sent some. */
async function refuse(url: string, path: string, answer: DownloadResult): Promise<never> {
  const { status, bytes, content } = answer;
  const body = bytes > LONGEST_REFUSAL ? '' : await (content?.text() ?? files.readText(path));
  let data: unknown = body;
  try {
    data = JSON.parse(body);
  } catch {
    // A page for people who came with a browser.
  }
  return handleError({ response: { status, data } }, url);
}
