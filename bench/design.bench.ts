import { act, createElement, type ReactElement } from 'react';
import { createRoot } from 'react-dom/client';
import { StyleSheet, Text, View } from 'react-native';
import { XeltoraCalendar } from '#/design/calendar/XeltoraCalendar';
import { DataText } from '#/design/text/DataText';
import { setRuntimeLocale } from '#/locale/translate';

const RUNS = 25;

/** Milliseconds of the fastest first drawing: the others were disturbed. */
function draw(element: () => ReactElement): number {
  let fastest = Number.POSITIVE_INFINITY;
  for (let run = 0; run < RUNS; run += 1) {
    const root = createRoot(document.createElement('div'));
    const start = performance.now();
    act(() => root.render(element()));
    fastest = Math.min(fastest, performance.now() - start);
    act(() => root.unmount());
  }
  return fastest;
}

const MARKS = ['done', 'missed', 'done'];
const days = Array.from({ length: 42 }, (_, at) => ({
  key: `day ${at}`,
  day: (at % 31) + 1,
  workouts: MARKS,
}));
const texts = Array.from({ length: 200 }, (_, at) => `${at}.5 km`);

const styles = StyleSheet.create({
  cell: { width: '14%', height: 44, alignItems: 'center' },
  row: { flexDirection: 'row', gap: 3 },
  marker: { width: 12, height: 12, borderRadius: 6 },
  text: { fontSize: 14, color: '#202020' },
});

const plainText = (text: string, key?: string) =>
  createElement(Text, { key, style: styles.text }, text);

const plainDay = ({ key, day }: (typeof days)[number]) =>
  createElement(
    View,
    { key, style: styles.cell },
    plainText(String(day)),
    createElement(
      View,
      { style: styles.row },
      MARKS.map((_, at) => createElement(View, { key: at, style: styles.marker }, plainText('✓'))),
    ),
  );

export async function bench(): Promise<{ name: string; ratio: number; aim?: string }[]> {
  setRuntimeLocale('en');
  const month = draw(() => createElement(XeltoraCalendar, { days, hideHeader: true }));
  const plainMonth = draw(() => createElement(View, null, days.map(plainDay)));
  const list = draw(() =>
    createElement(
      View,
      null,
      texts.map((text) => createElement(DataText, { key: text, style: styles.text }, text)),
    ),
  );
  const plainList = draw(() =>
    createElement(
      View,
      null,
      texts.map((text) => plainText(text, text)),
    ),
  );
  return [
    {
      name: 'a month with three markers a day, against as many plain views and texts',
      ratio: month / plainMonth,
      aim: 'at most 3',
    },
    { name: '200 data texts, against plain texts', ratio: list / plainList, aim: 'at most 3' },
  ];
}
