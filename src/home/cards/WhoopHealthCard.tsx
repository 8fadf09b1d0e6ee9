/*
 * Lays out one tile for each entry of a fixed table of metrics, whether or not the server sent a
 * reading for it. The table sets order, label and unit; its key picks the reading out of
 * `summary.metrics`, and `Metric` turns that into a value and a unit or into placeholders. The
 * card keeps no state: apart from theme, layout and texts, all it shows comes from `summary`.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { AthleteHomeSnapshot } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { glassMaterial } from '#/design/theme/designTokens';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { shortDayText, timeText } from '#/locale/serverDay';
import { serverTime } from '#/locale/serverTime';
import { t } from '#/locale/translate';
import { HomeOverviewSurface } from '../HomeOverviewSurface';

/**
 * The snapshot may come without this part; the caller has to settle that before rendering the
 * card.
 */
type WhoopHealthSummary = NonNullable<AthleteHomeSnapshot['whoop_health']>;

/** In the order of the tiles, with the keys of their names and units. */
const WHOOP_HEALTH_METRICS = [
  { key: 'recovery_score', label: 'display.s39220ca2599c', unit: '%' },
  { key: 'resting_heart_rate', label: 'display.sdf3c7d573f13', unit: 'home.units.beats' },
  { key: 'spo2', label: 'display.sb156d6ff5ab1', unit: '%' },
  { key: 'skin_temperature', label: 'display.s23e7572afee3', unit: '°C' },
  { key: 'respiratory_rate', label: 'display.sefaa339b90b2', unit: 'home.units.breaths' },
  { key: 'strain', label: 'display.s0dca05acd116', unit: 'home.units.points' },
] as const;

/**
 * Taken from the table, so a unit added there belongs to this type at once. Anything but '%' and
 * '°C' has to be a text key, since `unitText` passes it to `t`.
 */
type Unit = (typeof WHOOP_HEALTH_METRICS)[number]['unit'];

/**
 * The comparison also narrows the type: what is left for `t` are the three 'home.units' keys.
 */
const unitText = (unit: Unit): string => (unit === '%' || unit === '°C' ? unit : t(unit));

/** At most one decimal; what is no number stays as the server wrote it. */
export function formatMetric(value: unknown): string {
  // Null and undefined become an empty text instead of the words 'null' or 'undefined'; a text
  // such as '62' passes unchanged.
  if (typeof value !== 'number') return String(value ?? '');
  // 62 gives '62' and 36.48 gives '36.5'. Whether there is a decimal is decided before rounding,
  // so 13.96 gives '14.0', not '14'.
  return Number.isInteger(value) ? String(value) : value.toFixed(1);
}

/**
 * `||` rather than `??`, so that an empty time text also gives way to the fallback wording.
 */
const updatedAt = (at: string | null | undefined): string =>
  timeText(serverTime(at), shortDayText) || t('native.n3653df4822f3');

/** What a WHOOP band has last told of the body. */
export function WhoopHealthCard({ summary }: { summary: WhoopHealthSummary }) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  const small = [styles.text, { color: theme.textMuted, textAlign }];
  const title = t('native.n73e594e849a4');
  return (
    <HomeOverviewSurface accessibilityLabel={title} testID="whoop-health">
      <Row style={styles.identity}>
        <View style={styles.logo}>
          <Text aria-hidden style={styles.letter}>
            W
          </Text>
        </View>
        <View style={styles.words}>
          <DataText accessibilityRole="header" kind="title" bold>
            {title}
          </DataText>
          <DataText style={small}>{t('native.nd4c3d872b3ad')}</DataText>
        </View>
      </Row>
      <DataText calendar style={small}>
        {t('native.ne2f44b685d96', { p0: updatedAt(summary.latest_at) })}
      </DataText>
      <Row style={styles.grid}>
        {WHOOP_HEALTH_METRICS.map(({ key, label, unit }) => (
          <Metric key={key} label={t(label)} unit={unit} reading={summary.metrics?.[key]} />
        ))}
      </Row>
    </HomeOverviewSurface>
  );
}

interface MetricProps {
  label: string;
  unit: Unit;
  /**
   * The value is unknown because the server may write something other than a number;
   * `formatMetric` sorts that out.
   */
  reading: { value?: unknown } | null | undefined;
}

/**
 * Whether there is a reading decides both the value and the line below it, so a missing one shows
 * no unit beside its placeholder.
 */
function Metric({ label, unit, reading }: MetricProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  // Any theme not named 'dark' gets the light well.
  const well = theme.name === 'dark' ? glassMaterial.smokeScrim : HOME_THEME.light.well;
  const small = [styles.text, { color: theme.textMuted, textAlign }];
  return (
    <View style={[styles.tile, { backgroundColor: well }]}>
      <DataText style={small}>{label}</DataText>
      <DataText style={[styles.value, { color: theme.text, textAlign }]}>
        {reading ? formatMetric(reading.value) : MISSING}
      </DataText>
      <DataText style={small}>{reading ? unitText(unit) : t('native.n0de724605e64')}</DataText>
    </View>
  );
}

/**
 * Two tiles of 48.5% take 97% of a row, and `space-between` turns the remaining 3% into the gap
 * between them. A third doesn't fit and wraps, so six metrics make three rows.
 */
const styles = StyleSheet.create({
  identity: { gap: 12 },
  logo: {
    width: 36,
    height: 36,
    borderRadius: 11,
    backgroundColor: '#171717',
    alignItems: 'center',
    justifyContent: 'center',
  },
  letter: { color: '#FFFFFF', fontSize: 20, lineHeight: 26, fontWeight: '900' },
  words: { flex: 1, minWidth: 0 },
  text: { fontSize: 12, lineHeight: 20 },
  grid: { flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 10 },
  tile: { width: '48.5%', padding: 12, borderRadius: 14 },
  value: { fontFamily: xeltoFonts.numberBold, fontSize: 20, lineHeight: 28 },
});
