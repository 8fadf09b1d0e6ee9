import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { explainFailure } from '#/backend/http/requestHandler';
import type { ChartEntry, ChartSetting } from '#/backend/types';
import { t } from '#/locale/translate';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { keepSetting } from '../data/savedSettings';

/** What every settings sheet of a chart is given. */
export interface SettingSheetProps {
  visible: boolean;
  /** Each opening is a sheet of its own, which begins with what is stored. */
  entry: ChartEntry;
  onClose: () => void;
  /** The chart has to be drawn anew. */
  onSaved: () => void;
}

/** Saves the setting of a chart. While that runs, its sheet can be neither changed nor left. */
export function useSettingSave({ entry, onClose, onSaved }: Omit<SettingSheetProps, 'visible'>) {
  const { busy, write } = useRequestGuard(entry.chart_id);
  const [error, setError] = useState<string>();

  const save = (changes: ChartSetting, after?: () => void) =>
    write(async ({ isCurrent, isSameSession }) => {
      setError(undefined);
      const setting = { ...entry.setting, ...changes };
      try {
        await ApiService.updateChart(entry.chart_id, { setting });
      } catch (failure) {
        if (!isCurrent() || (await leaveEndedSession(failure, { overForms: true }))) return;
        setError(explainFailure(failure, t('native.na500cddc6d22')));
        return;
      }
      if (!isSameSession()) return;
      keepSetting(entry.chart_id, setting);
      onSaved();
      if (isCurrent()) onClose();
      after?.();
    });
  return {
    busy,
    error,
    save,
    close: () => {
      if (!busy) onClose();
    },
  };
}

export type SettingSave = ReturnType<typeof useSettingSave>;
