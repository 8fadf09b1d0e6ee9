import { ApiService } from '#/backend/api/apiService';
import { answerList, recordsOf } from '#/backend/api/readers';
import type { Id } from '#/backend/types';
import { dayOfDateKey } from '#/locale/serverDay';
import { createEntrySender } from '../sendEntry';
import {
  holdsValues,
  isSummaryOf,
  type MetricRow,
  metricRows,
  type newValues,
} from './metricValues';

/** The values that were measured together, as the server has them. */
export const readMetricSet = async (athleteId: Id, code: string): Promise<MetricRow[]> =>
  metricRows(answerList(await ApiService.getMetricDay(athleteId, code), 'metrics'));

interface NewSet {
  athleteId: Id;
  /** The form's day, such as 1403/01/05. */
  date: string;
  /** Such as "07:05", empty where none was chosen. */
  time: string;
  /** What the athlete follows, which has the names. */
  metrics: readonly MetricRow[];
  values: ReturnType<typeof newValues>;
}

/** Sends a new set of values once, however many attempts it takes. */
export function createMetricSender() {
  const sendEntry = createEntrySender();
  return ({ athleteId, date, time, metrics, values }: NewSet) => {
    const body = {
      user_id: athleteId,
      date: `${dayOfDateKey(date)} ${time || '00:00'}:00`,
      data: values,
    };
    return sendEntry({
      athleteId,
      date,
      content: body,
      send: () => ApiService.addMetric(body),
      async isIn({ userMetrics }) {
        // The calendar names one value of a set.
        const alike = recordsOf(userMetrics).filter((set) => isSummaryOf(set, metrics, values));
        const sets = alike.map(({ unique_code: code }) => readMetricSet(athleteId, code ?? ''));
        return (await Promise.all(sets)).some((set) => holdsValues(set, values));
      },
    });
  };
}
