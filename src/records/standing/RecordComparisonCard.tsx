/*
 * Shows how one record of an athlete compares with those of others, and lets the user choose the
 * period, gender and age group to compare with. The card turns away what cannot be compared and
 * ties the user id to a `load` function. The view keeps the choices in its state, merges them with
 * the given parameters into one query and hands the result to `Standing`. The choices stay outside
 * the loading area, so they remain usable while an answer is on its way.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { validUserId } from '#/backend/store/ids';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { ChartText } from '#/design/text/ChartText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { PeakTrendsSelectField } from '../PeakTrendsSelectField';
import type { PowerUnit } from '../query/historyQuery';
import { useRecordHistoryData } from '../query/useRecordHistoryData';
import type { RecordMetric } from '../query/values';
import { Standing } from './Standing';
import { type RecordComparisonResult, supportsRecordComparison } from './standingRules';

/** Which of the athlete's records is compared. */
export interface RecordComparisonParams {
  /**
   * Must be one of the known power or pace ids, or the card shows nothing. Its beginning also
   * decides whether values are read as a pace.
   */
  peak_type: string;
  /**
   * Tells watts from watts per kilogram, and has no effect on how a pace is shown.
   */
  metric_type: PowerUnit;
  start_date?: string;
  end_date?: string;
  workout_type_id?: number;
}

interface RecordComparisonViewProps {
  params: RecordComparisonParams;
  /** How long the effort is. */
  interval: string;
  /**
   * Only shown in the line about the period. The dates that count for the query are those in
   * `params`.
   */
  rangeLabel: string;
  /**
   * Receives the parameters together with the user's choices. The view itself never learns whose
   * record it is.
   */
  load: (params: object, signal: AbortSignal) => Promise<RecordComparisonResult | undefined>;
}

/**
 * The card makes `load` itself from the user id, so a caller cannot pass one.
 */
interface RecordComparisonCardProps extends Omit<RecordComparisonViewProps, 'load'> {
  userId: number;
}

export function RecordComparisonCard({ userId, ...view }: RecordComparisonCardProps) {
  // Nothing is asked in these cases, because the request starts in the view. The view is a
  // component of its own so that this early return does not skip any hooks.
  if (!validUserId(userId) || !supportsRecordComparison(view.params.peak_type)) return null;
  return (
    <RecordComparisonView
      {...view}
      load={(params, signal) => ApiService.getRecordComparison(userId, params, { signal })}
    />
  );
}

/**
 * These values serve twice: they are sent in the query as they stand, and they complete the text
 * keys, such as `standing.scopes.all_time`. A new one needs its text as well.
 */
const SCOPES = ['selected', 'all_time'] as const;
const GENDERS = ['all', 'female', 'male'] as const;
/**
 * The groups are their own labels and need no translation. "all" is added where the field is
 * built, since it does have a translated label.
 */
const AGES = [
  ...['18-24', '25-29', '30-34', '35-39', '40-44', '45-49', '50-54', '55-59', '60-64'],
  ...['65-69', '70-74', '75+'],
];

