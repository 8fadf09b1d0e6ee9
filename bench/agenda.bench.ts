import { createElement, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { GET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import type { WorkoutRecord } from '#/backend/types';
import type { AgendaHost } from '#/calendar/agenda/agendaHost';
import { CalendarDayRow } from '#/calendar/agenda/CalendarDayRow';
import { monthDays } from '#/calendar/data/monthDays';
import { setRuntimeLocale } from '#/locale/translate';
import { compareDrawing } from './drawing';
import type { Figure } from './figure';
import { readMonth } from './monthAnswer';

const nothing = () => undefined;
const host: AgendaHost = {
  navigation: { navigate: nothing } as unknown as AgendaHost['navigation'],
  userId: 3,
  athleteName: 'Sara',
  themeMode: 'light',
  ShareButton: () => null,
  onSelectDay: nothing,
  onLongPressItem: nothing,
};

/** From the server's answer to all of its days. */
const agenda = () =>
  createElement(
    View,
    null,
    monthDays({ year: 1404, month: 1 }, readMonth()).map((item) =>
      createElement(CalendarDayRow, { key: item.day, item, selected: false, host }),
    ),
  );

const styles = StyleSheet.create({
  box: { padding: 8, borderRadius: 20 },
  row: { flexDirection: 'row', gap: 8 },
  text: { fontSize: 14, color: '#202020' },
});

const text = (content: string) => createElement(Text, { style: styles.text }, content);
const box = (...children: ReactNode[]) => createElement(View, { style: styles.box }, ...children);
const row = (...children: ReactNode[]) => createElement(View, { style: styles.row }, ...children);
const figure = (value: string, label: string) => box(text(value), text(label));

/** What there is to see of a workout: texts, icons and the boxes behind them. */
const plainCard = ({ title, rpe, tss_actual }: WorkoutRecord) =>
  box(
    box(),
    row(
      box(text('🚴'), box(text('✓'))),
      box(text(title ?? ''), row(text('🙂'), text(`RPE ${rpe}`))),
    ),
    row(figure('59 min', 'Duration'), figure(`${tss_actual}`, 'Load'), figure('31.3', 'km'), box()),
    row(box(text('▷'))),
  );

const plainMonth = () =>
  box(
    ...readMonth().map((day, at) =>
      box(
        row(box(text('Fri'), text(`${at + 1}`)), box(text('+'))),
        ...(day.workouts ?? []).map(plainCard),
      ),
    ),
  );

export async function bench(): Promise<Figure[]> {
  setRuntimeLocale('en');
  dispatch({ type: GET_ME, payload: { user: { id: 3, role: 'athlete' } } });
  return [
    {
      name: 'a month of 31 days with three workouts each, from its answer to the agenda, against plain views',
      ratio: compareDrawing(agenda, plainMonth),
      aim: 'at most 5',
    },
  ];
}
