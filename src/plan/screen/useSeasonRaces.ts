import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { noteSaved } from '#/backend/store/saved';
import type { Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import type { SeasonEvent } from '../model/events';
import { askToDeleteRace } from '../race/askToDeleteRace';
import { inOrder } from '../season/races';
import { noteRaceChange, takeRaces } from '../wizard/changes';
import type { ChangeWizard } from '../wizard/steps/stepProps';

/** The races of a season while they are entered: the sheet for one of them, and their removal. */
export function useSeasonRaces(ownerId: Id | undefined, change: ChangeWizard) {
  const [sheet, setSheet] = useState<{ open: boolean; race: SeasonEvent | null }>({
    open: false,
    race: null,
  });
  const [removing, setRemoving] = useState<number | null>(null);
  const { write } = useRequestGuard(ownerId);

  /** The list as it is now; the server's own follows. */
  const replace = (id: number | undefined, race: SeasonEvent | null) =>
    change((wizard) => {
      const others = (wizard.races ?? []).filter((each) => each.id !== id);
      return takeRaces(noteRaceChange(wizard), race ? inOrder([...others, race]) : others);
    });

  const remove = ({ id, name }: SeasonEvent) =>
    write(async (answer) => {
      setRemoving(id);
      try {
        await ApiService.deleteEvent(id);
        noteSaved(ownerId);
        if (answer.isCurrent()) replace(id, null);
        if (answer.isSameSession()) {
          Toaster({ type: 'success', text1: t('native.nc18568b2790e'), text2: name });
        }
      } catch (failure) {
        const fallback = t('native.n3219b76b194e');
        await reportFailure(failure, answer, { title: 'native.n28954419dfe6', fallback });
      } finally {
        setRemoving(null);
      }
    });

  return {
    removing,
    open: (race: SeasonEvent | null) => setSheet({ open: true, race }),
    remove: (race: SeasonEvent) => askToDeleteRace(race.name, () => void remove(race)),
    sheet: {
      visible: sheet.open,
      event: sheet.race,
      onClose: () => setSheet((before) => ({ ...before, open: false })),
      onSuccess: (race: SeasonEvent | null) => race && replace(race.id, race),
      onDeleted: (id: number) => replace(id, null),
    },
  };
}
