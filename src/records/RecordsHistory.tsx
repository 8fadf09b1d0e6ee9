/*
 * Fetches an athlete's peak records for the chosen filters and lays them out as a chart, a picked
 * effort, a goal summary and a comparison. The filters yield a query, and user, query, waiting
 * state and limit are joined into a scope string that goes to both the data hook and the selection
 * hook. Fetched records pass two filters before they reach the content. There a press on the chart
 * sets the selection, which fills the section below it and scrolls that section into view, while
 * the best record feeds the goal summary.
 */
import { useEffect, useRef } from 'react';
import { type HostInstance, type ScrollViewInstance, StyleSheet, View } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import type { PeakRecord } from '#/backend/types';
import { EnterOnce } from '#/design/motion/cardEntrance';
import { DSGlassToneProvider } from '#/design/surfaces/DSGlassSurface';
import { FormScrollView, revealField } from '#/design/surfaces/FormScrollView';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { ChartText } from '#/design/text/ChartText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { Header } from '#/shell/chrome/Header';
import { LoadFailure } from '#/shell/chrome/LoadFailure';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { useScreen } from '#/shell/navigation/useScreen';
import { pageContent } from '#/shell/page/pageContent';
import { otherPower } from './effortOfRecord';
import { rangeChoices, sportChoices } from './filterChoices';
import { recordsForProgressMetric } from './goal/goalRules';
import { RecordPageBackdrop } from './goal/RecordPageBackdrop';
import { RecordProgressSummary } from './goal/RecordProgressSummary';
import type { SelectFieldOption } from './PeakTrendsSelectField';
import { peakLengthName } from './query/peakOptions';
import { useRecordHistoryData } from './query/useRecordHistoryData';
import { useRecordSelection } from './query/useRecordSelection';
import { recordValue } from './query/values';
import { RecordChartCard } from './RecordChartCard';
import { RecordFilterBar } from './RecordFilterBar';
import { bestRecord } from './recordRanking';
import { SelectedEffort } from './SelectedEffort';
import { RecordComparisonCard } from './standing/RecordComparisonCard';
import { type RecordFilters, useRecordFilters } from './useRecordFilters';

interface RecordsHistoryProps {
  userId: number;
  peakType?: string;
  /** Of heart rates; all sports without one. */
  sportTypeId?: number;
  limit?: number;
}

const LIMIT = 15;
/**
 * One shared array stands for no records, so an empty result keeps the same identity from render
 * to render and gives hooks no false change.
 */
const NONE: readonly PeakRecord[] = [];

/** An athlete's best efforts of one kind: when they were, what they mean and what comes next. */
export function RecordsHistory({
  userId,
  peakType = 'power10min',
  sportTypeId,
  limit = LIMIT,
}: RecordsHistoryProps) {
  const theme = useXeltoTheme();
  const { navigation } = useScreen<'records'>();
  const filters = useRecordFilters(peakType, sportTypeId);
  const { category, metric, query, isWaiting } = filters;
  // Names the request by what it is made from. The data and the selection both go by this string,
  // so a new input of the request belongs in it as well, or records of the old input could stay on
  // show.
  const scope = JSON.stringify([userId, query, isWaiting, limit]);
  const { data, loading, error, refresh } = useRecordHistoryData({
    scope,
    defaultErrorMessage: t('native.n69fbef700e1d'),
    async fetcher(signal) {
      // No request goes out while the filters wait. The waiting state is part of the scope, so the
      // end of the wait gives another scope than the one this empty list was returned under.
      if (isWaiting) return NONE;
      // The limit and best_only follow the spread, so they win over fields of the same name in the
      // query.
      const wanted = { ...query, limit, best_only: true };
      const answer = await ApiService.getRecordHistory(userId, wanted, { signal });
      // Both filters run after the server has applied the limit, so fewer records may be left than
      // were asked for: of 15 in the answer, two without a value in this metric leave 13 at the
      // most.
      return recordsForProgressMetric(answerList(answer), category === 'pace').filter(
        (record) => recordValue(record, metric) !== null,
      );
    },
  });
  // A failure stands above the content and doesn't replace it, so the filters stay within reach
  // and the user can change them as well as retry.
  return (
    <SafeArea style={{ backgroundColor: theme.surface }}>
      <RecordPageBackdrop category={category} />
      <Header navigation={navigation} />
      <DSGlassToneProvider tone="frost" lightFrost>
        <LoadingContent
          // Under another athlete's name nothing of the one before stays.
          key={userId}
          fill
          loading={loading}
          renderContent={() => (
            <>
              {error && <LoadFailure onRetry={refresh}>{error}</LoadFailure>}
              <EnterOnce id="records">
                <Content userId={userId} filters={filters} scope={scope} found={data} />
              </EnterOnce>
            </>
          )}
        />
      </DSGlassToneProvider>
    </SafeArea>
  );
}

