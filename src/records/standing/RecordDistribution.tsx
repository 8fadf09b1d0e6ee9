/*
 * Draws the distribution of records as bars, with a line and a speech box at the user's own. The
 * positions of bars, ticks and marker come from `recordDistributionGeometry` in the units of
 * `BOX`, and the `viewBox` scales the drawing to the measured width, font sizes included. Better
 * records are always on the right, so the captions below are kept from left to right in every
 * language. Screen readers get one label for the whole picture.
 */
import { View } from 'react-native';
import Svg, { Circle, G, Line, Path, Rect } from 'react-native-svg';
import { useDrawingWidth } from '#/design/kit/drawing';
import { Row } from '#/design/Row';
import { ChartSvgText, ChartText } from '#/design/text/ChartText';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { serverNumber } from '#/workout-model/numbers';
import { BOX, type RecordComparisonResult, recordDistributionGeometry } from './standingRules';

interface RecordDistributionProps {
  data: RecordComparisonResult;
  /**
   * Written after the user's value and once below the axis; the ticks carry bare values.
   */
  unit: string;
  /**
   * Has to take null because `serverNumber` can return it.
   */
  formatValue: (value: number | null) => string;
}

/** How many athletes have which record, and where the user's stands. */
export function RecordDistribution({ data, unit, formatValue }: RecordDistributionProps) {
  // The hooks come before the early return, since React needs the same ones at every render.
  const theme = useXeltoTheme();
  const [width, onLayout] = useDrawingWidth(BOX.width);
  const geometry = recordDistributionGeometry(data);
  // Without a list of bins, or without a readable own value, minimum or maximum, there is no
  // drawing. The texts around it do not depend on it.
  if (!geometry) return null;

  const { bars, outline, ticks, marker } = geometry;
  const { accentText, hairline, textMuted, onAccent, surfaceRaised } = theme;
  const { left, right, base } = BOX;
  // The box is 112 wide, so 56 to the left centres it on the marker. The limits keep it 3 units
  // inside the width of 360, as 245 + 112 = 357. A marker at 261 puts it at 205, and one at 342
  // stops it at 245 instead of 286.
  const box = clamp(marker - 56, 3, 245);
  // The tip points at the marker but may not leave the box. With markers from 18 to 342 it equals
  // the marker; the limits matter once the margins change.
  const tip = clamp(marker, box + 12, box + 100);
  const anchorOf = (at: number) => {
    // Has to come first, as a single tick is both the first and the last one.
    if (ticks.length === 1) return 'middle';
    // The outer labels grow inwards from their ticks, so long values do not run over the edge of
    // the drawing.
    if (at === 0) return 'start';
    return at === ticks.length - 1 ? 'end' : 'middle';
  };
  const own = `${formatValue(serverNumber(data.own_value))} ${unit}`;
  // The text is centred in the box, not on the marker, for the two part near the edges. `as const`
  // keeps "middle" a literal, as the text's property expects.
  const label = { x: box + 56, textAnchor: 'middle', fill: onAccent } as const;
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={t('standing.distribution')}
      onLayout={onLayout}
    >
      <View aria-hidden>
        <Svg
          width={width}
          height={(width * BOX.height) / BOX.width}
          viewBox={`0 0 ${BOX.width} ${BOX.height}`}
        >
          <Path d={`${outline} Z`} fill={accentText} fillOpacity={0.07} />
          <Path
            d={outline}
            fill="none"
            stroke={accentText}
            strokeOpacity={0.25}
            strokeWidth={1.3}
          />
          {bars.map(({ x, height, width: wide, ahead }) => (
            <Rect
              key={x}
              x={x - wide / 2}
              y={base - height}
              width={wide}
              height={height}
              rx={Math.min(4, height / 2)}
              fill={ahead ? accentText : brandAction.background}
              // On dark cards the two colours are close to each other.
              fillOpacity={ahead && theme.name === 'dark' ? 0.35 : 0.82}
            />
          ))}
          <Line x1={left} x2={right} y1={base} y2={base} stroke={hairline} />
          <Line x1={marker} x2={marker} y1={57} y2={178} stroke={accentText} strokeWidth={2} />
          <Circle
            cx={marker}
            cy={60}
            r={5}
            fill={accentText}
            stroke={surfaceRaised}
            strokeWidth={2}
          />
          <Rect x={box} y={3} width={112} height={43} rx={13} fill={accentText} />
          <Path d={`M${tip - 5} 45H${tip + 5}L${tip} 51Z`} fill={accentText} />
          <ChartSvgText {...label} y={19} fontSize={11} fontFamily={xeltoFonts.bold}>
            {t('standing.you')}
          </ChartSvgText>
          <ChartSvgText
            {...label}
            y={36}
            fontSize={own.length > 12 ? 11 : 13}
            fontFamily={xeltoFonts.numberBold}
          >
            {own}
          </ChartSvgText>
          {ticks.map(({ x, value }, at) => (
            <G key={x}>
              <Line x1={x} x2={x} y1={base} y2={base + 5} stroke={hairline} />
              <ChartSvgText x={x} y={199} fontSize={11} fill={textMuted} textAnchor={anchorOf(at)}>
                {formatValue(value)}
              </ChartSvgText>
            </G>
          ))}
          <ChartSvgText x={180} y={224} fontSize={11} fill={textMuted} textAnchor="middle">
            {unit}
          </ChartSvgText>
        </Svg>
        <Row rtl={false} style={{ justifyContent: 'space-between' }}>
          <ChartText style={{ fontSize: 11, lineHeight: 18, color: textMuted }}>
            {t('standing.lower')}
          </ChartText>
          <ChartText style={{ fontSize: 11, lineHeight: 18, color: accentText }}>
            {t('standing.higher')}
          </ChartText>
        </Row>
      </View>
    </View>
  );
}
