import { addDays, type Day } from './days.ts';
import type { MetricSet } from './entries.ts';
import type { Person } from './people.ts';
import { randomFrom } from './random.ts';

export interface HealthDocument {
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

/** How an analysis ends: reports whose file is called "unreadable" or "partial" are so. */
export function resultOf(fileName: string) {
  if (/unreadable/i.test(fileName)) return 'failed';
  return /partial/i.test(fileName) ? 'partial' : 'completed';
}

/** What each kind of report tells, by metric type. */
const FOUND: Record<string, [id: number, low: number, high: number][]> = {
  blood_test: [
    [10, 30, 160],
    [11, 38, 49],
    [12, 18, 55],
  ],
  body_composition: [
    [4, 9, 22],
    [7, 26, 38],
  ],
};

/** What the analysis reads out of a document: the same values for the same one. */
export function findMetrics(testType: string, seed: number): HealthDocument['metrics'] {
  const random = randomFrom(seed);
  return (FOUND[testType] ?? []).map(([id, low, high]) => ({
    metric_type_id: id,
    value: random.whole(low, high),
  }));
}

/** A page with one line of text, small enough to write by hand. */
export function pdfOf(name: string, line: string): File {
  const text = `BT /F1 18 Tf 60 760 Td (${line}) Tj ET`;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ];
  let body = '%PDF-1.4\n';
  const places = objects.map((object, index) => {
    const place = body.length;
    body += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const count = objects.length + 1;
  const table = `xref\n0 ${count}\n0000000000 65535 f \n${places.join('')}`;
  const end = `trailer\n<< /Size ${count} /Root 1 0 R >>\nstartxref\n${body.length}\n%%EOF\n`;
  return new File([body, table, end], name, { type: 'application/pdf' });
}

/** A blood test twice a year, and between them a look at the body's composition. */
export const documentsOf = (person: Person, today: Day): HealthDocument[] =>
  Array.from({ length: 8 }, (_, index) => {
    const id = person.id * 1000 + index + 1;
    const day = addDays(today, -9 - 91 * index);
    const test_type = index % 2 ? 'body_composition' : 'blood_test';
    const name = `${test_type.replace('_', '-')}-${day}.pdf`;
    return {
      id,
      user_id: person.id,
      original_filename: name,
      test_type,
      unique_code: `provider:document-${id}`,
      test_date: day,
      readyAt: 0,
      metrics: findMetrics(test_type, id),
      content: pdfOf(name, name),
    };
  });

/** Once analysed, the values found stand on the calendar beside those measured at home. */
export const documentMetrics = (document: HealthDocument): MetricSet => ({
  unique_code: document.unique_code,
  user_id: document.user_id,
  date: `${document.test_date} 00:00:00`,
  values: document.metrics.map((metric, index) => ({ id: document.id * 10 + index, ...metric })),
});
