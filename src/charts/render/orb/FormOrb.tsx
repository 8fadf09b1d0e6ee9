/*
 * Draws the form of a day as a glass filled with liquid and the fitness as a small bubble at its
 * side. `value` becomes a share that sets the level, the waves and the large percentage; `fitness`
 * becomes a number that sets the bubble and its text. The layers depend on their order: glass,
 * liquid, shine, then the texts, with the bubble over all of them. For a screen reader the whole
 * is one image, described by `formOrbFigures` and a sentence about the fitness.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { useDrawingId } from '#/design/kit/drawing';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useAppActive } from '#/shell/requests/useAppActive';
import { amountOf } from '#/workout-model/numbers';
import { LiquidOrbSurface } from './LiquidOrbSurface';
import { GlassGradient } from './liquid';
import { FULL_FITNESS, formOrbColor, formOrbFill, formOrbFitnessFill } from './orbLevels';

interface FormOrbProps {
  /** The form of the day. */
  value?: number | null;
  /** The fitness of the day, as the server sent it. */
  fitness?: number | string | null;
  /**
   * Width and height of the whole orb; glass, bubble and offsets are shares of it.
   */
  size?: number;
  /** The screen around it is seen: the liquid may move. */
  active?: boolean;
  /** Where a button around it says its figures. */
  'aria-hidden'?: boolean;
}

/** The size at which the texts have their full height; larger letters would leave the glass. */
const FULL_SIZE = 248;
const LARGEST_LETTERS = 1.15;

/** Of the waves, in units of the drawing: calm where the orb is nearly empty or nearly full. */
const amplitudeOf = (fill: number): number => Math.min(52, 180 * Math.min(fill, 1 - fill));

/**
 * A missing share and an empty one differ: null gives the sign for a missing value, 0 gives "0%".
 * 0.456 becomes "46%", and nothing here caps a share above 1.
 */
const percent = (share: number | null): string =>
  share === null ? MISSING : `${Math.round(share * 100)}%`;

/** What a `FormOrb` shows, in words. */
export const formOrbFigures = (value: FormOrbProps['value'], fitness: FormOrbProps['fitness']) => {
  // Null means there is no usable number, which has to be caught before the division: null divided
  // by a number is 0 and would read as "0%".
  const load = amountOf(fitness);
  return [
    `${t('home.formHero.capacity')}: ${percent(formOrbFill(value))}`,
    `${t('home.formHero.fitness')}: ${percent(load === null ? null : load / FULL_FITNESS)}`,
  ].join(', ');
};

/** How much training today would do, as a glass that is more or less full; fitness beside it. */
export function FormOrb({
  value,
  fitness,
  size = FULL_SIZE,
  active = true,
  'aria-hidden': hidden,
}: FormOrbProps) {
  // The liquid moves only if three things agree: the caller says it is seen, the app is active,
  // and reduced motion is off. Otherwise it is still drawn, but at rest.
  const inFront = useAppActive();
  const still = useReducedMotion();
  // Null and 0 both leave the glass without liquid, though their texts differ. The share also sets
  // the waves: 0.1 gives an amplitude of 18, while 0.5 would give 90 and is held at 52.
  const fill = formOrbFill(value);
  const load = amountOf(fitness);
  const capacityText = percent(fill);
  // Taken straight from the load, while the height of the water in the bubble comes from
  // `formOrbFitnessFill`.
  const fitnessText = percent(load === null ? null : load / FULL_FITNESS);
  const description = t('home.formHero.fitnessLiquidDescription', { value: load ?? MISSING });
  // With 0.81 of the size for the glass, its left offset of 0.095 is half of what remains, so it
  // stands in the middle from side to side.
  const glass = 0.81 * size;
  const bubble = 0.26 * size;
  // Texts shrink with a small orb but don't grow with a large one: at 124 the scale is 0.5 and the
  // 48 of the capacity becomes 24.
  const scale = Math.min(1, size / FULL_SIZE);
  // Without a line height the key is left out altogether, and the text keeps its natural one.
  const fitted = (fontSize: number, lineHeight?: number) => ({
    fontSize: fontSize * scale,
    ...(lineHeight && { lineHeight: lineHeight * scale }),
  });
  return (
    <View aria-hidden={hidden} style={[styles.orb, { width: size, height: size }]}>
      <View
        testID="home-form-orb"
        accessible
        accessibilityRole="image"
        accessibilityLabel={`${formOrbFigures(value, fitness)}. ${description}`}
        style={StyleSheet.absoluteFill}
      >
        <View style={[styles.glass, round(glass), { left: 0.095 * size, top: 0.065 * size }]}>
          <Glass size={glass} />
          {fill !== null && fill > 0 && (
            <View style={StyleSheet.absoluteFill}>
              <LiquidOrbSurface
                diameter={glass}
                fill={fill}
                amplitude={amplitudeOf(fill)}
                color={formOrbColor(value)}
                moving={active && inFront && !still}
              />
            </View>
          )}
          <Shine size={glass} />
          <View style={[StyleSheet.absoluteFill, styles.rim, round(glass)]}>
            <DataText maxFontSizeMultiplier={LARGEST_LETTERS} style={[styles.label, fitted(18)]}>
              {t('home.formHero.capacity')}
            </DataText>
            <DataText
              maxFontSizeMultiplier={LARGEST_LETTERS}
              style={[styles.capacity, fitted(48, 58)]}
            >
              {capacityText}
            </DataText>
          </View>
        </View>
        <View style={[styles.bubble, round(bubble), { top: 0.56 * size }]}>
          <View style={[styles.filled, { height: bubble * (formOrbFitnessFill(fitness) ?? 0) }]} />
          <DataText maxFontSizeMultiplier={LARGEST_LETTERS} style={[styles.fitness, fitted(18)]}>
            {fitnessText}
          </DataText>
          <DataText
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.8}
            maxFontSizeMultiplier={LARGEST_LETTERS}
            style={[styles.small, fitted(9)]}
          >
            {t('home.formHero.fitness')}
          </DataText>
        </View>
      </View>
    </View>
  );
}