interface ContentProps {
  userId: number;
  filters: RecordFilters;
  scope: string;
  /** Nothing while nobody knows whether there are any. */
  found: readonly PeakRecord[] | undefined;
}

/** The sport that the figures are of. */
const sportName = ({ category, sport }: RecordFilters): string =>
  category === 'heart_rate' ? labelOf(sportChoices(), sport) : t(`records.sports.${category}`);

/**
 * A value that isn't among the choices gives an empty label, not an error.
 */
const labelOf = (choices: readonly SelectFieldOption[], chosen: string): string =>
  choices.find(({ value }) => value === chosen)?.label ?? '';

/**
 * Holds the selection and the scrolling. It gets the filters from its parent, so the bar changes
 * the same filters that the request is made from.
 */
function Content({ userId, filters, scope, found }: ContentProps) {
  // The hooks and the ranking need a list, so unknown counts as empty for them. The chart still
  // gets `found` itself, and the effort section waits for it, because an empty list there would
  // say that there are no efforts before anyone knows.
  const records = found ?? NONE;
  const { today, metric, metricType, sportId, peakType, range, query } = filters;
  const rangeLabel = labelOf(rangeChoices(today), range);
  const { selectedRecord, selectRecord } = useRecordSelection(records, scope);
  const scroll = useRef<ScrollViewInstance>(null);
  const section = useRef<HostInstance>(null);
  const selectedId = selectedRecord?.id;
  // Goes by the id and not by the record, so a new list with the same effort selected doesn't
  // scroll the page again. Closing the effort leaves the page where it is.
  useEffect(() => {
    if (selectedId === undefined) return undefined;
    // The scroll waits for the next frame, when the newly shown card can have its place in the
    // layout. Another selection or leaving the page cancels a frame that is still due.
    const frame = requestAnimationFrame(() => revealField(scroll.current, section.current));
    return () => cancelAnimationFrame(frame);
  }, [selectedId]);

  // Without records there is no best one, and the summary below gets null as its value.
  const best = bestRecord(records, metric);
  // Serves twice: as the React key it gives the summary a fresh state for another user, length,
  // metric or sport, and it names the stored goal. The range isn't in it, so one goal holds for
  // all ranges. Other parts or another order would look for saved goals under new names.
  const key = [userId, peakType, metricType, sportId].join(':');
  return (
    <FormScrollView
      ref={scroll}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={pageContent}
    >
      <View style={styles.words}>
        <Heading style={styles.title}>{t('records.title')}</Heading>
        <ChartText kind="mediumLoose" tone="muted">
          {t('records.subtitle')}
        </ChartText>
      </View>
      <RecordFilterBar filters={filters} />
      <RecordChartCard
        filters={filters}
        found={found}
        selectedId={selectedId}
        rangeLabel={rangeLabel}
        onSelect={selectRecord}
      />
      <View ref={section}>
        {found && (
          <SelectedEffort
            userId={userId}
            metric={metric}
            records={records}
            selected={selectedRecord}
            onClose={() => selectRecord(null)}
          />
        )}
      </View>
      <RecordProgressSummary
        key={key}
        storageKey={`record-goal:${key}`}
        metric={metric}
        value={best ? recordValue(best, metric) : null}
        previousValue={best?.previous_value}
        secondaryValue={otherPower(best, metric)}
        interval={peakLengthName(peakType)}
        isMaximum={peakType.endsWith('max')}
        scope={`${rangeLabel} · ${sportName(filters)}`}
      />
      {!filters.isWaiting && (
        <RecordComparisonCard
          userId={userId}
          params={{
            peak_type: peakType,
            metric_type: metricType,
            start_date: query.start_date,
            end_date: query.end_date,
            workout_type_id: query.workout_type_id,
          }}
          interval={peakLengthName(peakType)}
          rangeLabel={rangeLabel}
        />
      )}
    </FormScrollView>
  );
}

const styles = StyleSheet.create({
  words: { gap: 4 },
  title: { fontSize: 22, lineHeight: 36 },
});
