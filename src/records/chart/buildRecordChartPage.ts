/*
 * Builds a complete html page for the chart as one string. Points, ticks and colours are gathered
 * into a plain object, written into the page as JSON and left on `globalThis` for the chart script
 * to pick up. Texts are translated and formatted beforehand, so the page needs neither the locale
 * nor the units.
 */
import { calendarDigits, workoutDigits } from '#/design/text/digits';
import type { XeltoTheme } from '#/design/theme/tokens';
import { dayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { type RecordMetric, recordUnit, recordValueText } from '../query/values';
import { dateLabels, type RecordChartPoint, type ValueAxis } from './chartPoints';

interface ChartPageInput {
  points: readonly RecordChartPoint[];
  top3Indices: readonly number[];
  axis: ValueAxis;
  metric: RecordMetric;
  accentColor: string;
  theme: XeltoTheme;
  /** The fonts as a style sheet. */
  fonts: string;
  /** Where the app's own files are. */
  origin: string;
}

const PAGE_BADGES = ['#F5B740', '#A8BDD0', '#D49050'];

const NAMES = {
  power: 'native.n191408bbdf45',
  wkg: 'native.n191408bbdf45',
  pace: 'native.n71c32b111c42',
  heart_rate: 'native.na85ad6426b58',
} as const;

/** The chart for browsers: a page that draws these efforts, and knows nothing else of the app. */
export function buildRecordChartPage(input: ChartPageInput): string {
  const { points, top3Indices, axis, metric, theme, fonts, origin } = input;
  // Place 0 means that the point isn't among the best, and its title is then the date alone.
  const titleOf = ({ day }: RecordChartPoint, place: number) => {
    const date = calendarDigits(dayText(day));
    return place ? `${t('records.place', { place: workoutDigits(place) })} · ${date}` : date;
  };
  // Holds dates for the first, middle and last point at most; the others get an empty label.
  const labels = dateLabels(points);
  const chart = {
    points: points.map((point, at) => {
      // Counts from 1, with 0 for none: if the best are [4, 0, 2], point 4 gets 1, point 0 gets 2
      // and point 1 gets 0.
      const place = top3Indices.indexOf(at) + 1;
      const value = `${recordValueText(point.y, metric)} ${recordUnit(metric)}`;
      return {
        id: point.id,
        y: point.y,
        place,
        label: calendarDigits(labels.get(at) ?? ''),
        title: titleOf(point, place),
        value: `${t(NAMES[metric])}: ${value}`,
      };
    }),
    ticks: axis.ticks.map((value) => ({ value, label: recordValueText(value, metric) })),
    min: axis.min,
    max: axis.max,
    badges: PAGE_BADGES,
    colors: {
      accent: input.accentColor,
      muted: theme.textMuted,
      line: theme.hairline,
      inset: theme.surfaceSunken,
    },
  };
  // "<" could end the script.
  const data = JSON.stringify(chart).replaceAll('<', '\\u003c');
  // Whatever isn't named here is blocked, images and requests included. The inline allowances
  // carry the data script and the styles, and fonts load from data URLs, so the style sheet passed
  // in must have them embedded.
  const policy = `default-src 'none'; script-src 'unsafe-inline' ${origin}; style-src 'unsafe-inline'; font-src data:`;
  // The order counts: the container and the data must be there before the chart script runs. A
  // backslash at a line's end joins it to the next.
  return `<!doctype html><html><head><meta charset="utf-8">\
<meta http-equiv="Content-Security-Policy" content="${policy}">\
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no">\
<style>${fonts}${styleOf(theme)}</style></head>\
<body><div id="container"></div><script>globalThis.recordChart=${data}</script>\
<script src="${origin}/record-chart.js"></script></body></html>`;
}

/**
 * Groups with the button role ignore the pointer, and elements of class `reach` take it again, so
 * these alone decide where a button can be hit.
 */
const styleOf = ({ text }: XeltoTheme): string => `
*{box-sizing:border-box;-webkit-tap-highlight-color:transparent}
html,body,#container{width:100%;height:100%;margin:0;padding:0;overflow:hidden;background:transparent}
body{color:${text};font:500 12px "XELTO Numbers",IRANSansX,sans-serif;font-synthesis:none;text-size-adjust:100%}
#container{position:relative}
svg{display:block}
text{unicode-bidi:plaintext}
g[role=button]{cursor:pointer;outline:none;pointer-events:none}
.reach{pointer-events:all}
.badge{fill:#fff;font-weight:700;text-anchor:middle}
.tip{position:absolute;max-width:100%;padding:10px;border:1px solid;border-radius:10px;line-height:1.6;\
white-space:nowrap;pointer-events:none;unicode-bidi:plaintext}
`;
