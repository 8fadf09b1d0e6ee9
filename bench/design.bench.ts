/*
 * Compares the drawing time of the app's own calendar, text and wheel with a simpler reference, by
 * way of compareDrawing. The calendar and the texts are held against bare views and texts with
 * similar content, so the ratio shows what the components add. The wheel is held against a shorter
 * one of its own kind, which shows how the cost grows with the rows.
 */
import { createElement } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { XeltoraCalendar } from '#/design/calendar/XeltoraCalendar';
import { Wheel } from '#/design/controls/Wheel';
import { DataText } from '#/design/text/DataText';
import { setRuntimeLocale } from '#/locale/translate';
import { compareDrawing } from './drawing';
import type { Figure } from './figure';

const styles = StyleSheet.create({
  cell: { width: '14%', height: 44, alignItems: 'center' },
  row: { flexDirection: 'row', gap: 3 },
  marker: { width: 12, height: 12, borderRadius: 6 },
  text: { fontSize: 14, color: '#202020' },
});

const MARKS = ['done', 'missed', 'done'];
/**
 * Six weeks of seven cells. The day numbers start again after 31: cell 30 shows 31 and cell 31
 * shows 1, while the keys go on counting and stay unique.
 */
const days = Array.from({ length: 42 }, (_, at) => ({
  key: `day ${at}`,
  day: (at % 31) + 1,
  workouts: MARKS,
}));

const plainText = (text: string, key?: string) =>
  createElement(Text, { key, style: styles.text }, text);

/**
 * Each mark gets the same tick, whatever its state, since only the number of views and texts
 * matters here.
 */
const plainMarkers = () =>
  MARKS.map((_, at) => createElement(View, { key: at, style: styles.marker }, plainText('✓')));

/**
 * The reference for the calendar: 42 cells, each with its number and a row of three markers. If
 * the calendar's days or marks change, this follows, as both read the same lists.
 */
const plainMonth = () =>
  createElement(
    View,
    null,
    days.map(({ key, day }) =>
      createElement(
        View,
        { key, style: styles.cell },
        plainText(String(day)),
        createElement(View, { style: styles.row }, plainMarkers()),
      ),
    ),
  );

/** Other texts every time, since the known ones are kept. */
const texts = (round: number) => Array.from({ length: 200 }, (_, at) => `${round * 200 + at} km`);

/**
 * Returns a function because compareDrawing asks for a new element each round. The options are
 * built before its clock starts, so 901 strings against 61 don't count; only the rendering does.
 */
const wheel = (rows: number) => () =>
  createElement(Wheel, {
    label: 'Pace',
    options: Array.from({ length: rows }, (_, at) => `${at} s`),
    selected: 30,
    onSelect: () => undefined,
  });

export async function bench(): Promise<Figure[]> {
  // Set before anything is drawn, so the components find their language in every round.
  setRuntimeLocale('en');
  return [
    {
      name: 'a month with three markers a day, against as many plain views and texts',
      ratio: compareDrawing(
        () => createElement(XeltoraCalendar, { days, hideHeader: true }),
        plainMonth,
      ),
      aim: 'at most 3',
    },
    {
      name: '200 data texts, against plain texts',
      ratio: compareDrawing(
        (round) =>
          createElement(
            View,
            null,
            texts(round).map((text) =>
              createElement(DataText, { key: text, style: styles.text }, text),
            ),
          ),
        (round) =>
          createElement(
            View,
            null,
            texts(round).map((text) => plainText(text, text)),
          ),
      ),
      aim: 'at most 3',
    },
    {
      name: 'a wheel of 901 rows, against one of 61',
      ratio: compareDrawing(wheel(901), wheel(61)),
      aim: 'at most 1.5',
    },
  ];
}
