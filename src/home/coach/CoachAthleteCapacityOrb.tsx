/*
 * Draws a percentage as a glass ball with liquid standing at the matching height and the number
 * written over it. The value is turned once into a fill share and a colour, and the text, the
 * water level and the tint all follow from these two. Gradients and the clip are defined first and
 * then referred to by ids that belong to this one drawing. The outer view speaks for the whole, as
 * an image with a label, while the SVG is hidden from assistive technology.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, {
  Circle,
  ClipPath,
  Defs,
  Ellipse,
  G,
  LinearGradient,
  Path,
  RadialGradient,
  Rect,
  Stop,
} from 'react-native-svg';
import { GlassGradient, Liquid } from '#/charts/render/orb/liquid';
import { formOrbColor, formOrbFill } from '#/charts/render/orb/orbLevels';
import { useDrawingId } from '#/design/kit/drawing';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';

/**
 * In units of the 360-unit view box, not in points: at the 64-point size below, one unit is about
 * 0.18 points, so the ball's radius is about 26 points.
 */
const RADIUS = 145.8;
/**
 * Spread into every circle of the ball so they stay concentric. A prop written after the spread
 * wins, which is how the halo gets its radius of 158.
 */
const BODY = { cx: 180, cy: 169.2, r: RADIUS };
const LEFT = BODY.cx - RADIUS;
/**
 * The liquid's level is measured down from here. A fill of 0.25 gives 23.4 + 291.6 × 0.75 = 242.1,
 * and a higher fill gives a smaller y.
 */
const TOP = BODY.cy - RADIUS;
const WHITE = '#FFFFFF';

interface CoachAthleteCapacityOrbProps {
  /** The athlete's form. */
  value?: number | null;
}

/** How much training an athlete would take today, small enough for a row of the roster. */
export const CoachAthleteCapacityOrb = memo(({ value }: CoachAthleteCapacityOrbProps) => {
  // Prefixes each gradient and clip id. A roster shows many orbs, and where they share one
  // document, equal ids would let one orb take another's colours.
  const id = useDrawingId();
  const use = (name: string) => `url(#${id}${name})`;
  // Null means there is nothing to show, which differs from 0: null writes the missing sign, 0
  // writes 0%. Neither draws water.
  const fill = formOrbFill(value);
  const color = formOrbColor(value);
  // Strength of the tint over the whole ball: 0 from half full upwards, 0.5 at a fill of 0.25 and
  // 1 at 0. The 0.25 case is painted with an opacity of 0.32 × 0.5 = 0.16.
  const tired = fill === null ? 0 : clamp(1 - 2 * fill, 0, 1);
  const text = fill === null ? MISSING : `${Math.round(fill * 100)}%`;
  // Later shapes cover earlier ones, so the rim comes last. A full ball gets a plain rectangle,
  // cut round by the clip. Otherwise the wave's amplitude is at most half the distance from the
  // level to the nearer end of the ball: at a fill of 0.1 it is 14.58, with 29.16 below the level.
  return (
    <View
      testID="coach-athlete-capacity-orb"
      accessible
      accessibilityRole="image"
      accessibilityLabel={`${t('home.formHero.capacity')}: ${text}`}
      style={styles.orb}
    >
      <View aria-hidden style={StyleSheet.absoluteFill}>
        <Svg width="100%" height="100%" viewBox="0 0 360 360">
          <Defs>
            <GlassGradient id={`${id}body`} />
            <LinearGradient id={`${id}water`} x1="0" y1="0" x2="0" y2="1">
              <Stop offset={0} stopColor={color} stopOpacity={0.78} />
              <Stop offset={0.6} stopColor={color} stopOpacity={0.94} />
              <Stop offset={1} stopColor={color} />
            </LinearGradient>
            <LinearGradient id={`${id}reflection`} x1="0" y1="0" x2="1" y2="1">
              <Stop offset={0} stopColor={WHITE} stopOpacity={0.48} />
              <Stop offset={0.45} stopColor={WHITE} stopOpacity={0} />
              <Stop offset={1} stopColor={WHITE} stopOpacity={0.12} />
            </LinearGradient>
            <RadialGradient id={`${id}rim`} cx="50%" cy="50%" r="50%">
              <Stop offset={0.88} stopColor={WHITE} stopOpacity={0} />
              <Stop offset={0.97} stopColor={WHITE} stopOpacity={0.65} />
              <Stop offset={1} stopColor={WHITE} stopOpacity={0} />
            </RadialGradient>
            <LinearGradient id={`${id}edge`} x1="0" y1="0" x2="1" y2="1">
              <Stop offset={0} stopColor={WHITE} stopOpacity={0.88} />
              <Stop offset={0.55} stopColor={WHITE} stopOpacity={0} />
              <Stop offset={1} stopColor={WHITE} stopOpacity={0.65} />
            </LinearGradient>
            <ClipPath id={`${id}clip`}>
              <Circle {...BODY} />
            </ClipPath>
          </Defs>
          <Circle {...BODY} r={158} fill={color} fillOpacity={0.08} />
          <Ellipse cx={180} cy={320.4} rx={102.6} ry={12.6} fill={color} fillOpacity={0.18} />
          <Circle {...BODY} fill={use('body')} />
          <G clipPath={use('clip')}>
            {tired > 0 && <Circle {...BODY} fill={color} fillOpacity={0.32 * tired} />}
            {fill === 1 && (
              <Rect x={LEFT} y={TOP} width={2 * RADIUS} height={2 * RADIUS} fill={use('water')} />
            )}
            {fill !== null && fill > 0 && fill < 1 && (
              <Liquid
                level={TOP + 2 * RADIUS * (1 - fill)}
                amplitude={Math.min(24, RADIUS * Math.min(fill, 1 - fill))}
                back={{ amplitude: 0.7, opacity: 0.4 }}
                edge={{ width: 1.5, opacity: 0.6 }}
                color={color}
                water={`${id}water`}
              />
            )}
            <Circle {...BODY} fill={use('reflection')} />
            <Arc d="M 65 98 A 132 132 0 0 1 225 39" opacity={0.7} width={7} />
            <Arc d="M 308 130 A 133 133 0 0 1 299 235" opacity={0.3} width={2} />
          </G>
          <Circle {...BODY} fill={use('rim')} stroke={use('edge')} strokeWidth={2.5} />
        </Svg>
      </View>
      <View style={styles.middle}>
        <DataText
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.75}
          maxFontSizeMultiplier={1.1}
          style={styles.text}
        >
          {text}
        </DataText>
      </View>
    </View>
  );
});

/**
 * A highlight on the glass. SVG fills a path by default, so without the explicit none the arc
 * would become a solid shape.
 */
const Arc = ({ d, opacity, width }: { d: string; opacity: number; width: number }) => (
  <Path
    d={d}
    fill="none"
    stroke={WHITE}
    strokeOpacity={opacity}
    strokeWidth={width}
    strokeLinecap="round"
  />
);

/**
 * The 4 points at the bottom put the text's centre at 30, where the ball's centre lies too: 169.2
 * of 360 units is about 30 of 64 points. The override has to follow the spread.
 */
const styles = StyleSheet.create({
  orb: { width: 64, height: 64, flexShrink: 0 },
  middle: {
    ...StyleSheet.absoluteFill,
    bottom: 4,
    paddingHorizontal: 5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  text: {
    fontFamily: xeltoFonts.numberBold,
    fontSize: 16,
    lineHeight: 21,
    color: '#202620',
    textAlign: 'center',
  },
});
