import { randomBytes } from 'node:crypto';
import type { StoredFile } from '../data/workouts.ts';
import { file } from '../http/fields.ts';
import { demand, notFound } from '../http/problem.ts';
import type { App, Call } from '../http/session.ts';

const ACCEPTED = /\.(jpe?g|png|gif|webp|mp4|mov|webm|pdf|docx?|txt|csv|gpx|fit)$/i;
const MAX_BYTES = 10 * 1024 * 1024;

/** Keeps uploaded files in memory; only those with the rights to their owner read them. */
export function storeFiles(c: Call, value: unknown, folder: string): StoredFile[] {
  const files = (Array.isArray(value) ? value : [value]).flatMap((each) => file(each) ?? []);
  demand({
    files:
      (files.length > 0 && files.every((each) => each.size > 0 && each.size <= MAX_BYTES)) ||
      'فایل خالی یا بزرگ‌تر از حد مجاز است.',
    'files.type': files.every((each) => ACCEPTED.test(each.name)) || 'نوع فایل پذیرفته نیست.',
  });
  return files.map((content) => {
    const id = c.var.store.newId();
    return {
      id,
      file_name: content.name,
      mime_type: content.type || 'application/octet-stream',
      file_size: content.size,
      file_path: `${folder}/${id}`,
      private: true,
      content,
    };
  });
}

export function sendFile(found: Pick<StoredFile, 'content'> | undefined): Response {
  if (!found) throw notFound();
  const { content } = found;
  return new Response(content, {
    headers: {
      'Content-Type': content.type || 'application/octet-stream',
      // What people upload is handed over, never run on the app's own origin.
      'Content-Security-Policy': 'sandbox',
      'X-Content-Type-Options': 'nosniff',
    },
  });
}

/** The address of an uploaded file that anyone who was given it can open. */
export function publish(c: Call, content: File): string {
  const key = randomBytes(16).toString('hex');
  c.var.store.images.set(key, content);
  return `${new URL(c.req.url).origin}/storage/${key}/${encodeURIComponent(content.name)}`;
}

export function fileRoutes(app: App) {
  app.get('/storage/:key/:name', (c) => {
    const content = c.var.store.images.get(c.req.param('key'));
    return sendFile(content && { content });
  });
}