/** How an athlete's record compares with those of others, of whom the user says. */
export function RecordComparisonView({
  params,
  interval,
  rangeLabel,
  load,
}: RecordComparisonViewProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  // The keys are the names used in the query, so the object can be spread into it. Each change
  // must copy the other two choices along, or they would be lost.
  const [others, setOthers] = useState({
    comparison_scope: 'selected',
    gender: 'all',
    age_group: 'all',
  });
  const [guide, setGuide] = useState(false);
  // The choices share no key with `params`, so neither overwrites the other.
  const wanted = { ...params, ...others };
  // The merged object is new at every render, so its JSON text stands for it: equal content gives
  // an equal scope. A date that is undefined drops out of the text and counts as absent.
  const { data, loading, error, refresh } = useRecordHistoryData({
    scope: JSON.stringify(wanted),
    // Uses the same object the scope was made from, so an answer belongs to the scope it is kept
    // under.
    fetcher: (signal) => load(wanted, signal),
    defaultErrorMessage: 'Comparison unavailable',
  });
  // The prefix is enough here, as the card has let through known ids only.
  const pace = params.peak_type.startsWith('pace');
  // The pace is tested first: "pacemax" with "wkg" is still a pace. What is neither a pace nor
  // "wkg" counts as power.
  const metric: RecordMetric = pace ? 'pace' : params.metric_type === 'wkg' ? 'wkg' : 'power';
  // Watts and watts per kilogram share the name for power here; the unit below the value tells
  // them apart.
  const kind = `${t(`standing.kinds.${pace ? 'pace' : 'power'}`)} · ${interval}`;
  const small = [styles.small, { color: theme.textMuted, textAlign }];
  // Both select fields get the same look from this.
  const fields = { compact: true, th: HOME_THEME[theme.name] };
  return (
    <DSGlassSurface entrance style={styles.card}>
      <View>
        <Row style={styles.head}>
          <Heading style={styles.title}>{t('standing.title')}</Heading>
          <PressTarget accessibilityLabel={t('standing.guide')} onPress={() => setGuide(true)}>
            <Icon name="ion/information-circle-outline" size={20} color={theme.textMuted} />
          </PressTarget>
        </Row>
        <ChartText style={small}>{kind}</ChartText>
      </View>
      <Row
        accessibilityRole="tablist"
        accessibilityLabel={t('standing.scope')}
        style={[styles.scopes, { borderColor: theme.hairline }]}
      >
        {SCOPES.map((scope) => {
          // Exactly one scope can match, since the state holds a single value.
          const selected = scope === others.comparison_scope;
          return (
            <PressTarget
              key={scope}
              accessibilityRole="tab"
              selected={selected}
              onPress={() => setOthers({ ...others, comparison_scope: scope })}
              style={[styles.scope, selected && { backgroundColor: theme.accentText }]}
            >
              <ChartText
                style={[styles.scopeText, { color: selected ? theme.onAccent : theme.text }]}
              >
                {t(`standing.scopes.${scope}`)}
              </ChartText>
            </PressTarget>
          );
        })}
      </Row>
      <Row style={styles.fields}>
        <PeakTrendsSelectField
          {...fields}
          label={t('standing.gender')}
          value={others.gender}
          options={GENDERS.map((value) => ({ value, label: t(`standing.genders.${value}`) }))}
          onChange={(gender) => setOthers({ ...others, gender })}
        />
        <PeakTrendsSelectField
          {...fields}
          label={t('standing.age')}
          value={others.age_group}
          options={[
            { value: 'all', label: t('standing.allAges') },
            ...AGES.map((value) => ({ value, label: value })),
          ]}
          onChange={(age_group) => setOthers({ ...others, age_group })}
        />
      </Row>
      <ChartText style={small}>
        {t(others.comparison_scope === 'selected' ? 'standing.samePeriod' : 'standing.allTime', {
          range: rangeLabel,
        })}
      </ChartText>
      <LoadingContent
        loading={loading}
        renderContent={() => (
          <Standing data={data} metric={metric} failed={error !== undefined} onRetry={refresh} />
        )}
      />
      <DSBottomSheet visible={guide} onClose={() => setGuide(false)} title={t('standing.guide')}>
        <ChartText style={[styles.guide, { color: theme.text, textAlign }]}>
          {t('standing.guideText')}
        </ChartText>
      </DSBottomSheet>
    </DSGlassSurface>
  );
}

/**
 * The scopes share the width of their row equally through `flex: 1`, however long their texts are.
 */
const styles = StyleSheet.create({
  card: { gap: 14, padding: 18, borderRadius: 24 },
  head: { alignItems: 'center', justifyContent: 'space-between' },
  title: { fontSize: 18, lineHeight: 28 },
  small: { fontSize: 12, lineHeight: 20 },
  scopes: { gap: 4, padding: 3, borderWidth: 1, borderRadius: 14 },
  scope: { flex: 1, minHeight: 44, borderRadius: 11 },
  scopeText: { fontFamily: xeltoFonts.bold, fontSize: 13, lineHeight: 20 },
  fields: { gap: 10 },
  guide: { paddingVertical: 12, fontSize: 14, lineHeight: 24 },
});
