/*
 * Takes in uploaded health documents and plays out their analysis without reading them: the
 * outcome follows from the file name, and the metrics are picked by the file size. A document is
 * stored at once with a later readyAt, and each read compares that time with the clock, so no job
 * has to move it on. Lookups by id go through one helper that also checks access to the owner. The
 * first detailed read after readyAt puts the metrics into the store's metricSets under the
 * document's unique_code, and deletion takes them out again.
 */
import { randomUUID } from 'node:crypto';
import { documentMetrics, findMetrics, type HealthDocument, resultOf } from '../data/documents.ts';
import { metricType } from '../data/metrics.ts';
import { day, file, requiredNumber } from '../http/fields.ts';
import { demand, notFound } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';
import { say } from '../http/texts.ts';
import { sendFile } from './files.ts';

const ANALYSIS_MS = 3000;
const ACCEPTED = /\.(pdf|jpe?g|png|webp|heic)$/i;

const isReady = (document: HealthDocument) => Date.now() >= document.readyAt;

/**
 * The metrics are in the document from the start, so status and count both hide them until
 * readyAt.
 */
export const documentSummary = (document: HealthDocument) => ({
  id: document.id,
  original_filename: document.original_filename,
  test_type: document.test_type,
  status: isReady(document) ? resultOf(document.original_filename) : 'processing',
  unique_code: document.unique_code,
  saved_metrics_count: isReady(document) ? document.metrics.length : 0,
  has_file: true,
});

function documentOf(c: Call): HealthDocument {
  const document = c.var.store.documents.get(Number(c.req.param('id')));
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
    // Narrows content to a file for the code below, which the compiler can't conclude from demand.
    if (!content) throw notFound();
    // The outcome caps the metrics kept: 'partial' leaves at most one, 'failed' none.
    const readable = { completed: 3, partial: 1, failed: 0 }[resultOf(content.name)];
    const document: HealthDocument = {
      id: c.var.store.newId(),
      user_id,
      original_filename: content.name,
      test_type: 'blood_test',
      unique_code: `provider:document-${randomUUID()}`,
      test_date: day(fields.test_date_hint) ?? c.var.store.today,
      readyAt: Date.now() + ANALYSIS_MS,
      metrics: findMetrics('blood_test', content.size).slice(0, readable),
      content,
    };
    c.var.store.documents.set(document.id, document);
    return ok(c, { id: document.id, status: 'processing' });
  });

  app.get(`${path}/:id{[0-9]+}`, (c) => {
    const document = documentOf(c);
    const { metricSets } = c.var.store;
    const saved = isReady(document) ? document.metrics : [];
    // Repeated reads leave an existing set alone, and a document without metrics gets no set.
    if (saved.length > 0 && !metricSets.has(document.unique_code)) {
      metricSets.set(document.unique_code, documentMetrics(document));
    }
    const summary = documentSummary(document);
    return ok(c, {
      ...summary,
      test_date: isReady(document) ? document.test_date : null,
      error_message: summary.status === 'failed' ? say(c, 'متن گزارش خوانا نیست.') : null,
      saved_metrics: saved.map(({ metric_type_id, value }) => {
        const type = metricType(metric_type_id);
        return { key: type?.name, label: type?.persian_name, value, unit: type?.unit };
      }),
    });
  });

  app.get(`${path}/:id{[0-9]+}/file`, (c) => sendFile(documentOf(c)));

  app.delete(`${path}/:id{[0-9]+}`, (c) => {
    // The set is keyed by unique_code, so both keys are needed here.
    const { id, unique_code } = documentOf(c);
    c.var.store.documents.delete(id);
    c.var.store.metricSets.delete(unique_code);
    return done(c);
  });
}
