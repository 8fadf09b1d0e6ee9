import { useCallback, useState } from 'react';
import type { Id } from '#/backend/types';
import { getLocale, t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { useLoad } from '#/shell/requests/useLoad';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { presentHealthMetricName } from '#/workout-model/healthMetricNames';
import { type EnteredValues, isWrong, type MetricRow, withEntered } from './metricValues';

/** An athlete's metrics as the server has them, and what the user enters for them. */
export function useMetricRows(
  athleteId: Id | undefined,
  read: (athleteId: Id) => Promise<MetricRow[]>,
) {
  const [metrics, setMetrics] = useState<MetricRow[]>([]);
  const [entered, setEntered] = useState<EnteredValues>({});
  const { startRead } = useRequestGuard(athleteId);

  const { loading, error, load } = useLoad({
    startRead,
    wanted: athleteId !== undefined,
    about: athleteId,
    read: async () => (athleteId === undefined ? [] : read(athleteId)),
    show: setMetrics,
  });
  /** Reads them again beneath the user's hands, who may be typing. */
  const refresh = async (): Promise<void> => {
    if (athleteId === undefined || loading || error) return load();
    const { isCurrent } = startRead();
    const rows = await read(athleteId).catch(() => undefined);
    if (rows && isCurrent()) setMetrics(rows);
  };

  /** Says which of the values can't be sent, which may be out of sight. */
  const refuse = (): boolean => {
    const wrong = metrics.find((metric) => isWrong(metric, entered));
    if (!wrong) return false;
    const text1 = presentHealthMetricName(wrong.name, getLocale());
    Toaster({ type: 'error', text1, text2: t('dsControls.numberRequired') });
    return true;
  };

  const enter = useCallback(
    (id: number, value: string | number) => setEntered((before) => ({ ...before, [id]: value })),
    [],
  );

  return {
    metrics,
    entered,
    enter,
    /** For values that were saved: they are as entered, until they are read again. */
    settle() {
      setMetrics((rows) => withEntered(rows, entered));
      setEntered({});
    },
    loading,
    error,
    load,
    refresh,
    refuse,
  };
}
