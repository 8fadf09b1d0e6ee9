/*
 * Sends a recording as a gzip attachment beside a few plain form fields. Connection and session
 * are checked first; then a call either joins the running upload with the same key or starts one,
 * which compresses, attaches, posts and finally discards the attachment.
 */
import { attachBytes } from '#/backend/files/attachBytes';
import { requireConnection } from '#/backend/http/connectivity';
import { MissingAuthSessionError } from '#/backend/http/errors';
import { RequestHandler } from '#/backend/http/requestHandler';
import { getStoredAuthToken } from '#/backend/session/authSession';

/** What is read of a recording here; all of it is sent. */
export interface RecordedWorkoutUpload {
  user_id: number;
  session_id?: string | null;
  started_at: string;
  sport_type: string;
}

const UPLOAD_TIMEOUT_MS = 180_000;

const underWay = new Map<string, Promise<unknown>>();

/** Uploads a finished recording; asked again meanwhile, it answers with the same upload. */
export async function transferRecording<T = unknown>(
  url: string,
  recording: RecordedWorkoutUpload,
): Promise<T> {
  await requireConnection();
  const token = await getStoredAuthToken();
  if (!token) throw new MissingAuthSessionError();
  // An empty id also falls back to the start time.
  const session = recording.session_id || recording.started_at;
  // The token is part of the key, so a new session never joins an upload begun under the former
  // one.
  const key = [token, url, recording.user_id, session].join(':');
  let upload = underWay.get(key);
  if (!upload) {
    // The entry goes on failure too, so a later call starts afresh. Nothing is awaited between
    // lookup and set, so two callers cannot both start.
    upload = send(url, recording, token).finally(() => underWay.delete(key));
    underWay.set(key, upload);
  }
  return upload as Promise<T>;
}

async function send(url: string, recording: RecordedWorkoutUpload, token: string) {
  // Only this needs the compressor, and a start shouldn't load it.
  const { gzipText } = await import('#/platform/gzip');
  const content = await gzipText(JSON.stringify(recording));
  const form = new FormData();
  form.append('user_id', String(recording.user_id));
  if (recording.session_id) form.append('session_id', recording.session_id);
  form.append('sport_type', recording.sport_type);
  const file = { name: 'recording.json.gz', type: 'application/gzip' };
  const discard = await attachBytes(form, 'payload_gzip', file, content);
  try {
    // Compressing and attaching take time, during which the user may have changed.
    if ((await getStoredAuthToken()) !== token) throw new Error('Authentication session changed.');
    return await RequestHandler.post({ url, data: form, timeout: UPLOAD_TIMEOUT_MS });
  } finally {
    await discard();
  }
}
