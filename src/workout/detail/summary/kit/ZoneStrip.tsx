/*
 * Draws a card with a heading, the total time and a bar for each training zone, above a scale from
 * 0 to 100. zoneShares works out the times, percentages and bar widths, and ZoneStrip places them.
 * The styles are built by "sheet" from the theme and the locale. The rows and the scale are laid
 * out separately and line up only because both use the same column widths and gap.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Row } from '#/design/Row';
import { rowText, SpokenRow } from '#/design/SpokenRow';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import {
  useWorkoutSummaryStyles,
  type WorkoutSummaryTheme,
  zoneColors,
} from '#/design/theme/workoutSummary';
import { isRtlLocale, type LocaleCode, t } from '#/locale/translate';
import { type ZoneTime, zoneShares } from './zoneShares';

interface ZoneStripProps {
  title?: string;
  /** From the lowest zone upwards. */
  zones?: readonly ZoneTime[];
  /**
   * Centred in a circle of 32 by 32; without it the titles start the row.
   */
  icon?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/**
 * Percentages, used as grid lines behind the bars and as numbers below them. Both are spread with
 * equal gaps, so the marks must be evenly spaced and run from 0 to 100 to stand at their true
 * places.
 */
const AXIS = [0, 25, 50, 75, 100];

/** How long a workout stayed in each training zone. */
export function ZoneStrip({
  title = t('native.n9f269a951ffa'),
  zones = [],
  icon,
  style,
}: ZoneStripProps) {
  const styles = useWorkoutSummaryStyles(sheet);
  if (zones.length === 0) return null;
  // The percentage is for reading and "bar" for drawing, and the two can differ: 30 of 3660
  // seconds is 0.8 percent, but its bar is about 2 percent wide so that it can be seen.
  const { total, shares } = zoneShares(zones);
  const count = `${zones.length} ${t('native.neb6cc3944778')}`;
  return (
    <NeumorphicSurface
      entrance
      variant="raisedSm"
      radius={18}
      style={[styles.card, style]}
      innerStyle={styles.content}
    >
      <Row style={styles.head}>
        {icon && <View style={styles.icon}>{icon}</View>}
        <View style={styles.titles}>
          <DataText accessibilityRole="header" style={styles.title}>
            {title}
          </DataText>
          <DataText style={styles.small}>{count}</DataText>
        </View>
        <View style={styles.total}>
          <DataText style={styles.small}>{t('native.ne892623fb9be')}</DataText>
          <DataText style={styles.time}>{total}</DataText>
        </View>
      </Row>
      <View>
        {shares.map(({ percent, bar, time }, index) => {
          // The number comes from the place in the list, not from the data. A zone without time
          // must stay in the list, or those after it would take the wrong number.
          const name = `Z${index + 1}`;
          // Rounded for the text only, so the shown shares may not add up to exactly 100.
          const share = `${Math.round(percent)}%`;
          // Zones beyond the end of the palette share its last colour.
          const backgroundColor = zoneColors[Math.min(index, zoneColors.length - 1)]?.bottom;
          // The whole row is spoken as one: the zone in full words, then its share and its time.
          // The short name is only for the eye.
          return (
            <SpokenRow
              key={name}
              says={rowText(t('athleteSettings.powerEditor.zone', { number: index + 1 }), [
                ['', share],
                ['', time],
              ])}
              style={styles.zone}
            >
              <Row style={styles.name}>
                <View style={[styles.dot, { backgroundColor }]} />
                <DataText style={styles.small}>{name}</DataText>
              </Row>
              <Row style={styles.track}>
                <Row aria-hidden style={styles.grid}>
                  {AXIS.map((mark) => (
                    <View key={mark} style={styles.gridLine} />
                  ))}
                </Row>
                <View style={[styles.bar, { width: `${bar}%`, backgroundColor }]} />
              </Row>
              <View style={styles.figures}>
                <DataText style={styles.time}>{time}</DataText>
                <DataText style={styles.small}>{share}</DataText>
              </View>
            </SpokenRow>
          );
        })}
      </View>
      <Row aria-hidden style={styles.axis}>
        {AXIS.map((mark) => (
          <DataText key={mark} style={styles.mark}>
            {mark}
          </DataText>
        ))}
      </Row>
    </NeumorphicSurface>
  );
}

/**
 * The columns on either side of the bars have fixed widths, which gives every bar the same track
 * and lets the scale below be placed without measuring.
 */
const NAME_WIDTH = 36;
const FIGURES_WIDTH = 62;
const GAP = 8;

const sheet = (theme: WorkoutSummaryTheme, locale: LocaleCode) => {
  // Also the base of "mark", which overrides its font size.
  const small = { fontSize: 11, lineHeight: 17, color: theme.textMuted };
  // The space beside the track of the bars: 36 + 8 = 44 on the side of the names and 62 + 8 = 70
  // on the side of the figures. The scale takes these as its left and right margins, swapped for
  // languages written from right to left, where the names stand on the right.
  const [start, end] = [NAME_WIDTH, FIGURES_WIDTH].map((width) => width + GAP);
  return StyleSheet.create({
    card: { alignSelf: 'stretch' },
    content: { padding: 16, gap: 8 },
    head: { gap: 10, marginBottom: 4 },
    icon: {
      width: 32,
      height: 32,
      borderRadius: 16,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: theme.surfaceInset,
    },
    titles: { flex: 1, minWidth: 0 },
    title: {
      fontFamily: xeltoFonts.bold,
      fontSize: 14,
      lineHeight: 22,
      color: theme.textPrimary,
    },
    small,
    total: { alignItems: 'center' },
    zone: { gap: GAP },
    name: { width: NAME_WIDTH, gap: 5 },
    dot: { width: 6, height: 6, borderRadius: 3 },
    track: { flex: 1, minWidth: 0, alignSelf: 'stretch' },
    grid: { ...StyleSheet.absoluteFill, justifyContent: 'space-between', alignItems: 'stretch' },
    gridLine: { width: 1, backgroundColor: theme.dividerSoft },
    bar: { height: 10, borderRadius: 5 },
    figures: { width: FIGURES_WIDTH, alignItems: 'center', paddingVertical: 4 },
    time: {
      fontFamily: xeltoFonts.bold,
      fontSize: 12,
      lineHeight: 18,
      textAlign: 'center',
      color: theme.textPrimary,
    },
    axis: {
      justifyContent: 'space-between',
      marginLeft: isRtlLocale(locale) ? end : start,
      marginRight: isRtlLocale(locale) ? start : end,
    },
    // As wide as nothing, so that each number stands in the middle of its line.
    mark: { ...small, fontSize: 9, width: 24, marginHorizontal: -12, textAlign: 'center' },
  });
};
