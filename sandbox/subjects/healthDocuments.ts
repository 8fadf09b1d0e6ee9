import { randomUUID } from 'node:crypto';
import type { Day } from '../data/days.ts';
import { metricType } from '../data/metrics.ts';
import { randomFrom } from '../data/random.ts';
import type { Store } from '../data/store.ts';
import { day, file, requiredNumber } from '../http/fields.ts';
import { demand, notFound } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';
import { sendFile } from './files.ts';

interface HealthDocument {
  id: number;
  user_id: number;
  original_filename: string;
  test_type: string;
  unique_code: string;
  test_date: Day;
  /** Analysis takes a moment, as it does on a real server. */
  readyAt: number;
  metrics: { metric_type_id: number; value: number }[];
  content: File;
}

const ANALYSIS_MS = 3000;
const ACCEPTED = /\.(pdf|jpe?g|png|webp|heic)$/i;
const FOUND: [id: number, low: number, high: number][] = [
  [10, 30, 160],
  [11, 38, 49],
  [12, 18, 55],
];

const all = (store: Store) => store.part('documents', () => new Map<number, HealthDocument>());

export const documentsOf = (store: Store, userId: number) =>
  [...all(store).values()].filter((each) => each.user_id === userId);

const isReady = (document: HealthDocument) => Date.now() >= document.readyAt;

export const documentSummary = (document: HealthDocument) => ({
  id: document.id,
  original_filename: document.original_filename,
  test_type: document.test_type,
  status: isReady(document) ? 'completed' : 'processing',
  unique_code: document.unique_code,
  saved_metrics_count: isReady(document) ? document.metrics.length : 0,
  has_file: true,
});

/** Once analysed, the values found stand on the calendar beside those measured at home. */
function saveMetrics(store: Store, { unique_code, user_id, test_date, metrics }: HealthDocument) {
  if (store.metricSets.has(unique_code)) return;
  const values = metrics.map((metric) => ({ id: store.newId(), ...metric }));
  const date = `${test_date} 00:00:00`;
  store.metricSets.set(unique_code, { unique_code, user_id, date, values });
}

function documentOf(c: Call): HealthDocument {
  const document = all(c.var.store).get(Number(c.req.param('id')));
  if (!document) throw notFound();
  subject(c, document.user_id);
  return document;
}

export function healthDocumentRoutes(app: App) {
  const path = '/api/v1/mobile/health-documents';

  app.post(`${path}/analyze`, (c) => {
    const fields = bodyOf(c);
    const { id: user_id } = subject(c, requiredNumber(fields, 'user_id'), 'edit_events');
    const content = file(fields.file);
    demand({
      file:
        (content !== null && content.size > 0 && ACCEPTED.test(content.name)) ||
        'فایل باید تصویر یا PDF باشد.',
    });
    if (!content) throw notFound();
    const random = randomFrom(content.size);
    const document: HealthDocument = {
      id: c.var.store.newId(),
      user_id,
      original_filename: content.name,
      test_type: 'blood_test',
      unique_code: `provider:document-${randomUUID()}`,
      test_date: day(fields.test_date_hint) ?? c.var.store.today,
      readyAt: Date.now() + ANALYSIS_MS,
      metrics: FOUND.map(([id, low, high]) => ({
        metric_type_id: id,
        value: random.whole(low, high),
      })),
      content,
    };
    all(c.var.store).set(document.id, document);
    return ok(c, { id: document.id, status: 'processing' });
  });

  app.get(`${path}/:id{[0-9]+}`, (c) => {
    const document = documentOf(c);
    if (isReady(document)) saveMetrics(c.var.store, document);
    const saved = isReady(document) ? document.metrics : [];
    return ok(c, {
      ...documentSummary(document),
      test_date: isReady(document) ? document.test_date : null,
      error_message: null,
      saved_metrics: saved.map(({ metric_type_id, value }) => {
        const type = metricType(metric_type_id);
        return { key: type?.name, label: type?.persian_name, value, unit: type?.unit };
      }),
    });
  });

  app.get(`${path}/:id{[0-9]+}/file`, (c) => sendFile(documentOf(c)));

  app.delete(`${path}/:id{[0-9]+}`, (c) => {
    const { id, unique_code } = documentOf(c);
    all(c.var.store).delete(id);
    c.var.store.metricSets.delete(unique_code);
    return done(c);
  });
}
