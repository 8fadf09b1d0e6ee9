import { StyleSheet, View } from 'react-native';
import { Path } from 'react-native-svg';
import { ChartFrame } from '#/charts/render/kit/ChartFrame';
import { NoValues } from '#/charts/render/kit/NoValues';
import { straightPath, thinPoints } from '#/charts/render/kit/paths';
import { linearScale } from '#/charts/render/kit/scales';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { useDrawingWidth } from '#/design/kit/drawing';
import { rangeOf } from '#/design/kit/plot';
import { useAppLayout } from '#/design/layout';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';

/** A value with its unit; "—" alone where there is none. */
export function measure(value: unknown, unit: string, decimals = 0): string {
  const number = serverNumber(value);
  return number === null ? MISSING : `${formatMeasure(number, decimals, decimals)} ${unit}`;
}

/** Two figures beside each other, each below its name. */
export function FigureTiles({ figures }: { figures: readonly (readonly [string, string])[] }) {
  const { text, muted, control } = useFeatureColors();
  const { textAlign } = useAppLayout();
  return (
    <Row style={styles.tiles}>
      {figures.map(([name, value]) => (
        <View key={name} style={[styles.tile, { backgroundColor: control }]}>
          <ChartText style={[styles.name, { color: muted, textAlign }]}>{name}</ChartText>
          <ChartText style={[styles.value, { color: text, textAlign }]}>{value}</ChartText>
        </View>
      ))}
    </Row>
  );
}

export const NoFigures = ({ reason }: { reason?: string | null }) => (
  <NoValues>{reason || t('native.n938daa5598b0')}</NoValues>
);

const HEIGHT = 110;
const MARGIN = 8;

/** How values went, without their figures. */
export function MiniLineChart({ values, color }: { values: readonly unknown[]; color: string }) {
  const [width, onLayout] = useDrawingWidth(310);
  const known = values.map(serverNumber).filter((value) => value !== null);
  if (known.length < 2) return <NoValues>{t('native.naf46d29d0a90')}</NoValues>;
  const [low, high] = rangeOf(known);
  const x = linearScale([0, known.length - 1], MARGIN, width - MARGIN);
  const y = linearScale([low, Math.max(high, low + 1)], HEIGHT - MARGIN, MARGIN);
  const points = known.map((value, at) => ({ x: x(at), y: y(value) }));
  return (
    <ChartFrame width={width} onLayout={onLayout} height={HEIGHT}>
      <Path
        d={straightPath(thinPoints(points))}
        fill="none"
        stroke={color}
        strokeWidth={2.2}
        strokeLinejoin="round"
        strokeLinecap="round"
      />
    </ChartFrame>
  );
}

const styles = StyleSheet.create({
  tiles: { flexWrap: 'wrap', gap: 8 },
  tile: { flexGrow: 1, flexBasis: '45%', padding: 10, borderRadius: 12 },
  name: { fontSize: 11, lineHeight: 18 },
  value: { fontSize: 17, lineHeight: 26, fontWeight: '700' },
});
