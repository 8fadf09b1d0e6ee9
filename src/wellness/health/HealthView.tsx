/*
 * Draws the health screen as one list, with the pickers, the notices and the newest value in its
 * header and a row for each day below. The window and the stored choices come in as props; only
 * the metric and whether the curve is being touched are kept here. Each render narrows the loaded
 * series to the sources of the metric and then to one of them, which feeds the card, the unit and
 * the rows.
 */
import { memo, type ReactNode, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { ChartName } from '#/charts/render/touch/chartName';
import { DSButton } from '#/design/controls/DSButton';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { contentColumn } from '#/design/layout';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { dayCount } from '#/locale/dayCount';
import { addDays, daysText, dayText, type ServerDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { type Navigator, navigate } from '#/shell/navigation/navigate';
import { pageContent } from '#/shell/page/pageContent';
import {
  type HealthMetric,
  healthMetrics,
  healthSources,
  healthValue,
  healthWindow,
  selectedHealthSource,
} from './healthMetrics';
import type { HealthPoint } from './healthTrends';
import { LatestCard } from './LatestCard';
import { SourcePicker } from './SourcePicker';
import { unitLabel } from './seriesNames';
import type { HealthHistoryState } from './useHealthHistory';

const WINDOWS = [7, 30, 90] as const;

interface HealthViewProps extends HealthHistoryState {
  days: number;
  setDays: (days: number) => void;
  /**
   * Belongs to the window itself: 7 days that end on 10 March begin on 4 March.
   */
  lastDay: ServerDay;
  /** Days to come count as today. */
  setLastDay: (day: ServerDay) => void;
  navigation: Navigator;
  onBack: () => void;
}

/** One metric of the health history: where it comes from, its newest value, and each day's. */
export function HealthView({
  data,
  loading,
  error,
  saveError,
  preferencesReady,
  preferences,
  choose,
  refresh,
  days,
  setDays,
  lastDay,
  setLastDay,
  navigation,
  onBack,
}: HealthViewProps) {
  const theme = useXeltoTheme();
  // The result isn't used; the call makes the screen follow the language, which the plain function
  // t can't do by itself.
  useLocale();
  const today = useToday();
  const [metric, setMetric] = useState<HealthMetric>('pulse');
  const [scrubbing, setScrubbing] = useState(false);

  const sources = healthSources(data?.series ?? [], metric);
  const chosen = preferences[metric];
  // Before the stored choices are known, the first source would appear and then give way to the
  // chosen one. A chosen id without data gives undefined as well, so the card and the rows stay
  // away and the picker says why.
  const series = preferencesReady ? selectedHealthSource(sources, chosen) : undefined;
  // Worked out from the same two values as the request, so the dates in the header and the ends of
  // the curve match what was asked for.
  const shown = healthWindow(days, lastDay);
  // A step is as long as the window, so neighbouring windows neither overlap nor leave a gap: 30
  // days that end on 5 May are preceded by 30 that end on 5 April.
  const move = (step: 1 | -1) => setLastDay(addDays(lastDay, step * days));
  const manageConnections = () => {
    // Connections open directly where this navigator has such a route, otherwise by way of
    // 'setting'. A navigator without getState counts as having none.
    const here = navigation.getState?.()?.routeNames?.includes('connections');
    navigate(navigation, 'connections', undefined, here ? undefined : 'setting');
  };
  const muted = [styles.text, { color: theme.textMuted }];

  // Kept as an element: a component defined in here would be a new type on each render, and the
  // list would mount the whole header again. The picker and the card depend on the data and not on
  // loading or error, so older values stay visible during a refresh and after a failed one. The
  // empty notice waits until loading, errors and the stored choices are all out of the way.
  const header = (
    <View style={styles.header}>
      <SectionHero wide section="charts" contentStyle={styles.titles}>
        <Heading ofScreen style={styles.title}>
          {t('health.title')}
        </Heading>
        <DataText style={muted}>{t('health.subtitle')}</DataText>
      </SectionHero>
      <DSSegmented
        scrollable
        accessibilityLabel={t('health.title')}
        options={healthMetrics.map((value) => ({ value, label: t(`health.metrics.${value}`) }))}
        value={metric}
        onChange={(next) => {
          setMetric(next);
          // The curve can disappear with its metric before it reports the end of a touch, and a
          // value left at true would keep the list from scrolling.
          setScrubbing(false);
        }}
      />
      <DSSegmented
        appearance="pill"
        accessibilityLabel={t('health.range')}
        options={WINDOWS.map((value) => ({ value, label: dayCount(value) }))}
        value={days}
        onChange={setDays}
      />
      <Row style={styles.ends}>
        <DSButton variant="ghost" size="sm" label={t('health.previous')} onPress={() => move(-1)} />
        <DSButton
          variant="ghost"
          size="sm"
          label={t('health.next')}
          disabled={lastDay >= today}
          onPress={() => move(1)}
        />
      </Row>
      <DataText calendar testID="health-window" style={[muted, styles.centred]}>
        {daysText(shown.from, shown.to)}
      </DataText>
      {saveError && (
        <DataText accessibilityRole="alert" style={[styles.text, { color: theme.errorText }]}>
          {t('health.saveError')}
        </DataText>
      )}
      {loading && (
        <Row style={styles.loading}>
          <NmActivityIndicator color={theme.accent} />
          <DataText live style={muted}>
            {t('health.loading')}
          </DataText>
        </Row>
      )}
      {error && (
        <Notice>
          <DataText accessibilityRole="alert" style={[styles.text, { color: theme.errorText }]}>
            {t('health.error')}
          </DataText>
          <DSButton size="sm" label={t('health.retry')} onPress={refresh} />
        </Notice>
      )}
      {!loading && !error && preferencesReady && sources.length === 0 && (
        <Notice>
          <Heading style={styles.heading}>{t('health.empty')}</Heading>
          <DataText style={muted}>{t('health.emptyHint')}</DataText>
          <DSButton size="sm" label={t('health.connections')} onPress={manageConnections} />
        </Notice>
      )}
      {sources.length > 0 && (
        <SourcePicker
          sources={sources}
          chosen={chosen}
          shown={series}
          onChoose={(id) => {
            // Another source mounts a new plot, because the id is part of its key, so the touch is
            // ended here too.
            choose(metric, id);
            setScrubbing(false);
          }}
        />
      )}
      {series && (
        <ChartName value={t(`health.metrics.${metric}`)}>
          <LatestCard series={series} shown={shown} onScrub={setScrubbing} />
          <Row style={styles.ends}>
            <Heading style={styles.heading}>{t('health.history')}</Heading>
            <DataText style={muted}>{unitLabel(series)}</DataText>
          </Row>
        </ChartName>
      )}
    </View>
  );

  // The points are copied before they are reversed, since reverse would otherwise turn round the
  // loaded series, which the card also reads. Dates serve as row keys and must be unique within a
  // series. Without a series the list has no rows but still shows its header. Scrolling is off
  // during a touch on the curve, so that the list doesn't take over the gesture.
  return (
    <View style={styles.fill}>
      <Row ref={wayOut} style={[styles.ends, styles.bar]}>
        <DSButton variant="ghost" size="sm" label={t('health.back')} onPress={onBack} />
        <DSButton
          variant="ghost"
          size="sm"
          label={t('health.refresh')}
          disabled={loading}
          onPress={refresh}
        />
      </Row>
      <FlatList
        data={series && [...series.points].reverse()}
        keyExtractor={({ date }) => date}
        renderItem={({ item }) => <DayRow point={item} unit={series?.unit ?? ''} />}
        ListHeaderComponent={header}
        initialNumToRender={12}
        maxToRenderPerBatch={12}
        scrollEnabled={!scrubbing}
        refreshing={loading}
        onRefresh={refresh}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[pageContent, styles.list]}
      />
    </View>
  );
}

/**
 * Gives the error and the empty state the same raised surface for their text and button.
 */
function Notice({ children }: { children: ReactNode }) {
  const theme = useXeltoTheme();
  return (
    <DSGlassSurface style={[styles.notice, { backgroundColor: theme.surfaceRaised }]}>
      {children}
    </DSGlassSurface>
  );
}

interface DayRowProps {
  point: HealthPoint;
  unit: string;
}

/**
 * The reversed copy holds the same point objects, so a touch on the curve renders the screen again
 * but not the rows.
 */
const DayRow = memo(function DayRow({ point, unit }: DayRowProps) {
  // Needed in each row, because memo skips a row with the same point and unit even when the
  // language has changed.
  useLocale();
  const theme = useXeltoTheme();
  // A day with a null value keeps its row, with a dash for the value and the word for missing
  // beneath; a measured 0 shows its number of samples instead.
  const { date, value, sample_count } = point;
  return (
    <Row testID="health-day" style={[styles.day, { borderTopColor: theme.hairline }]}>
      <View style={styles.words}>
        <DataText calendar kind="large">
          {dayText(date)}
        </DataText>
        <DataText style={[styles.text, { color: theme.textMuted }]}>
          {value === null ? t('health.missing') : `${sample_count} ${t('health.samples')}`}
        </DataText>
      </View>
      <DataText style={[styles.value, { color: theme.text, fontFamily: theme.fontBold }]}>
        {healthValue(value, unit)}
      </DataText>
    </Row>
  );
});

const styles = StyleSheet.create({
  fill: { flex: 1 },
  list: { gap: 0 },
  header: { gap: 16 },
  ends: { flexWrap: 'wrap', justifyContent: 'space-between', gap: 12 },
  bar: { ...contentColumn, paddingHorizontal: 16, paddingVertical: 8 },
  titles: { gap: 2 },
  title: { fontSize: 24, lineHeight: 38 },
  heading: { flexShrink: 1, fontSize: 16, lineHeight: 26 },
  text: { fontSize: 13, lineHeight: 22 },
  centred: { textAlign: 'center' },
  loading: { gap: 10, justifyContent: 'center' },
  notice: { gap: 10, padding: 16, borderRadius: 20, alignItems: 'stretch' },
  day: {
    minHeight: 70,
    gap: 12,
    paddingVertical: 10,
    justifyContent: 'space-between',
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  words: { flex: 1, minWidth: 0, gap: 2 },
  value: { fontSize: 18, lineHeight: 28 },
});