/**
 * Half the diameter as radius makes a circle. The rim takes the same diameter as the glass, so
 * that its border follows the edge.
 */
const round = (diameter: number) => ({
  width: diameter,
  height: diameter,
  borderRadius: diameter / 2,
});

/**
 * Drawn in a box of 100 units and scaled to `size`, so the circle touches all four sides at any
 * diameter.
 */
function Glass({ size }: { size: number }) {
  const id = useDrawingId();
  return (
    <Svg width={size} height={size} viewBox="0 0 100 100">
      <Defs>
        <GlassGradient id={id} />
      </Defs>
      <Circle cx={50} cy={50} r={50} fill={`url(#${id})`} />
    </Svg>
  );
}

/**
 * Lies over the liquid but under the texts, so it brightens the water without veiling the figures.
 * The gradient fades to nothing at 0.45 and returns faintly at the far corner. The arc at the
 * upper left stays inside the edge: it is at most about 138 from the middle, and with half its
 * stroke still short of the radius of 145.8.
 */
function Shine({ size }: { size: number }) {
  const id = useDrawingId();
  return (
    <Svg width={size} height={size} viewBox="0 0 291.6 291.6" style={StyleSheet.absoluteFill}>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="1" y2="1">
          <Stop offset={0} stopColor="#FFFFFF" stopOpacity={0.44} />
          <Stop offset={0.45} stopColor="#FFFFFF" stopOpacity={0} />
          <Stop offset={1} stopColor="#FFFFFF" stopOpacity={0.12} />
        </LinearGradient>
      </Defs>
      <Circle cx={145.8} cy={145.8} r={145.8} fill={`url(#${id})`} />
      <Path
        d="M 32 75 A 132 132 0 0 1 191 16"
        fill="none"
        stroke="#FFFFFF"
        strokeOpacity={0.65}
        strokeWidth={7}
        strokeLinecap="round"
      />
    </Svg>
  );
}

/**
 * `glass` and `bubble` hide what overflows, which cuts the square drawing of the liquid and the
 * rectangle of `filled` to circles. `filled` is held at the bottom, so a greater height raises the
 * water: at a size of 248 the bubble is about 64 across, and half full it is about 32 high.
 */
const styles = StyleSheet.create({
  orb: { alignSelf: 'center' },
  glass: { position: 'absolute', overflow: 'hidden' },
  rim: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    borderWidth: 2,
    borderColor: '#FFFFFF77',
  },
  label: { fontFamily: xeltoFonts.bold, color: '#202620', textAlign: 'center' },
  capacity: {
    fontFamily: xeltoFonts.numberBold,
    color: '#202620',
    textAlign: 'center',
  },
  bubble: {
    position: 'absolute',
    right: 0,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: '#E4EEF2',
    borderWidth: 1,
    borderColor: '#5797D8',
  },
  filled: { position: 'absolute', left: 0, right: 0, bottom: 0, backgroundColor: '#72B4E5' },
  fitness: { fontFamily: xeltoFonts.numberBold, color: '#202620' },
  small: { fontFamily: xeltoFonts.bold, color: '#233035', textAlign: 'center' },
});
