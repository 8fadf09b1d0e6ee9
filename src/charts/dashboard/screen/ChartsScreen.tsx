/*
 * Draws a dashboard of cards or the single chart of a trend for one user, and a short message
 * where there is no user. The chosen range goes into useCharts; the charts, the range they answer,
 * the loading state and any error come back and feed the cards, the status line and the insights.
 * The layout turns the charts into the items to show. Settings, recalculation and workouts open as
 * sheets beside the page, and a saved setting reloads the charts through the loader that refresh
 * and retry use too.
 */
import { type ComponentProps, type ComponentType, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { getHttpStatus } from '#/backend/http/errors';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import { useAppSelector } from '#/backend/store/store';
import type { ChartEntry, Id } from '#/backend/types';
import { NmLoadingOverlay } from '#/design/sheets/NmLoadingOverlay';
import { DataText } from '#/design/text/DataText';
import { t } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { useAnswer } from '#/shell/requests/useAnswer';
import { allTemplates, extractAvailableCharts } from '../data/chartLists';
import { withNewestSetting } from '../data/savedSettings';
import { useCharts } from '../data/useCharts';
import type { DedicatedMetric } from '../dedicated/athleteCharts';
import { PerformanceInsightWidgets } from '../insights/PerformanceInsightWidgets';
import { chartKey } from '../layout/items';
import { useDashboardLayout } from '../layout/useDashboardLayout';
import { ChartLibraryModal } from '../library/ChartLibraryModal';
import { ChartDateRangeControls } from '../range/ChartDateRangeControls';
import { usualRange } from '../range/ranges';
import { useChartSheets } from '../settings/useChartSheets';
import type { PowerPreview } from '../workouts/PeakWorkoutSheet';
import { useChartWorkouts } from '../workouts/useChartWorkouts';
import { ChartCards } from './ChartCards';
import { ChartStatus } from './ChartStatus';
import { ChartsHead } from './ChartsHead';
import { NoCharts } from './NoCharts';

/** What the charts draw of features that are built upon them. */
export interface ChartInserts {
  AnnualPlan: ComponentType<{ userId: Id; onCreatePlan: () => void }>;
  PowerPreview: PowerPreview;
}

interface ChartsScreenProps {
  inserts: ChartInserts;
  /** Whose charts are shown; nobody's without one. */
  chartUserId?: number | null;
  /** Shows the one chart of a trend in place of the dashboard. */
  dedicatedMetric?: DedicatedMetric;
  background?: string;
}

/** A trend has a bar with its name and the way back, the dashboard the main header. */
function frameOf(metric: DedicatedMetric | undefined): ComponentProps<typeof Page> {
  // An empty object leaves Page at its defaults, header included. Apart from metrics, the title's
  // key is built from the metric's name, so a new metric needs its own text under athleteTrends.
  if (!metric) return {};
  const title = t(metric === 'metrics' ? 'charts.metricTrends' : `athleteTrends.${metric}`);
  return { header: false, title };
}

/** The dashboard of charts, or the chart of one trend. */
export function ChartsScreen({
  inserts,
  chartUserId,
  dedicatedMetric,
  background,
}: ChartsScreenProps) {
  // Charts is a component of its own so that its hooks run only with a real id; null, undefined
  // and 0 all end in the message below.
  if (chartUserId) {
    return (
      <Charts
        inserts={inserts}
        background={background}
        userId={chartUserId}
        metric={dedicatedMetric}
      />
    );
  }
  // The head gets no onLibrary here and so shows no library button: there is no dashboard to add
  // to.
  return (
    <Page
      {...frameOf(dedicatedMetric)}
      background={background}
      top={!dedicatedMetric && <ChartsHead background={background} />}
    >
      <DataText kind="title" tone="muted" bold style={styles.nobody}>
        {t('native.nbbeac04f2381')}
      </DataText>
    </Page>
  );
}

/** Why the server doesn't take the range, in its own words. */
const refusal = (error: unknown): string | undefined =>
  getHttpStatus(error) === 422 ? extractApiErrorMessage(error, '') || undefined : undefined;

interface ChartsProps {
  inserts: ChartInserts;
  userId: number;
  metric?: DedicatedMetric;
  background?: string;
}

/**
 * Two ranges are in play: `chosen` is what the controls show, `answered` is what useCharts reports
 * for the charts at hand. Cards, insights and sheets take their dates from `answered`, because the
 * two can differ while a new range loads or after it has failed.
 */
function Charts({ inserts, userId, metric, background }: ChartsProps) {
  const { AnnualPlan, PowerPreview } = inserts;
  const { navigation } = useScreen();
  // The layout belongs to whoever is signed in, so a coach keeps one arrangement across athletes.
  // The shown user's id stands in until the profile is known.
  const ownerId = useAppSelector(({ Me }) => Me?.user?.id) ?? userId;
  const [chosen, setChosen] = useState(usualRange);
  const [refreshing, setRefreshing] = useState(false);
  const [libraryOpen, setLibraryOpen] = useState(false);
  const shown = useCharts({ userId, metric }, chosen);
  const { charts, answered, readAt, loading, error, fault, loader } = shown;
  const layout = useDashboardLayout(ownerId);
  const workouts = useChartWorkouts(userId, PowerPreview);
  const sheets = useChartSheets({
    userId,
    metric,
    chosen,
    dateRange: answered.dates,
    onChosen: setChosen,
    onSaved: () => void loader.load(undefined, true),
  });
  // The layout's items and both sheets take entries through this, so that a setting saved since
  // the charts were read isn't replaced by the older one.
  const newest = (entry: ChartEntry) => withNewestSetting(entry, readAt);
  const allItems = layout.itemsOf(charts.map(newest));
  // A trend shows charts only; the insight cards have keys without this prefix.
  const items = metric ? allItems.filter(({ key }) => key.startsWith('chart:')) : allItems;

  // `refreshing` is kept apart from `loading` so that the pull indicator turns only for the user's
  // own pull, not for each load.
  const refresh = async () => {
    setRefreshing(true);
    await loader.load(undefined, true);
    setRefreshing(false);
  };
  // `ask` is undefined while the library is closed, so the templates aren't wanted before it
  // opens.
  const templates = useAnswer({
    ask: libraryOpen ? 'templates' : undefined,
    about: 'templates',
    read: async () => extractAvailableCharts(allTemplates(await ApiService.getDefaultCharts())),
  });
  const openLibrary = () => setLibraryOpen(true);
  // The library knows items by key. It closes before the settings open, so the two never stand
  // over each other. A key without a chart, such as that of an insight, changes nothing and leaves
  // the library open.
  const configure = (key: string) => {
    const entry = charts.find((chart) => chartKey(chart) === key);
    if (!entry) return;
    setLibraryOpen(false);
    sheets.openSettings(newest(entry));
  };
  // Decides where a failure is told: with no charts the whole page shows it, otherwise the status
  // line does and the earlier charts stay. Insights don't count as charts here.
  const isEmpty = charts.length === 0;
  // No loader of the page's: under it would stay the charts of the athlete before.
  const nothing = metric ? undefined : <NoCharts onLibrary={openLibrary} />;
  // Used only when there are no items at all; while insights are shown, the list isn't empty.
  const empty = loading ? (
    <View style={styles.loading}>
      <NmLoadingOverlay variant="inline" />
    </View>
  ) : (
    nothing
  );
  // Each change replaces one field and keeps the rest. Going from custom days to 30 leaves
  // customStart and customEnd as they were, so they are still there when the user returns to the
  // custom choice.
  const controls = (part: 'presets' | 'custom') => (
    <ChartDateRangeControls
      {...chosen}
      part={part}
      onRangeChange={(range) => setChosen({ ...chosen, range })}
      onCustomStartChange={(customStart) => setChosen({ ...chosen, customStart })}
      onCustomEndChange={(customEnd) => setChosen({ ...chosen, customEnd })}
    />
  );
  // A function rather than an element, because on the dashboard PerformanceInsightWidgets calls it
  // with the insight cards, while a trend calls it without any. A trend also passes no onRemove,
  // which takes the removal away from its card.
  const cards = (insights?: ComponentProps<typeof ChartCards>['insights']) => (
    <ChartCards
      items={items}
      charts={charts}
      insights={insights}
      refreshing={refreshing}
      range={answered.range}
      dateRange={answered.dates}
      periodicData={shown.periodicData}
      onRefresh={() => void refresh()}
      onDatePress={(start, end) => void workouts.openDate(start, end)}
      onPowerProfileChange={workouts.openPeak}
      onSettings={(entry) => sheets.openSettings(newest(entry))}
      onRecalculate={(entry) => sheets.openRecalculation(newest(entry))}
      onRemove={metric ? undefined : (entry) => void loader.remove(entry.chart_id)}
      // Nothing is asked for before the range makes sense.
      empty={fault ? undefined : empty}
    />
  );
  return (
    <>
      <Page
        {...frameOf(metric)}
        whose={userId}
        background={background}
        scroll={false}
        error={isEmpty ? error : undefined}
        tryAgain={() => void loader.load()}
        top={
          <>
            {!metric && <ChartsHead background={background} onLibrary={openLibrary} />}
            <View style={styles.range}>
              {controls('presets')}
              {controls('custom')}
              <ChartStatus
                loading={loading && items.length > 0}
                fault={fault ?? (isEmpty ? undefined : refusal(error))}
                error={isEmpty ? undefined : error}
                onRetry={() => void loader.load()}
              />
            </View>
          </>
        }
      >
        {metric ? (
          cards()
        ) : (
          <PerformanceInsightWidgets
            userId={userId}
            startDate={answered.dates.start}
            endDate={answered.dates.end}
            enabledInsights={layout.enabledInsights}
            powerDurationEnabled={false}
            annualPlan={
              <AnnualPlan userId={userId} onCreatePlan={() => navigation.navigate('atp')} />
            }
            renderCards={cards}
          />
        )}
      </Page>
      {workouts.sheets}
      {sheets.sheets}
      {!metric && (
        <ChartLibraryModal
          visible={libraryOpen}
          templates={templates}
          layoutItems={items}
          adding={shown.adding}
          onAdd={loader.add}
          onAddInsight={(type) => layout.setInsightEnabled(type, true)}
          onRemoveInsight={(type) => layout.setInsightEnabled(type, false)}
          onConfigure={configure}
          onSaveOrder={layout.saveLayout}
          onClose={() => setLibraryOpen(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  loading: { height: 240 },
  nobody: { padding: 32, textAlign: 'center' },
  range: { gap: 8, paddingHorizontal: 16, paddingTop: 8 },
});
