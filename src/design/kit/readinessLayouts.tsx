/*
 * Draws the same three figures, fatigue, readiness and recovery, in three arrangements: as tiles,
 * around a ring, and along a coloured bar. The arrangements take the same base props and pass them
 * through one hook, which settles the theme, the names and whether rows are mirrored. Colours come
 * from one table by figure, so a figure keeps its accent wherever it appears as a tile. Nothing
 * here holds state; the drawing itself is left to the glass card, figure tile, spectrum bar and
 * ring.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useLocale } from '#/locale/useLocale';
import { Gradient } from '#/platform/Gradient';
import { XeltoTag } from '../controls/XeltoTag';
import { buildAppLayout } from '../layout';
import { Row } from '../Row';
import { DataText } from '../text/DataText';
import { type AccentTone, accentColor, accentGradient } from '../theme/accents';
import { useXeltoTheme } from '../theme/provider';
import { type ThemeName, type XeltoTheme, xeltoFonts } from '../theme/tokens';
import { clampedFraction } from './plot';
import { FigureTile, ReadinessGlassCard, SpectrumBar } from './readinessParts';
import { XeltoProgressRing } from './ring';

/**
 * These keys tie values, names and accents together, so a new figure needs an entry in each of
 * those tables.
 */
type Figure = 'fatigue' | 'readiness' | 'recovery';

interface ReadinessStatus {
  label: string;
  /** "rest", "coast" and "prime" have colours of their own. */
  tone?: string;
}

