/*
 * Takes in uploads and sends them back, either as attachments of a workout or under an address
 * with a random key. Attachments are read and removed through their workout, whose rights apply;
 * published images are found by key alone. Both ways of reading end in sendFile, which sets the
 * same protective headers.
 */
import { randomBytes } from 'node:crypto';
import type { StoredFile } from '../data/workouts.ts';
import { file } from '../http/fields.ts';
import { demand, notFound } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, workoutOf } from '../http/session.ts';
import { fileRecord } from './workoutRecords.ts';

/**
 * Tests the end of the file name regardless of case, so "ride.FIT" passes.
 */
const ACCEPTED = /\.(jpe?g|png|gif|webp|mp4|mov|webm|pdf|docx?|txt|csv|gpx|fit)$/i;
const MAX_BYTES = 10 * 1024 * 1024;

/** Keeps uploaded files in memory; only those with the rights to their owner read them. */
export function storeFiles(c: Call, value: unknown, folder: string): StoredFile[] {
  // A single value and a list are treated alike, and whatever is not a file falls out.
  const files = (Array.isArray(value) ? value : [value]).flatMap((each) => file(each) ?? []);
  // One bad file refuses the whole upload. The length is tested because every() is true for an
  // empty list.
  demand({
    files:
      (files.length > 0 && files.every((each) => each.size > 0 && each.size <= MAX_BYTES)) ||
      'فایل خالی یا بزرگ‌تر از حد مجاز است.',
    'files.type': files.every((each) => ACCEPTED.test(each.name)) || 'نوع فایل پذیرفته نیست.',
  });
  // Only builds the records; the caller has to attach them to something, as attach-files does.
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
  // Sixteen random bytes become 32 hex characters. The route looks up just this key; the name only
  // completes the address.
  const key = randomBytes(16).toString('hex');
  c.var.store.images.set(key, content);
  return `${new URL(c.req.url).origin}/storage/${key}/${encodeURIComponent(content.name)}`;
}

export function fileRoutes(app: App) {
  const path = '/api/v1/mobile/workout';

  app.get('/storage/:key/:name', (c) => {
    const content = c.var.store.images.get(c.req.param('key'));
    // An unknown key passes undefined on, which sendFile answers with not found.
    return sendFile(content && { content });
  });

  app.post(`${path}/:id{[0-9]+}/attach-files`, (c) => {
    const workout = workoutOf(c, c.req.param('id'), 'edit_workouts');
    const added = storeFiles(c, bodyOf(c).files, '/workout');
    workout.files.push(...added);
    return ok(c, { files: added.map(fileRecord) });
  });

  app.get(`${path}/:id{[0-9]+}/attachments/:fileId`, (c) => {
    const workout = workoutOf(c, c.req.param('id'));
    // Searches this workout's files only, so the id of a file on another workout is not found
    // here.
    return sendFile(workout.files.find((each) => each.id === Number(c.req.param('fileId'))));
  });

  app.delete(`${path}/file/:id`, (c) => {
    const id = Number(c.req.param('id'));
    const workout = [...c.var.store.workouts.values()].find((each) =>
      each.files.some((entry) => entry.id === id),
    );
    // The workout was found by file id alone, so the right to edit it is checked before the file
    // is removed.
    workoutOf(c, workout?.id, 'edit_workouts');
    if (workout) workout.files = workout.files.filter((entry) => entry.id !== id);
    return done(c);
  });
}
