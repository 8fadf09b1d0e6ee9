import { t } from '#/locale/translate';
import type { RecordingExportInput, RecordingSample } from '../types';
import { exportTimeline, hasPosition, isPauseBetween } from './timeline';

const ROOT =
  '<gpx version="1.1" creator="XELTO" xmlns="http://www.topografix.com/GPX/1/1" ' +
  'xmlns:gpxtpx="http://www.garmin.com/xmlschemas/TrackPointExtension/v1">';

const timeElement = (ms: number): string => `<time>${new Date(ms).toISOString()}</time>`;

/** The recording as a GPX track; fails when it has no position. */
export function encodeGpx(recording: RecordingExportInput): string {
  const timeline = exportTimeline(recording);
  const segments: string[] = [];
  let segment = '';
  let before = -1;
  const closeSegment = () => {
    if (segment) segments.push(`<trkseg>${segment}</trkseg>`);
    segment = '';
  };
  timeline.samples.forEach((sample, at) => {
    const located = hasPosition(sample);
    if (!located || (before >= 0 && isPauseBetween(timeline, before, at))) closeSegment();
    before = located ? at : -1;
    if (located) segment += pointElement(sample, timeline.stamps[at] ?? 0);
  });
  closeSegment();
  if (segments.length === 0) throw new Error(t('recording.noRoute'));

  const running = recording.sportType === 'running';
  return [
    '<?xml version="1.0" encoding="UTF-8"?>',
    ROOT,
    `<metadata>${timeElement(timeline.startedAt)}</metadata>`,
    `<trk><name>XELTO ${running ? 'Running' : 'Cycling'}</name>`,
    `<type>${running ? 'running' : 'cycling'}</type>`,
    ...segments,
    '</trk></gpx>',
  ].join('');
}

/** Without an exponent, which XML doesn't know in such numbers. */
function decimalText(value: number | undefined): string {
  const text = String(value);
  return text.includes('e')
    ? Number(value)
        .toFixed(20)
        .replace(/\.?0+$/, '')
    : text;
}

function pointElement({ lat, lng, alt, hr, cadence }: RecordingSample, stamp: number): string {
  const elevation = Number.isFinite(alt) ? `<ele>${decimalText(alt)}</ele>` : '';
  const heart = Number.isFinite(hr) ? `<gpxtpx:hr>${Math.round(hr ?? 0)}</gpxtpx:hr>` : '';
  const steps = Number.isFinite(cadence)
    ? `<gpxtpx:cad>${Math.round(cadence ?? 0)}</gpxtpx:cad>`
    : '';
  const sensors =
    heart || steps
      ? `<extensions><gpxtpx:TrackPointExtension>${heart}${steps}</gpxtpx:TrackPointExtension></extensions>`
      : '';
  const place = `lat="${decimalText(lat)}" lon="${decimalText(lng)}"`;
  return `<trkpt ${place}>${elevation}${timeElement(stamp)}${sensors}</trkpt>`;
}