interface LayoutProps {
  /**
   * A text is shown as it stands in the tiles, but the ring and the bar also need a number from
   * readiness.
   */
  values: Record<Figure, number | string>;
  labels?: Partial<Record<Figure, string>>;
  compact?: boolean;
  rtl?: boolean;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

interface StatusProps {
  status?: ReadinessStatus;
}

const defaultLabels = { fatigue: 'Fatigue', readiness: 'Readiness', recovery: 'Recovery' };

const accents: Record<Figure, AccentTone> = {
  fatigue: 'ember',
  readiness: 'pink',
  recovery: 'green',
};

/**
 * Keyed by plain string because a status may carry a tone that isn't listed here.
 */
const statusTones: Record<string, AccentTone> = {
  default: 'pink',
  coast: 'blue',
  rest: 'ember',
  prime: 'green',
};

/**
 * Only a missing tone becomes 'default' and so pink. A tone outside the table gives undefined, and
 * the tag then gets no variant from here.
 */
const StatusTag = ({ label, tone = 'default' }: ReadinessStatus) => (
  <XeltoTag label={label} size="sm" variant={statusTones[tone]} />
);

const WhiteDot = ({ size }: { size: number }) => (
  <View style={{ width: size, height: size, borderRadius: size / 2, backgroundColor: '#FFFFFF' }} />
);

/**
 * Mirroring needs both the caller's rtl and a right-to-left language; rtl alone leaves the rows as
 * they are. Labels replace the defaults one by one, so passing only recovery keeps "Fatigue" and
 * "Readiness".
 */
function useLayout({ labels, rtl = false, theme }: LayoutProps) {
  const { isRtl } = useLocale();
  return {
    theme: useXeltoTheme(theme),
    names: { ...defaultLabels, ...labels },
    mirrored: rtl && isRtl,
  };
}

interface TriptychProps extends LayoutProps, StatusProps {
  dateLabel?: string;
}

/** Three tiles, with readiness in the middle. */
export function XeltoReadinessTriptych({ dateLabel, status, ...props }: TriptychProps) {
  const { values, compact = false, rtl = false, style } = props;
  const { theme, names, mirrored } = useLayout(props);
  // Has to be built on each render: reverse() below turns the array round in place, so a shared
  // one would flip again with each render.
  const order: Figure[] = ['fatigue', 'readiness', 'recovery'];
  return (
    <View style={style}>
      {(dateLabel || status) && (
        <Row rtl={mirrored} style={styles.tags}>
          {dateLabel && <XeltoTag label={dateLabel} variant="inset" theme={theme.name} />}
          {status && <StatusTag {...status} />}
        </Row>
      )}
      <ReadinessGlassCard
        radius={compact ? 20 : 26}
        style={[styles.row, compact ? styles.compactTriptych : styles.triptych]}
      >
        {(rtl ? order.reverse() : order).map((figure) => (
          <TriptychTile
            key={figure}
            label={names[figure]}
            value={values[figure]}
            accent={accents[figure]}
            main={figure === 'readiness'}
            compact={compact}
            theme={theme}
          />
        ))}
      </ReadinessGlassCard>
    </View>
  );
}

/**
 * The parent has already resolved name, accent and theme, so a tile needs no hooks of its own.
 */
interface TriptychTileProps {
  label: string;
  value: number | string;
  accent: AccentTone;
  main: boolean;
  compact: boolean;
  theme: XeltoTheme;
}

/**
 * Builds the content once and puts it in one of two frames: a pink gradient for the main figure, a
 * fainter glass card for the others.
 */
function TriptychTile({ label, value, accent, main, compact, theme }: TriptychTileProps) {
  // The main tile lies on the pink gradient, so its figure is white; the side tiles carry their
  // accent in the figure instead.
  const color = main ? '#FFFFFF' : accentColor(accent);
  // The main figure is larger in both sizes: 38 against 30, or 28 against 22 when compact. The
  // line height adds 4 to it.
  const fontSize = main ? (compact ? 28 : 38) : compact ? 22 : 30;
  const labelColor = main ? 'rgba(255,255,255,0.8)' : theme.textSubtle;
  const content = (
    <>
      <View style={styles.badge}>
        <View style={[styles.badgeDot, { backgroundColor: color, opacity: main ? 0.5 : 1 }]} />
      </View>
      <DataText style={[styles.bold, { color, fontSize, lineHeight: fontSize + 4 }]}>
        {value}
      </DataText>
      <DataText style={[styles.tileLabel, { color: labelColor }]}>{label}</DataText>
    </>
  );
  // Both frames take this shape. The main tile puts mainTile after it, and the later flex of 1.2
  // wins over 1, giving the middle 1.2 of 3.2 parts, or 37.5% of the width the gaps leave.
  const shape = [styles.tile, { paddingVertical: compact ? 10 : 14 }];
  const radius = compact ? 14 : 18;
  return main ? (
    <Gradient
      colors={accentGradient('pink')}
      style={[shape, styles.mainTile, { borderRadius: radius }]}
    >
      {content}
    </Gradient>
  ) : (
    <ReadinessGlassCard radius={radius} alpha={0.05} style={shape}>
      {content}
    </ReadinessGlassCard>
  );
}

/**
 * Sizes for the tiles beside the ring. Icon and text need 26 + 8 + 34.2 side by side, so with
 * padding and border a tile narrower than about 90 puts its text below the icon. The const
 * assertion keeps padding a pair, as the tile's type demands.
 */
const pill = {
  radius: 12,
  alpha: 0.06,
  gap: 8,
  padding: [10, 7],
  box: 26,
  boxRadius: 9,
  label: 9,
  value: 19,
} as const;

/** Readiness as a ring between the two other figures. */
export function XeltoReadinessGauge(props: LayoutProps) {
  const { values, compact = false, style } = props;
  const { theme, names, mirrored } = useLayout(props);
  // A plain function that returns an element, not a component: a component defined in here would
  // be a new type on each render and remount its tile. The growing wrapper gives both sides equal
  // width while the ring keeps its fixed size.
  const side = (figure: Figure) => (
    <View style={styles.grows}>
      <FigureTile
        label={names[figure]}
        value={values[figure]}
        accent={accents[figure]}
        icon={<WhiteDot size={8} />}
        look={pill}
        theme={theme}
      />
    </View>
  );
  // Readiness goes through Number() for the ring: '72' works, while a text that is no number
  // becomes NaN, which the ring draws as 0 without an arc. The caller's style comes last and can
  // override the padding.
  return (
    <ReadinessGlassCard
      radius={compact ? 20 : 26}
      style={[buildAppLayout(mirrored).row, styles.gauge, { padding: compact ? 14 : 20 }, style]}
    >
      {side('fatigue')}
      <XeltoProgressRing
        value={Number(values.readiness)}
        label={names.readiness}
        size={compact ? 120 : 160}
        strokeWidth={11}
        theme={theme.name}
      />
      {side('recovery')}
    </ReadinessGlassCard>
  );
}

/**
 * Tighter than the tiles beside the ring, because three of these share one row. Here the text
 * drops below the icon when a tile is narrower than about 76: 22 + 7 + 27, plus 18 of padding and
 * 2 of border.
 */
const cell = {
  radius: 10,
  alpha: 0.05,
  gap: 7,
  padding: [9, 7],
  box: 22,
  boxRadius: 7,
  label: 8,
  value: 15,
} as const;

/** Readiness as a place between tired and recovered. */
export function XeltoReadinessSpectrum({ status, ...props }: LayoutProps & StatusProps) {
  // Readiness is used in two ways below. The headline and the thumb write it unchanged, while the
  // thumb's place is its clamped share of 100: a value of 130 reads 130 but stands at 100 percent.
  const { values, compact = false, style } = props;
  const { theme, names, mirrored } = useLayout(props);
  const faint = { color: theme.textSubtle };
  return (
    <ReadinessGlassCard
      radius={compact ? 20 : 24}
      style={[compact ? styles.compactSpectrum : styles.spectrum, style]}
    >
      <Row rtl={mirrored} style={styles.spread}>
        <Row rtl={mirrored} style={styles.headline}>
          <DataText style={[styles.bold, { fontSize: compact ? 30 : 42, color: theme.text }]}>
            {values.readiness}
          </DataText>
          <DataText style={[styles.bold, styles.name, { color: theme.textSubtle }]}>
            {names.readiness}
          </DataText>
        </Row>
        {status && <StatusTag {...status} />}
      </Row>
      <SpectrumBar
        value={values.readiness}
        place={clampedFraction(values.readiness, 100) * 100}
        height={compact ? 10 : 13}
        thumb={
          compact
            ? { size: 28, border: 3, top: -9, font: 12 }
            : { size: 36, border: 5, top: -11, font: 14 }
        }
        theme={theme}
      >
        <Row rtl={mirrored} style={[styles.spread, styles.ends]}>
          <DataText style={[styles.end, faint]}>{names.fatigue}</DataText>
          <DataText style={[styles.end, faint]}>{names.recovery}</DataText>
        </Row>
      </SpectrumBar>
      <Row rtl={mirrored} style={styles.cells}>
        {(['fatigue', 'readiness', 'recovery'] as const).map((figure) => (
          <FigureTile
            key={figure}
            label={names[figure]}
            value={values[figure]}
            accent={accents[figure]}
            icon={<WhiteDot size={6} />}
            look={cell}
            theme={theme}
            style={styles.grows}
          />
        ))}
      </Row>
    </ReadinessGlassCard>
  );
}

/**
 * The side padding of the spectrum makes room for the thumb, which reaches half its size past the
 * bar at 0 and 100: 18 within 20, or 14 within 14 when compact. The glass card clips its content,
 * so less padding would cut the thumb off. The top margin of ends does the same below, where the
 * large thumb hangs 12 under the bar.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  grows: { flex: 1, minWidth: 0 },
  spread: { justifyContent: 'space-between' },
  bold: { fontFamily: xeltoFonts.bold },
  tags: { gap: 6, marginBottom: 8 },
  triptych: { gap: 10, padding: 12 },
  compactTriptych: { gap: 6, padding: 8 },
  tile: { flex: 1, alignItems: 'center', gap: 4 },
  mainTile: { flex: 1.2 },
  badge: {
    width: 22,
    height: 22,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 11,
    borderColor: 'rgba(255,255,255,0.2)',
    backgroundColor: 'rgba(255,255,255,0.12)',
  },
  badgeDot: { width: 8, height: 8, borderRadius: 4 },
  tileLabel: {
    textAlign: 'center',
    fontFamily: xeltoFonts.bold,
    fontSize: 9,
    letterSpacing: 1,
    textTransform: 'uppercase',
  },
  gauge: { alignItems: 'center', gap: 14 },
  spectrum: { gap: 14, paddingHorizontal: 20, paddingVertical: 18 },
  compactSpectrum: { gap: 10, paddingHorizontal: 14, paddingVertical: 12 },
  headline: { alignItems: 'baseline', gap: 6 },
  name: { fontSize: 13 },
  ends: { marginTop: 14 },
  end: { fontFamily: xeltoFonts.bold, fontSize: 9, textTransform: 'uppercase' },
  cells: { alignItems: 'stretch', gap: 6 },
});
