/*
 * Draws workouts as a column of pressable cards, each with a sport badge, a title, optional
 * metrics and a mark at the far end. The list resolves the theme once and passes it down with a
 * direction flag, so a card looks up neither. The base list obeys the dir it is given, whatever
 * the locale; the second variant fills dir from the locale and delegates. A caller's renderItem
 * bypasses the cards but keeps the column and its gap.
 */
import { Fragment, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { buildAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { Row } from '../Row';
import { DataText } from '../text/DataText';
import { type AccentTone, accentColor } from '../theme/accents';
import { dsColors } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import { NEO_INSET_BG, neumorphicShadow, neuRaisedSmShadow } from '../theme/shadow';
import { type ThemeName, type XeltoTheme, xeltoFonts } from '../theme/tokens';
import { wordTone } from '../theme/wordTone';

export interface DayWorkoutItem {
  /**
   * Serves as the React key. Without it the position is used, so state inside a drawn item stays
   * with the place, not the workout, when the order changes.
   */
  id?: string;
  /** Its English name, as the server gives it. */
  sport?: string;
  title: string;
  /** Shown side by side: date, duration, load, distance, power. */
  metrics?: readonly string[];
  done?: boolean;
  /** In place of the sport's initial. */
  icon?: ReactNode;
  /** Below the metrics. */
  structurePreview?: ReactNode;
  /**
   * Receives the whole item, so one handler can serve the entire list.
   */
  onPress?(item: DayWorkoutItem): void;
}

interface XeltoDayWorkoutListProps<Item extends DayWorkoutItem> {
  items: readonly Item[];
  /** Draws every item in place of the card. */
  renderItem?: (item: Item) => ReactNode;
  itemGap?: number;
  /** Of the rows, in every language. */
  dir?: 'ltr' | 'rtl';
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

/**
 * Keys must be lower case, since the lookup lowers the name first. Different names for one sport
 * each need their own entry.
 */
const sportAccents: Record<string, AccentTone> = {
  bike: 'cyan',
  cycling: 'cyan',
  run: 'pink',
  running: 'pink',
  swim: 'blue',
  swimming: 'blue',
  strength: 'gold',
  walk: 'green',
  hiking: 'green',
};

/**
 * 'Run' becomes 'run' and gives pink; a sport that is missing or not in the table gives neutral.
 */
export const sportAccent = (sport = ''): AccentTone =>
  sportAccents[sport.toLowerCase()] ?? 'neutral';

/** The workouts of a day, or those behind a point of a chart. */
export function XeltoDayWorkoutList<Item extends DayWorkoutItem>({
  items,
  renderItem,
  itemGap = 10,
  dir = 'ltr',
  theme: themeName,
  style,
}: XeltoDayWorkoutListProps<Item>) {
  const theme = useXeltoTheme(themeName);
  // The result is not read here. The cards call t without a locale hook of their own, so this call
  // is the list's tie to the locale.
  useLocale();
  // The Fragment carries the key, so renderItem need not set one. It gets the item alone: theme
  // and dir reach only the built-in card.
  return (
    <View style={[{ gap: itemGap }, style]}>
      {items.map((item, at) => (
        <Fragment key={item.id ?? at}>
          {renderItem ? (
            renderItem(item)
          ) : (
            <WorkoutCard item={item} theme={theme} rtl={dir === 'rtl'} />
          )}
        </Fragment>
      ))}
    </View>
  );
}

/** The same in the reading direction. */
export function XeltoDayWorkoutListRtl<Item extends DayWorkoutItem>(
  props: Omit<XeltoDayWorkoutListProps<Item>, 'dir'>,
) {
  const { isRtl } = useLocale();
  // dir stands after the spread, so the locale's direction wins even if an untyped caller passes
  // one.
  return <XeltoDayWorkoutList {...props} dir={isRtl ? 'rtl' : 'ltr'} />;
}

interface WorkoutCardProps {
  item: DayWorkoutItem;
  theme: XeltoTheme;
  rtl: boolean;
}

function WorkoutCard({ item, theme, rtl }: WorkoutCardProps) {
  // The defaults let the code below test metrics.length and take sport's first letter without
  // checks. Each metric is also its React key, so the texts must differ within one item.
  const { sport = '', title, metrics = [], done = false, icon, structurePreview } = item;
  // The light theme has its own surface colour and shadow here; any other goes through the theme's
  // surface and the general shadow.
  const light = theme.name === 'light';
  const layout = buildAppLayout(rtl);
  // The dots stand before each metric but the first, so three metrics get two dots. A finished
  // workout has a check mark with a spoken label; otherwise the arrow is only decoration, hidden
  // from screen readers and flipped when rtl.
  return (
    <PressTarget
      onPress={() => item.onPress?.(item)}
      style={({ pressed }) => [
        styles.card,
        { backgroundColor: light ? dsColors.surface0 : theme.surface },
        light ? neuRaisedSmShadow() : neumorphicShadow(theme, 'raisedSm'),
        layout.row,
        pressed && styles.pressed,
      ]}
    >
      <WorkoutInsetWell size={40} radius={12} theme={theme}>
        {icon ?? (
          <DataText
            style={[styles.initial, { color: wordTone(theme, accentColor(sportAccent(sport))) }]}
          >
            {sport.charAt(0).toUpperCase()}
          </DataText>
        )}
      </WorkoutInsetWell>
      <View style={styles.texts}>
        <DataText
          numberOfLines={1}
          style={[styles.title, { color: theme.text, textAlign: layout.textAlign }]}
        >
          {title}
        </DataText>
        {metrics.length > 0 && (
          <Row rtl={rtl} style={styles.metrics}>
            {metrics.map((metric, at) => (
              <Fragment key={metric}>
                {at > 0 && <View style={[styles.dot, { backgroundColor: theme.textDisabled }]} />}
                <DataText style={[styles.metric, { color: theme.textSubtle }]}>{metric}</DataText>
              </Fragment>
            ))}
          </Row>
        )}
        {structurePreview && <View style={styles.structure}>{structurePreview}</View>}
      </View>
      <WorkoutInsetWell size={32} radius={16} theme={theme}>
        <DataText
          aria-hidden={!done}
          aria-label={done ? t('calendarStatusParity.done') : undefined}
          style={[
            styles.mark,
            done ? { color: wordTone(theme, accentColor('green')) } : { color: theme.textDisabled },
            !done && rtl && styles.flipped,
          ]}
        >
          {done ? '✓' : '›'}
        </DataText>
      </WorkoutInsetWell>
    </PressTarget>
  );
}

interface WorkoutInsetWellProps {
  size: number;
  /**
   * Half of size makes a circle, as with 32 and 16 for the mark; the sport badge's 40 and 12 give
   * a rounded square.
   */
  radius: number;
  /** Without one it has the theme's. */
  background?: string;
  theme: XeltoTheme;
  children?: ReactNode;
}

/**
 * A square that looks pressed into the card. The light theme does this with inner shadows, the
 * others with a sunken colour and a hairline border. The caller's background comes last, so it
 * replaces the colour but leaves shadow or border in place.
 */
export const WorkoutInsetWell = ({
  size,
  radius,
  background,
  theme,
  children,
}: WorkoutInsetWellProps) => (
  <View
    style={[
      styles.well,
      { width: size, height: size, borderRadius: radius },
      theme.name === 'light'
        ? styles.lightWell
        : { backgroundColor: theme.surfaceSunken, borderColor: theme.hairline, borderWidth: 1 },
      background !== undefined && { backgroundColor: background },
    ]}
  >
    {children}
  </View>
);

/**
 * Unicode mirrors '›' by itself in right-to-left text. The mark is therefore fixed to
 * left-to-right writing, so that flipped turns it exactly once; without that the two would cancel
 * out.
 */
const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    gap: 14,
    width: '100%',
    paddingHorizontal: 16,
    paddingVertical: 14,
    borderRadius: 20,
  },
  pressed: { opacity: 0.92 },
  well: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  /** Shade at the top left and light at the bottom right, inside the edge: sunk into the card. */
  lightWell: {
    backgroundColor: NEO_INSET_BG,
    boxShadow:
      'inset 3px 3px 5px rgba(163,177,198,0.55), inset -3px -3px 5px rgba(255,255,255,0.95)',
  },
  initial: { fontFamily: xeltoFonts.bold, fontSize: 16 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  title: { fontFamily: xeltoFonts.bold, fontSize: 14, lineHeight: 18, letterSpacing: -0.2 },
  metrics: { flexWrap: 'wrap', gap: 6, marginTop: 2 },
  metric: { fontFamily: xeltoFonts.bold, fontSize: 11, letterSpacing: -0.1 },
  dot: { width: 3, height: 3, borderRadius: 1.5 },
  structure: { alignSelf: 'stretch', marginTop: 6 },
  mark: { fontFamily: xeltoFonts.bold, fontSize: 13, lineHeight: 16, writingDirection: 'ltr' },
  /** Forward is to the left. */
  flipped: { transform: [{ scaleX: -1 }] },
});
