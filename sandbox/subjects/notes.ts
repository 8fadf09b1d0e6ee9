/*
 * Creates, shows, edits and deletes the notes of a person, along with the files attached to them.
 * Routes for an existing note get it through noteOf, which settles who may see it, and those that
 * change something then ask for 'edit_events' as well. New files go through attach, and noteRecord
 * prepares a note for sending.
 */
import type { Note } from '../data/entries.ts';
import { file, flag, list, requiredDay, requiredNumber, text } from '../http/fields.ts';
import { notFound } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';
import { publish, storeFiles } from './files.ts';
import { fileRecord } from './workoutRecords.ts';

/**
 * Unless a caller passes a note, the default looks it up by the id in the path.
 */
function noteOf(c: Call, note = c.var.store.notes.get(Number(c.req.param('id')))): Note {
  if (!note) throw notFound();
  subject(c, note.user_id);
  // The person a hidden note is about gets the same answer as for a missing note, so its existence
  // is not given away.
  if (!note.is_visible_to_athlete && c.var.user.id === note.user_id) throw notFound();
  return note;
}

/** Notes open their files with a plain read, so each gets an address nobody can guess. */
const attach = (c: Call, files: unknown) =>
  storeFiles(c, files, '').map((each) => ({
    ...each,
    private: false,
    file_path: publish(c, each.content),
  }));

/**
 * The address is written into the stored file itself, so publish runs once for a file without one
 * and later reads return the same address.
 */
const noteRecord = (c: Call, note: Note) => {
  // The sample files get theirs when somebody first asks for them.
  for (const each of note.files) each.file_path ||= publish(c, each.content);
  return { ...note, files: note.files.map(fileRecord) };
};

export function noteRoutes(app: App) {
  const path = '/api/v1/mobile/note';

  app.post(path, (c) => {
    const fields = bodyOf(c);
    const { id: user_id } = subject(c, requiredNumber(fields, 'user_id'), 'edit_events');
    // The day is stored with midnight as its time. Storing files is skipped altogether when the
    // list is empty or absent.
    const note: Note = {
      id: c.var.store.newId(),
      user_id,
      created_by: c.var.user.id,
      note_date: `${requiredDay(fields, 'note_date')} 00:00:00`,
      title: text(fields.title) ?? '',
      description: text(fields.description) ?? '',
      is_visible_to_athlete: flag(fields.is_visible_to_athlete),
      files: list(fields.files).length ? attach(c, fields.files) : [],
    };
    c.var.store.notes.set(note.id, note);
    return ok(c, { note: noteRecord(c, note) });
  });

  app.get(`${path}/:id{[0-9]+}`, (c) => ok(c, { note: noteRecord(c, noteOf(c)) }));

  app.patch(`${path}/:id{[0-9]+}`, (c) => {
    const note = noteOf(c);
    // Being allowed to read is not enough here: noteOf asked for no particular right, so the right
    // to edit is checked separately.
    subject(c, note.user_id, 'edit_events');
    const fields = bodyOf(c);
    // Testing with "in" tells a field that was not sent from one sent empty: an absent title stays
    // as it is, while one without text becomes ''.
    if ('note_date' in fields) note.note_date = `${requiredDay(fields, 'note_date')} 00:00:00`;
    if ('title' in fields) note.title = text(fields.title) ?? '';
    if ('description' in fields) note.description = text(fields.description) ?? '';
    if ('is_visible_to_athlete' in fields) {
      note.is_visible_to_athlete = flag(fields.is_visible_to_athlete);
    }
    return ok(c, { note: noteRecord(c, note) });
  });

  app.delete(`${path}/:id{[0-9]+}`, (c) => {
    const note = noteOf(c);
    subject(c, note.user_id, 'edit_events');
    c.var.store.notes.delete(note.id);
    return done(c);
  });

  app.post(`${path}/:id{[0-9]+}/upload-file`, (c) => {
    const note = noteOf(c);
    subject(c, note.user_id, 'edit_events');
    // Only the first stored file is used, and when there is none the note stays untouched.
    const [added] = attach(c, file(bodyOf(c).file));
    if (!added) throw notFound();
    note.files.push(added);
    const { id, file_path, file_name } = added;
    return c.json({ status: 'success', id, data: { id, file_path, file_name } });
  });

  // The id in this path belongs to a file, not to a note. Files live inside their notes, so the
  // notes are searched for the one that holds it.
  app.delete(`${path}/file/:id`, (c) => {
    const id = Number(c.req.param('id'));
    const notes = [...c.var.store.notes.values()];
    const note = noteOf(
      c,
      notes.find((each) => each.files.some((entry) => entry.id === id)),
    );
    subject(c, note.user_id, 'edit_events');
    note.files = note.files.filter((entry) => entry.id !== id);
    return done(c);
  });
}
