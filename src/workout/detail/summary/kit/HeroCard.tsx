import { Fragment, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { xeltoFonts } from '#/design/theme/tokens';
import {
  useWorkoutSummaryStyles,
  useWorkoutSummaryTheme,
  type WorkoutSummaryTheme,
} from '#/design/theme/workoutSummary';
import { t } from '#/locale/translate';

/** One figure, with its unit or its short name. */
export interface HeroMetric {
  value: string;
  label: string;
  tone?: 'green' | 'gold' | 'pink';
}

/** What the athlete said of the workout. */
export interface SubjectiveMetric {
  key: string;
  value: string;
  label: string;
  isEmoji?: boolean;
}

interface HeroCardProps {
  eyebrow?: string;
  badgeText?: string;
  duration: string;
  durationLabel?: string;
  metrics?: readonly HeroMetric[];
  subjectiveMetrics?: readonly SubjectiveMetric[];
  /** Makes what the athlete said a button. */
  onSubjectivePress?: () => void;
  sportIcon?: ReactNode;
  /** The row that says what kind of workout it was. */
  showIdentity?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A workout in its few main figures. */
export function HeroCard({
  eyebrow = t('native.nba092ee264c4'),
  badgeText,
  duration,
  durationLabel = t('native.n4c927bd175d6'),
  metrics = [],
  subjectiveMetrics = [],
  onSubjectivePress,
  sportIcon,
  showIdentity = true,
  style,
}: HeroCardProps) {
  const styles = useWorkoutSummaryStyles(sheet);
  return (
    <NeumorphicSurface
      entrance
      radius={24}
      style={[styles.card, style]}
      innerStyle={styles.clipped}
    >
      {showIdentity && <Identity eyebrow={eyebrow} badgeText={badgeText} sportIcon={sportIcon} />}
      <View style={[styles.duration, showIdentity && styles.part]}>
        <DataText
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.75}
          style={[styles.durationValue, showIdentity && styles.largeValue]}
        >
          {duration}
        </DataText>
        <DataText style={styles.label}>{durationLabel}</DataText>
      </View>
      {metrics.length > 0 && (
        // Beside nothing but the duration the figures keep one order in every language.
        <Row rtl={showIdentity ? undefined : false} style={[styles.cells, styles.part]}>
          {metrics.map((metric, index) => (
            <Fragment key={metric.label}>
              {index > 0 && <View style={styles.divider} />}
              <MetricCell metric={metric} />
            </Fragment>
          ))}
        </Row>
      )}
      <SubjectiveRow metrics={subjectiveMetrics} onPress={onSubjectivePress} />
    </NeumorphicSurface>
  );
}

type IdentityProps = Pick<HeroCardProps, 'eyebrow' | 'badgeText' | 'sportIcon'>;

function Identity({ eyebrow, badgeText, sportIcon }: IdentityProps) {
  const theme = useWorkoutSummaryTheme();
  const styles = useWorkoutSummaryStyles(sheet);
  const named = Boolean(badgeText) || Boolean(sportIcon);
  return (
    <Row style={styles.identity}>
      <Row style={styles.sport}>
        {Boolean(badgeText) && (
          <DataText numberOfLines={1} style={styles.badge}>
            {badgeText}
          </DataText>
        )}
        {named && (
          <View style={styles.sportTile}>
            {sportIcon ?? <Icon name="ion/heart" size={18} color={theme.pink} />}
          </View>
        )}
      </Row>
      <DataText style={styles.eyebrow}>{eyebrow}</DataText>
    </Row>
  );
}

const KEEPS_CASE = /^h?rTSS$/;

function MetricCell({ metric }: { metric: HeroMetric }) {
  const theme = useWorkoutSummaryTheme();
  const styles = useWorkoutSummaryStyles(sheet);
  const { value, label, tone } = metric;
  return (
    <View style={styles.cell}>
      <DataText
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.75}
        style={[styles.value, { color: tone ? theme[`${tone}Text`] : theme.textPrimary }]}
      >
        {value}
      </DataText>
      <DataText numberOfLines={2} style={[styles.label, !KEEPS_CASE.test(label) && styles.capital]}>
        {label}
      </DataText>
    </View>
  );
}

