import equal from 'fast-deep-equal';
import { useEffect, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField, recordsOf } from '#/backend/api/readers';
import { missingInAnswer } from '#/backend/http/failureTexts';
import { noteSaved } from '#/backend/store/saved';
import type { Answer, CalendarEvent, Id, SportTypeNode } from '#/backend/types';
import { isSameEvent } from '#/calendar/entries/events/sendEvent';
import { orEarlier } from '#/calendar/entries/savedText';
import { createEntrySender } from '#/calendar/entries/sendEntry';
import { isoToJalaliPicker } from '#/charts/render/kit/pickerDates';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { createJoin, newestRecord } from '#/shell/requests/joinChanges';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { extractCreatedSeasonEvent, normalizeSeasonEvent, type SeasonEvent } from '../model/events';
import { ATP_FALLBACK_SPORT_ROOTS, extractSportTypeRoots } from '../model/sports';
import { askToDeleteRace } from './askToDeleteRace';
import { type RaceDraft, raceBody, raceDraft, sportOf } from './raceDraft';

export interface RaceFormProps {
  /** The athlete whose plan it is. */
  userId: Id;
  /** The race to change; none for a new one. */
  event?: SeasonEvent | null;
  /** Where a new race begins. */
  defaultDateISO: string;
  onClose: () => void;
  /** Told the race as the server has it now; nothing where its answer doesn't say. */
  onSuccess: (race: SeasonEvent | null) => void;
  onDeleted?: (id: number) => void;
}

async function readSports(): Promise<readonly SportTypeNode[]> {
  const answer = await ApiService.getEventTypes().catch(() => undefined);
  const roots = extractSportTypeRoots(answer);
  return roots.length > 0 ? roots : ATP_FALLBACK_SPORT_ROOTS;
}

/** A race of the season while it is written, and its way to the server. */
export function useRaceForm(props: RaceFormProps) {
  const { userId, defaultDateISO, onClose, onSuccess, onDeleted } = props;
  const race = props.event?.id ? props.event : null;
  const [draft, setDraft] = useState<RaceDraft>(() => raceDraft(race, defaultDateISO));
  const [sports, setSports] = useState<readonly SportTypeNode[]>();
  const [deleting, setDeleting] = useState(false);
  const [sendEntry] = useState(() => createEntrySender());
  const [join] = useState(createJoin);
  const { busy, write } = useRequestGuard(userId, race?.id);
  const sportId = sportOf(draft, race, sports ?? []);
  const name = draft.name.trim();

  useEffect(() => {
    let open = true;
    void readSports().then((found) => open && setSports(found));
    return () => {
      open = false;
    };
  }, []);

  /** The race as it is saved, and for whom an earlier attempt that said something else may stand there as well. */
  const send = async (): Promise<{ saved: SeasonEvent | null; earlier: readonly Id[] }> => {
    const body = raceBody(draft, race, sportId, userId);
    if (race) {
      const found = answerField(await ApiService.getEventDay(race.id), 'event');
      const now = normalizeSeasonEvent(newestRecord(found, race));
      if (!now) throw missingInAnswer();
      const untouched = (event: SeasonEvent) =>
        raceBody(raceDraft(event, defaultDateISO), event, event.sport_type_id ?? null, userId).data;
      const data = join(body.data, untouched(race), untouched(now));
      await join.send(() => ApiService.updateEventDay(race.id, { ...body, data }));
      return { saved: { ...now, ...data }, earlier: [] };
    }
    let answer: Answer<CalendarEvent> | undefined;
    const earlier = await sendEntry({
      athleteId: userId,
      date: isoToJalaliPicker(draft.date),
      send: async () => {
        answer = await ApiService.addEvent(body);
      },
      content: body,
      isIn: ({ events }) => recordsOf(events).some((event) => isSameEvent(event, body)),
    });
    return { saved: extractCreatedSeasonEvent(answer), earlier };
  };

  const store = () =>
    write(async (answer) => {
      let sent: Awaited<ReturnType<typeof send>>;
      try {
        sent = await send();
      } catch (failure) {
        return reportFailure(failure, answer, { ...ERROR, fallback: t('native.n791a625369e7') });
      }
      noteSaved(userId);
      if (!answer.isSameSession()) return;
      const text1 = t(race ? 'native.n59bab386fec3' : 'native.n1704b22aa1ff');
      Toaster({ type: 'success', text1, text2: orEarlier(name, sent.earlier) });
      if (!answer.isCurrent()) return;
      onSuccess(sent.saved);
      onClose();
    });

  const save = () => {
    if (name) void store();
    else {
      const text2 = t('native.n19012028d948');
      Toaster({ type: 'error', text1: t('native.n28954419dfe6'), text2 });
    }
  };

  const remove = (id: number, title: string) =>
    write(async (answer) => {
      setDeleting(true);
      try {
        await ApiService.deleteEvent(id);
      } catch (failure) {
        setDeleting(false);
        return reportFailure(failure, answer, { ...ERROR, fallback: t('native.n3219b76b194e') });
      }
      noteSaved(userId);
      if (!answer.isSameSession()) return;
      Toaster({ type: 'success', text1: t('native.nc18568b2790e'), text2: title });
      if (!answer.isCurrent()) return;
      onDeleted?.(id);
      onClose();
    });

  const askToDelete = ({ id, name: stored }: SeasonEvent) => {
    const title = name || stored;
    askToDeleteRace(title, () => void remove(id, title));
  };

  return {
    draft,
    changed: !equal(draft, raceDraft(race, defaultDateISO)),
    change: (part: Partial<RaceDraft>) => setDraft((before) => ({ ...before, ...part })),
    /** Nothing while they are read. */
    sports,
    sportId,
    busy,
    deleting,
    save,
    canSave: !busy && (race !== null || sportId !== null),
    /** Only for a race that the server has. */
    askToDelete: race ? () => askToDelete(race) : undefined,
  };
}

const ERROR = { title: 'native.n28954419dfe6' } as const;
