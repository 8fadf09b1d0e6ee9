import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import { noteSaved } from '#/backend/store/saved';
import type { Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useSaves } from '#/shell/requests/useSignals';
import { useEntryAthlete } from '../entryAthlete';
import { formDay } from '../formDay';
import { savedText } from '../savedText';
import { isCheckinMetric, metricRows, newValues } from './metricValues';
import { createMetricSender } from './sendMetrics';
import { useMetricRows } from './useMetricRows';

const readMetrics = async (athleteId: Id) => {
  const answer = await ApiService.getMetrics(athleteId);
  return metricRows(answerList(answer, 'metrics')).filter((metric) => !isCheckinMetric(metric));
};

/** A new set of values, which goes to the athlete who is selected when it is saved. */
export function useMetricForm(startDate: string | undefined) {
  const athleteId = useEntryAthlete();
  const [date, setDate] = useState(() => formDay(startDate));
  /** Such as "07:05", empty until one is chosen. */
  const [time, setTime] = useState('');
  const rows = useMetricRows(athleteId, readMetrics);
  const { metrics, entered } = rows;
  const [saved, setSaved] = useState<number>();
  const { busy, write } = useRequestGuard();
  const [sendMetrics] = useState(createMetricSender);
  // The user may come back from the choice of metrics.
  useSaves(athleteId, () => {
    if (saved === undefined) void rows.refresh();
  });

  const save = () =>
    write(async (answer) => {
      if (athleteId === undefined) {
        const [text1, text2] = [t('native.n28954419dfe6'), t('native.n773563281486')];
        return Toaster({ type: 'error', text1, text2 });
      }
      if (rows.refuse()) return;
      let others: Id[];
      try {
        const values = newValues(metrics, entered);
        others = await sendMetrics({ athleteId, date, time, metrics, values });
      } catch (failure) {
        return reportFailure(failure, answer);
      }
      const token = noteSaved(athleteId);
      if (!answer.isSameSession()) return;
      const text2 = savedText('native.n9649929c9102', date, athleteId, others);
      Toaster({ type: 'success', text1: t('native.n86a68c618943'), text2 });
      setSaved(token);
    });

  return {
    ...rows,
    athleteId,
    date,
    setDate,
    time,
    setTime,
    busy,
    save,
    saved,
    /** For values that were saved without the form. */
    setSaved,
    /** What was entered for a metric that isn't followed any more can't be sent either. */
    dirty: metrics.some(({ metric_type_id: id }) => (entered[id] ?? '') !== ''),
  };
}
