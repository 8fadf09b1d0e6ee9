import { StyleSheet, View } from 'react-native';
import { ChartNeuCard } from '#/charts/render/card/ChartNeuCard';
import { useChartCardTheme } from '#/charts/render/card/chartCardTheme';
import { chartRadiusSm, useChartTheme } from '#/charts/render/card/chartTheme';
import { Row } from '#/design/Row';
import { rowText, SpokenRow } from '#/design/SpokenRow';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { ChartText } from '#/design/text/ChartText';
import { DataText } from '#/design/text/DataText';
import { useWordTone } from '#/design/theme/wordTone';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import type { ComparisonDeltaRow } from './deltas';
import { useWordColors } from './useWordColors';

interface ComparisonMetricsPanelProps {
  rows: readonly ComparisonDeltaRow[];
  labelA: string;
  labelB: string;
  loading?: boolean;
}

const BETTER = '#16a34a';
const WORSE = '#f97316';

/** How workout A differs from workout B, figure by figure. */
export function ComparisonMetricsPanel({
  rows,
  labelA,
  labelB,
  loading = false,
}: ComparisonMetricsPanelProps) {
  const card = useChartCardTheme();
  const words = useWordColors();
  const { colors } = useChartTheme();
  const content = () => (
    <ChartNeuCard>
      <View>
        <ChartText style={card.eye}>{t('native.n3edfa121ef84')}</ChartText>
        <ChartText accessibilityRole="header" style={card.title}>
          {t('native.nedb47ee96a4f')}
        </ChartText>
      </View>
      <View style={styles.rows}>
        <Row style={styles.labels}>
          <DataText numberOfLines={1} style={[styles.legend, { color: words.a }]}>
            {labelA}
          </DataText>
          <DataText style={[styles.legend, { color: colors.textMuted }]}>
            {t('native.nd120d8f2b96f').trim()}
          </DataText>
          <DataText numberOfLines={1} style={[styles.legend, { color: words.b }]}>
            {labelB}
          </DataText>
        </Row>
        {rows.length === 0 && (
          <DataText style={[styles.legend, { color: colors.textMuted }]}>
            {t('native.nef18b365676d')}
          </DataText>
        )}
        {rows.map((row) => (
          <DeltaRow key={row.key} row={row} />
        ))}
      </View>
    </ChartNeuCard>
  );
  return <LoadingContent loading={loading} renderContent={content} />;
}

function DeltaRow({ row }: { row: ComparisonDeltaRow }) {
  const words = useWordColors();
  const tone = useWordTone();
  const { colors } = useChartTheme();
  const { key, delta, higherIsBetter, valueAFormatted, deltaFormatted } = row;
  const better = delta && delta > 0 === higherIsBetter;
  const color = delta ? tone(better ? BETTER : WORSE, { deep: true }) : colors.textSecondary;
  return (
    <NeumorphicSurface variant="inset" radius={chartRadiusSm}>
      <SpokenRow
        says={rowText(t(`comparison.metrics.${key}`), [
          ['', valueAFormatted],
          [t('native.n22e3800bd437'), deltaFormatted],
        ])}
        style={styles.row}
      >
        <DataText style={[styles.name, { color: colors.text }]}>
          {t(`comparison.metrics.${key}`)}
        </DataText>
        <DataText style={[styles.value, { color: words.a }]}>{valueAFormatted}</DataText>
        <DataText style={[styles.delta, { color }]}>{deltaFormatted}</DataText>
      </SpokenRow>
    </NeumorphicSurface>
  );
}

const styles = StyleSheet.create({
  rows: { gap: 8 },
  labels: { flexWrap: 'wrap', columnGap: 8 },
  legend: { maxWidth: '100%', fontSize: 12, lineHeight: 20 },
  row: { gap: 10, paddingHorizontal: 12, paddingVertical: 9 },
  name: { flex: 1, fontSize: 13, lineHeight: 20 },
  value: { minWidth: 56, fontSize: 13, lineHeight: 20, textAlign: 'left' },
  delta: { minWidth: 72, fontSize: 13, lineHeight: 20, textAlign: 'left' },
});
