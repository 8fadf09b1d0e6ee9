import { useEffect, useRef, useState } from 'react';
import { explainFailure } from '#/backend/http/requestHandler';
import { useToday } from '#/backend/services/appReturn';
import { hasId, sameId, toggleId } from '#/backend/store/ids';
import { noteSaved } from '#/backend/store/saved';
import { useAppSelector } from '#/backend/store/store';
import type { Id, LibraryExercise } from '#/backend/types';
import { orEarlier } from '#/calendar/entries/savedText';
import { dateTextOfDay, dayOfDateKey, type ServerDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { nameList } from '#/shell/chrome/athleteName';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import type { RequestGuard } from '#/shell/requests/requestGuard';
import type { AssignmentNoticeProps } from './AssignmentNotice';
import { assignableAthletes, assignableName } from './assignableAthletes';
import { createAssigner, type Outcome } from './assignWorkout';

const NOTICE_MS = 5000;
/** More names than these would cover the page. */
const MOST_NAMES = 5;

/** Puts a saved workout on a day of one or more calendars. `firstDay` is offered until another is chosen. */
export function useAssignment(write: RequestGuard['write'], firstDay: string | undefined) {
  const today = useToday();
  const Me = useAppSelector((state) => state.Me);
  const header = useAppSelector((state) => state.header);
  const athlete = useAppSelector((state) => state.athlete);
  const athletes = assignableAthletes({ Me, header, athlete });
  const [sheet, setSheet] = useState<{ exercise?: LibraryExercise; visible: boolean }>({
    visible: false,
  });
  const [selected, setSelected] = useState<Id[]>([]);
  /** Nothing stands for today, and goes on doing so tomorrow. */
  const unlessToday = (text: string | undefined): ServerDay => {
    const day = dayOfDateKey(text);
    return day === today ? '' : day;
  };
  const [chosen, setChosen] = useState(() => unlessToday(firstDay));
  /** Whom the last assignment didn't reach: the workout is offered for them once more. */
  const [missed, setMissed] = useState<{ exerciseId: Id; ids: Id[] }>();
  const [notice, setNotice] = useNotice();
  const [assign] = useState(createAssigner);
  const cancelled = useRef(false);
  const date = dateTextOfDay(chosen || today);

  const setDate = (text: string | undefined) => setChosen(unlessToday(text));

  const confirm = () =>
    write(async (answer) => {
      const { exercise } = sheet;
      if (!exercise || selected.length === 0) return;
      cancelled.current = false;
      const isWanted = () => !cancelled.current && answer.isSameSession();
      const outcomes = await assign({ exercise, athleteIds: selected, date, isWanted });
      // Stopped before anything was sent.
      if (outcomes.length === 0) return;
      const failed = outcomes.filter(({ failure }) => failure);
      const counts = { p0: outcomes.length - failed.length, p1: failed.length };
      if (counts.p0 === 0) {
        const { failure } = failed[0] ?? {};
        await reportFailure(failure, answer, { fallback: t('native.n40c9daead5c2') });
        if (!answer.isSameSession()) return;
        const text = explainFailure(failure, t('native.n40c9daead5c2'));
        setNotice({ type: 'error', text });
        return;
      }
      noteSaved();
      if (!answer.isSameSession()) return;
      setSheet((now) => (now.exercise === exercise ? { ...now, visible: false } : now));
      if (isWanted()) setMissed({ exerciseId: exercise.id, ids: failed.map(({ id }) => id) });
      const nameOf = ({ id }: Outcome) =>
        assignableName(athletes.find((each) => sameId(each.id, id)) ?? { id });
      const namesOf = (some: readonly Outcome[]) =>
        nameList(some.slice(0, MOST_NAMES).map(nameOf)) + (some.length > MOST_NAMES ? ' …' : '');
      const names = namesOf(failed);
      const earlier = outcomes.flatMap(({ id, hasEarlier }) => (hasEarlier ? id : []));
      const done = orEarlier(t('native.ne5a24ef283dd', counts), earlier);
      // Whoever has stopped it wants to know how far it had come.
      const success = isWanted()
        ? done
        : `${done} ${namesOf(outcomes.filter(({ failure }) => !failure))}`;
      setNotice({
        type: names ? 'error' : 'success',
        text: names ? `${t('native.neabf9bfed546', counts)} ${names}` : success,
      });
      const text2 =
        names && isWanted() ? `${t('native.n6bf57b83c366', counts)}: ${names}` : success;
      Toaster({ type: 'success', text1: t('native.nf0f615784795'), text2 });
    });

  return {
    notice,
    setDate,
    open(exercise: LibraryExercise) {
      const ids = sameId(missed?.exerciseId, exercise.id) ? (missed?.ids ?? []) : [];
      const again = athletes.filter(({ id }) => hasId(ids, id));
      setSelected((again.length > 0 ? again : athletes.slice(0, 1)).map(({ id }) => id));
      setMissed(undefined);
      setSheet({ exercise, visible: true });
    },
    sheet: {
      visible: sheet.visible,
      workoutTitle: sheet.exercise?.title ?? '',
      date,
      athletes,
      selectedAthleteIds: selected,
      onDateChange: setDate,
      onToggleAthlete: (id: Id) => setSelected((ids) => toggleId(ids, id)),
      onToggleAll: () =>
        setSelected((ids) => (ids.length === athletes.length ? [] : athletes.map(({ id }) => id))),
      onClose() {
        cancelled.current = true;
        setSheet((now) => ({ ...now, visible: false }));
      },
      onConfirm: () => void confirm(),
    },
  };
}

/** What is to be read for a while; a newer one has all of its time. */
function useNotice() {
  const [notice, setNotice] = useState<AssignmentNoticeProps>();
  useEffect(() => {
    if (!notice) return undefined;
    const timer = setTimeout(() => setNotice(undefined), NOTICE_MS);
    return () => clearTimeout(timer);
  }, [notice]);
  return [notice, setNotice] as const;
}
