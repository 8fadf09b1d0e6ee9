type CalendarFileKind = 'fit' | 'wse' | 'tcx' | 'health_document' | 'unsupported';

/** The endings of medical reports: a PDF or a picture. */
export const DOCUMENT_ENDINGS = ['pdf', 'jpg', 'jpeg', 'png', 'webp', 'heic', 'heif'];

/** What the calendar makes of a chosen file: a workout, a medical report, or nothing. */
export function classifyCalendarPickFile(
  name: string | null | undefined,
  type?: string | null,
): CalendarFileKind {
  const ending = /\.([^.]*)$/.exec((name ?? '').trim().toLowerCase())?.[1] ?? '';
  if (ending === 'fit' || ending === 'wse' || ending === 'tcx') return ending;
  const isDocument =
    DOCUMENT_ENDINGS.includes(ending) || /^(application\/pdf$|image\/)/i.test(type ?? '');
  return isDocument ? 'health_document' : 'unsupported';
}
