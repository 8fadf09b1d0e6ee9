/*
 * Puts together one self-contained HTML page for the share editor: styles, script, texts and the
 * workout's data all stand inside it. The workout and its samples are first reduced by the payload
 * helpers, then serialized into the page's script. Since the content policy allows inline code and
 * data or blob images but no requests, whatever the editor needs must be in the payload or come
 * from the app.
 */
import editor from '#/assets/share-editor.json';
import { recordsOf } from '#/backend/api/readers';
import { STREET_MAP_HOSTS } from '#/backend/config';
import type { StreamRaw, WorkoutRecord } from '#/backend/types';
import { type XeltoTheme, xeltoThemes } from '#/design/theme/tokens';
import { textsBelow } from '#/locale/texts';
import { isRtlLocale, type LocaleCode, t } from '#/locale/translate';
import { annualRecordsForDisplay, groupAnnualRecords } from '../../summary/records/annualRecords';
import { STREET_MAP_PATH, serializeSharePayload } from './messages';
import { type SharePayload, shareStream, shareWorkoutSummary } from './payload';

/** What the page shows of the app's texts, beside those that are its own. */
const COMMON_TEXTS = [
  'actualEntry.km',
  'actualEntry.meters',
  'annualRecords.badge',
  'annualRecords.previousShort',
  'annualRecords.title',
  'annualRecords.unit_pace',
  'annualRecords.unit_power',
  'native.n54aa529f1280',
  'workoutShareAndroid.exportError',
] as const;

/**
 * Later entries win over earlier ones with the same key. A text from elsewhere that the editor
 * uses must be added to COMMON_TEXTS, or the page won't have it.
 */
const editorStrings = (locale: string): SharePayload['strings'] => ({
  ...textsBelow('workoutShare.', locale),
  ...textsBelow('uiRepairs.', locale),
  ...Object.fromEntries(COMMON_TEXTS.map((key) => [key, t(key, null, locale)])),
});

/** The page carries all it needs, and may ask nobody for more. */
const POLICY =
  "default-src 'none'; script-src 'unsafe-inline'; style-src 'unsafe-inline'; img-src data: blob:; font-src data:";

/**
 * Gives the theme's colours as CSS variables, such as "--page:…;--raised:…", for the :root rule
 * that stands before the editor's own styles.
 */
const tokensOf = (theme: XeltoTheme): string =>
  Object.entries({
    page: theme.surface,
    raised: theme.surfaceRaised,
    strong: theme.ink,
    sunken: theme.surfaceSunken,
    text: theme.text,
    muted: theme.textSubtle,
    accent: theme.accent,
    'accent-ink': theme.accentText,
    'on-accent': theme.onAccent,
    'accent-soft': theme.accentSoft,
    line: theme.hairline,
    danger: theme.errorText,
  })
    .map(([name, colour]) => `--${name}:${colour}`)
    .join(';');

/** The page in which a picture of a workout is designed. */
export function buildShareHtml(
  workout: WorkoutRecord,
  streamRaw: StreamRaw | null,
  locale: LocaleCode,
  dark: boolean,
): string {
  const theme = dark ? 'dark' : 'light';
  // The records are chosen and grouped here, so the page receives them ready to show. The map
  // address ends in "?", the form that isEsriShareUrl demands of a street map request.
  const payload: SharePayload = {
    workout: shareWorkoutSummary(workout),
    stream: shareStream(streamRaw),
    records: groupAnnualRecords(
      annualRecordsForDisplay(recordsOf(workout.annual_records), workout),
      workout,
    ),
    locale,
    strings: editorStrings(locale),
    streetMap: `https://${STREET_MAP_HOSTS[0]}${STREET_MAP_PATH}?`,
  };
  // The payload is assigned ahead of the editor's code in the same script, so that the code finds
  // it when it starts. Its "<" are escaped, which keeps a title holding "</script>" from ending
  // the element. A backslash at the end of a line keeps the line break out of the page.
  return `<!doctype html><html lang="${locale}" dir="${isRtlLocale(locale) ? 'rtl' : 'ltr'}" data-theme="${theme}"><head>\
<meta charset="utf-8"><meta http-equiv="Content-Security-Policy" content="${POLICY}">\
<meta name="xelto-share-editor" content="${editor.revision}">\
<meta name="viewport" content="width=device-width,initial-scale=1">\
<style>:root{${tokensOf(xeltoThemes[theme])}}${editor.css}</style></head>\
<body><div id="root"></div><script>__XELTO_SHARE__=${serializeSharePayload(payload)};${editor.js}</script></body></html>`;
}
