/*
 * Supplies the pieces the readiness views are put together from: a translucent panel, a coloured
 * bar with a thumb on it, and a tile that sets a figure beside its icon. The tile is built on the
 * panel and turns into a button only when it is given a handler. Sizes and places come in as
 * props, so the pieces do no scaling or clamping of their own.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Gradient } from '#/platform/Gradient';
import { buildAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { DataText } from '../text/DataText';
import { type AccentTone, accentColor, accentGradient } from '../theme/accents';
import { type XeltoTheme, xeltoFonts, xeltoRadii } from '../theme/tokens';

interface ReadinessGlassCardProps {
  radius?: number;
  /** Of the white fill. */
  alpha?: number;
  /**
   * Applied last, so it can override the radius and the fill.
   */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/**
 * Fades to nothing on its way down. It is drawn before the children and so lies beneath them, and
 * it ignores touches.
 */
const SHEEN = ['rgba(255,255,255,0.12)', 'rgba(255,255,255,0.04)', 'rgba(255,255,255,0)'];

/** A faint panel that looks the same in both themes. */
export const ReadinessGlassCard = ({
  radius = 22,
  alpha = 0.08,
  style,
  children,
}: ReadinessGlassCardProps) => (
  <View
    style={[
      styles.glass,
      { borderRadius: radius, backgroundColor: `rgba(255,255,255,${alpha})` },
      style,
    ]}
  >
    <Gradient direction="down" colors={SHEEN} style={styles.sheen} />
    {children}
  </View>
);

/**
 * Runs from the low end to the high end. The bar copies it before reversing, since reversing this
 * shared array in place would turn the other bars round too.
 */
const SPECTRUM = [
  accentColor('ember'),
  '#FF8C42',
  accentColor('gold'),
  '#3DD68C',
  accentColor('green'),
];

interface SpectrumBarProps {
  /** Written in the thumb. */
  value: number | string;
  /** Of the thumb's middle, in percent of the width from the left. */
  place: number;
  /** The low end lies on the right. */
  mirrored?: boolean;
  height: number;
  /**
   * The top is measured from the top of the bar, and the thumb takes no room in the layout. To
   * centre it, use half the difference in height: a thumb of 28 on a bar of 10 needs -9.
   */
  thumb: { size: number; border: number; top: number; font: number };
  theme: XeltoTheme;
  style?: StyleProp<ViewStyle>;
  /** Under the bar. */
  children: ReactNode;
}

/** From tired to ready, with the athlete's place on it. */
export const SpectrumBar = ({
  value,
  place,
  mirrored = false,
  height,
  thumb,
  theme,
  style,
  children,
}: SpectrumBarProps) => (
  <View style={style}>
    <Gradient
      direction="right"
      colors={mirrored ? [...SPECTRUM].reverse() : SPECTRUM}
      style={{ height, borderRadius: xeltoRadii.pill }}
    />
    <View
      style={[
        styles.thumb,
        {
          left: `${place}%`,
          top: thumb.top,
          width: thumb.size,
          height: thumb.size,
          marginLeft: -thumb.size / 2,
          borderWidth: thumb.border,
          backgroundColor: theme.ink,
        },
      ]}
    >
      <DataText
        numberOfLines={1}
        allowFontScaling={false}
        style={[
          styles.thumbText,
          // Pink can't be read on graphite.
          { fontSize: thumb.font, color: theme.name === 'dark' ? theme.text : PINK },
        ]}
      >
        {value}
      </DataText>
    </View>
    {children}
  </View>
);

interface FigureLook {
  radius: number;
  alpha: number;
  /**
   * Also separates the icon from the text once the text has wrapped below it.
   */
  gap: number;
  padding: readonly [across: number, down: number];
  box: number;
  boxRadius: number;
  label: number;
  /**
   * The font size, which also sets the width the text asks for, 1.8 times as much: 19 asks for
   * 34.2. If that doesn't fit beside the icon, the text wraps below it.
   */
  value: number;
}

interface FigureTileProps {
  label: string;
  value: number | string;
  accent?: AccentTone;
  icon: ReactNode;
  look: FigureLook;
  mirrored?: boolean;
  theme: XeltoTheme;
  /**
   * Without it the tile is no button and gives no press feedback.
   */
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A figure beside its icon. */
export function FigureTile({
  label,
  value,
  accent,
  icon,
  look,
  mirrored = false,
  theme,
  onPress,
  style,
}: FigureTileProps) {
  const [paddingHorizontal, paddingVertical] = look.padding;
  const box = { width: look.box, height: look.box, borderRadius: look.boxRadius };
  const { row, textAlign } = buildAppLayout(mirrored);
  // The caller's style belongs on the outermost element. That is this card when there is no
  // handler; otherwise it goes to the press target, and the card only grows to fill it.
  const tile = (
    <ReadinessGlassCard
      radius={look.radius}
      alpha={look.alpha}
      style={[
        styles.figure,
        { gap: look.gap, paddingHorizontal, paddingVertical },
        row,
        onPress ? styles.fills : style,
      ]}
    >
      <Gradient colors={accentGradient(accent)} style={[styles.box, box]}>
        {icon}
      </Gradient>
      <View style={[styles.texts, { flexBasis: 1.8 * look.value }]}>
        <DataText
          numberOfLines={1}
          adjustsFontSizeToFit
          style={[
            styles.label,
            { fontSize: look.label, lineHeight: look.label * 1.5, color: theme.textSubtle },
            { textAlign },
          ]}
        >
          {label}
        </DataText>
        <DataText
          numberOfLines={1}
          adjustsFontSizeToFit
          allowFontScaling={false}
          style={[
            styles.value,
            { fontSize: look.value, lineHeight: look.value + 3, color: theme.text },
            { textAlign },
          ]}
        >
          {value}
        </DataText>
      </View>
    </ReadinessGlassCard>
  );
  if (!onPress) return tile;
  // Label and value are joined into one name, such as "Recovery 81", so the button is announced
  // with its figure.
  return (
    <PressTarget
      accessibilityLabel={`${label} ${value}`}
      onPress={onPress}
      style={({ pressed }) => [styles.target, style, pressed && styles.pressed]}
    >
      {tile}
    </PressTarget>
  );
}

/**
 * Must stay above the styles, which read it as soon as the module loads. The bar further up may
 * use it because it does so only when rendering.
 */
const PINK = accentColor('pink');

const styles = StyleSheet.create({
  glass: { borderWidth: 1, borderColor: 'rgba(255,255,255,0.13)', overflow: 'hidden' },
  sheen: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  thumb: {
    position: 'absolute',
    alignItems: 'center',
    justifyContent: 'center',
    borderColor: PINK,
    borderRadius: xeltoRadii.pill,
  },
  thumbText: { fontFamily: xeltoFonts.bold, letterSpacing: -0.5 },
  target: { alignItems: 'stretch' },
  pressed: { opacity: 0.72, transform: [{ scale: 0.98 }] },
  fills: { flexGrow: 1 },
  /** Where there is no room for the figure, it goes below the icon. */
  figure: { flexWrap: 'wrap', alignItems: 'center' },
  box: { flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  texts: { flexGrow: 1, minWidth: 0 },
  label: {
    fontFamily: xeltoFonts.bold,
    letterSpacing: 0.2,
    textTransform: 'uppercase',
  },
  value: { fontFamily: xeltoFonts.bold, letterSpacing: -0.3 },
});
