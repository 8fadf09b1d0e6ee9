import { ApiService } from '#/backend/api/apiService';
import { getState } from '#/backend/store/store';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { ToastMessage } from '#/shell/chrome/Toaster';
import { isDoneMeanwhile } from '#/workout-model/outcomes/doneMeanwhile';
import type { CalendarSheetData } from '../agenda/agendaHost';
import { usesAthleteEvents } from '../entries/events/asAthlete';

interface Deletion {
  /** What the item is called in the question. */
  kind: string;
  send: () => Promise<unknown>;
  /** Whether a result would go as well that the calendar doesn't show yet. */
  takesResult?: () => Promise<boolean>;
  done: ToastMessage;
}

/** What is asked before something of a kind, such as a note, is deleted. */
export function deletionQuestion(name: string) {
  // In the middle of a sentence.
  const kind = name.toLowerCase();
  return {
    title: `${t('native.n59ca629220a6')} ${kind}`,
    question: [t('native.nece98a00f132'), kind, t('native.ne5fcfe13ec08')].join(' '),
    yes: t('native.n13159f8c7432'),
  };
}

/** How an item of the calendar is deleted. */
export function deletionOf(item: CalendarSheetData): Deletion {
  const done = (text2: TextKey): ToastMessage => ({
    type: 'success',
    text1: t('native.n1443bc3d141b'),
    text2: t(text2),
  });
  switch (item.type) {
    case 2:
      return {
        kind: t('native.nbca73011e221'),
        send: () => ApiService.deleteMetric({ unique_code: item.data.code }),
        done: done('native.nc7f2135d7241'),
      };
    case 3:
      return {
        kind: t('native.n811715533106'),
        send: () => ApiService.deleteWorkout(item.data.id),
        takesResult: async () => !item.data.isDone && (await isDoneMeanwhile(item.data.id)),
        done: done('native.n47d2433e3f55'),
      };
    case 5:
      return {
        kind: t('native.n39402c4d8636'),
        send: () => ApiService.deleteHealthDocument(item.data.id),
        done: done('native.n82c93aaaef58'),
      };
    case 4:
      return {
        kind: t('fab.event'),
        send: () => ApiService.deleteEvent(item.data.code, usesAthleteEvents(getState().Me?.user)),
        done: done('calendar.eventDeleted'),
      };
  }
}