interface SubjectiveRowProps {
  metrics: readonly SubjectiveMetric[];
  onPress?: () => void;
}

function SubjectiveRow({ metrics, onPress }: SubjectiveRowProps) {
  const styles = useWorkoutSummaryStyles(sheet);
  const { row } = useAppLayout();
  if (metrics.length === 0) return null;
  const cells = metrics.map(({ key, value, label, isEmoji = false }, index) => (
    <Fragment key={key}>
      {index > 0 && <View style={styles.divider} />}
      <View style={styles.cell}>
        {isEmoji ? (
          <Text allowFontScaling={false} style={styles.emoji}>
            {value}
          </Text>
        ) : (
          <DataText style={styles.value}>{value}</DataText>
        )}
        <DataText style={styles.label}>{label}</DataText>
      </View>
    </Fragment>
  ));
  const look = [row, styles.cells, styles.part, styles.said];
  if (!onPress) return <View style={look}>{cells}</View>;
  return (
    <PressTarget
      accessibilityLabel={t('native.n4f9c701feac0')}
      value={metrics.map(({ value, label, isEmoji }) => (isEmoji ? label : `${label}: ${value}`))}
      onPress={onPress}
      style={({ pressed }) => [look, styles.saidButton, pressed && styles.saidPressed]}
    >
      {cells}
    </PressTarget>
  );
}

const sheet = (theme: WorkoutSummaryTheme) =>
  StyleSheet.create({
    card: { alignSelf: 'stretch' },
    clipped: { overflow: 'hidden' },
    part: { borderTopWidth: 1, borderTopColor: theme.divider },
    identity: { justifyContent: 'space-between', gap: 12, padding: 16 },
    sport: { flexShrink: 1, gap: 8 },
    badge: {
      flexShrink: 1,
      paddingHorizontal: 10,
      paddingVertical: 4,
      borderRadius: 99,
      overflow: 'hidden',
      fontFamily: xeltoFonts.bold,
      fontSize: 11,
      color: theme.textSecondary,
      backgroundColor: theme.surfaceInset,
    },
    sportTile: {
      width: 38,
      height: 38,
      borderRadius: 13,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: theme.pinkSoftBg,
    },
    eyebrow: {
      flexShrink: 1,
      fontFamily: xeltoFonts.bold,
      fontSize: 11,
      color: theme.textMuted,
      textTransform: 'capitalize',
    },
    duration: { alignItems: 'center', gap: 2, paddingVertical: 14, paddingHorizontal: 16 },
    durationValue: {
      maxWidth: '100%',
      fontFamily: xeltoFonts.bold,
      fontSize: 32,
      lineHeight: 42,
      textAlign: 'center',
      color: theme.textPrimary,
    },
    largeValue: { fontSize: 42, lineHeight: 54 },
    cells: { alignItems: 'stretch', paddingVertical: 12 },
    cell: {
      flex: 1,
      minWidth: 0,
      alignItems: 'center',
      justifyContent: 'center',
      gap: 3,
      paddingHorizontal: 4,
    },
    divider: { width: 1, backgroundColor: theme.divider },
    value: {
      maxWidth: '100%',
      fontFamily: xeltoFonts.bold,
      fontSize: 17,
      lineHeight: 24,
      textAlign: 'center',
      color: theme.textPrimary,
    },
    label: { fontSize: 10, lineHeight: 15, textAlign: 'center', color: theme.textMuted },
    capital: { textTransform: 'uppercase' },
    said: { backgroundColor: 'rgba(128,128,128,0.06)' },
    // The card's own corners, for the frame of the focus.
    saidButton: {
      borderRadius: 0,
      borderBottomLeftRadius: 24,
      borderBottomRightRadius: 24,
      justifyContent: 'flex-start',
    },
    saidPressed: { backgroundColor: 'rgba(128,128,128,0.16)' },
    emoji: { fontSize: 22, lineHeight: 28 },
  });
