import { recordsOf } from '#/backend/api/readers';
import type { BodyMetricEntry, MetricTypeItem } from '#/backend/types';
import { typedNumber } from '#/locale/typedNumber';
import { createJoin, type Join } from '#/shell/requests/joinChanges';
import { isStored } from '#/shell/requests/sameContent';
import { NO_VALUE, storedValue } from '#/workout-model/entries/storedValue';

/** One metric of an athlete, with its value in a set that has one. */
export type MetricRow = BodyMetricEntry & { metric_type_id: number };

export const metricRows = (metrics: readonly BodyMetricEntry[]): MetricRow[] =>
  metrics.filter((metric): metric is MetricRow => metric.metric_type_id != null);

/** What the user entered, by metric: the text of a field or the id of a choice. */
export type EnteredValues = Readonly<Record<number, string | number>>;

/** Values of such sets are changed where they came from: in the check-in or the linked service. */
export const isLinkedSet = (code: string): boolean => /^(daily-checkin|provider):/.test(code);

/** The daily check-in asks for these. */
const CHECKIN_METRICS = new Set([
  'Daily Sleep Quality',
  'Daily Energy',
  'Daily Muscle Soreness',
  'Daily Mental Stress',
  'Daily Symptoms',
]);

export const isCheckinMetric = ({ name }: MetricRow): boolean => CHECKIN_METRICS.has(name ?? '');

/** The fixed choices of a metric; a metric without any takes what is typed. */
export function choicesOf({ metricTypeItems, metric_type_items }: MetricRow): MetricTypeItem[] {
  const choices = recordsOf(metricTypeItems);
  return choices.length > 0 ? choices : recordsOf(metric_type_items);
}

export const takesNumber = (metric: MetricRow): boolean =>
  metric.data_type !== 'text' && choicesOf(metric).length === 0;

export const shownValue = (metric: MetricRow, entered: EnteredValues): string =>
  String(entered[metric.metric_type_id] ?? storedValue(metric));

/** Whether something was typed that is no number where one belongs. */
export const isWrong = (metric: MetricRow, entered: EnteredValues): boolean =>
  takesNumber(metric) &&
  Number.isNaN(typedNumber(String(entered[metric.metric_type_id] ?? ''), true));

/** What was entered as the server takes it; nothing where the field wasn't touched. */
function enteredValue(metric: MetricRow, entered: EnteredValues): string | undefined {
  const value = entered[metric.metric_type_id];
  if (value === undefined || !takesNumber(metric)) return value?.toString().trim();
  return String(typedNumber(String(value), true) ?? '');
}

export const withEntered = (metrics: readonly MetricRow[], entered: EnteredValues): MetricRow[] =>
  metrics.map((metric) => ({ ...metric, value: enteredValue(metric, entered) ?? metric.value }));

/** The values of a new set. */
export const newValues = (metrics: readonly MetricRow[], entered: EnteredValues) =>
  metrics.flatMap((metric) => {
    const value = enteredValue(metric, entered);
    return value ? [{ metric_type_id: metric.metric_type_id, value }] : [];
  });

/** The values of a set by metric, with numbers as they are sent. */
const valuesOf = (metrics: readonly MetricRow[], entered: EnteredValues = {}) =>
  Object.fromEntries(
    metrics.map((metric) => {
      const { metric_type_id: id } = metric;
      const value = entered[id] ?? storedValue(metric);
      return [id, isWrong(metric, { [id]: value }) ? value : enteredValue(metric, { [id]: value })];
    }),
  );

interface SetKnowledge {
  /** The set as it was opened. */
  opened?: readonly MetricRow[];
  join?: Join;
}

/**
 * All values of a set, changed where the user changed them; one that was emptied is taken back. What was entered is sent
 * also where nobody follows that metric any more.
 */
export function changedValues(
  newest: readonly MetricRow[],
  entered: EnteredValues,
  { opened = newest, join = createJoin() }: SetKnowledge = {},
) {
  const theirs = valuesOf(newest);
  const values = join(valuesOf(opened, entered), valuesOf(opened), theirs);
  const unfollowed = opened.filter(({ metric_type_id: id }) => id in values && !(id in theirs));
  return [...newest, ...unfollowed].flatMap((metric) => {
    const { metric_type_id, user_metric_data_id = null } = metric;
    const stored = storedValue(metric);
    const changed = values[metric_type_id];
    const value = changed === theirs[metric_type_id] ? stored : changed;
    return value || stored
      ? [{ metric_type_id, value: String(value || NO_VALUE), user_metric_data_id }]
      : [];
  });
}

/** Whether a set on the calendar, which names one of its values, may be the one that was sent. */
export const isSummaryOf = (
  { metric_type_name, value, item_count }: BodyMetricEntry,
  metrics: readonly MetricRow[],
  sent: ReturnType<typeof newValues>,
): boolean =>
  Number(item_count ?? 0) === sent.length - 1 &&
  sent.some(
    (each) =>
      metrics.some(
        (metric) =>
          metric.metric_type_id === each.metric_type_id && metric.name === metric_type_name,
      ) && isStored(each.value, value),
  );

/** Whether a set has all values that were sent. */
export const holdsValues = (
  set: readonly MetricRow[],
  sent: ReturnType<typeof newValues>,
): boolean => sent.every((each) => set.some((metric) => isStored(each, metric)));
