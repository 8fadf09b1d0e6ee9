/*
 * Shows the rate of change of fitness over several stretches of days, a tile for each, under a
 * header whose button unfolds the formula. useFitnessRamp supplies the data along with the loading
 * and error state, and LoadingContent puts either the failure view or the tiles in the body. A
 * tile turns its rate into a signed whole number, a colour and a sparkline, or says that there is
 * too little data. The header stays in place whatever the state of the load.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import type { Id } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { dayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { CardFailure } from './CardFailure';
import { type FitnessRampWindow, fitnessSparkline } from './fitnessRamp';
import { useFitnessRamp } from './useFitnessRamp';

interface HomeFitnessRampProps {
  athleteId?: Id | null;
  /**
   * Handed to useFitnessRamp next to the athlete; this component doesn't look at its value.
   */
  refreshKey: number;
  /**
   * Without it the tiles are disabled and carry no spoken label or value, so they read as plain
   * text rather than as buttons.
   */
  onOpen?: () => void;
}

/** How fast fitness rises or falls. */
export function HomeFitnessRamp({ athleteId, refreshKey, onOpen }: HomeFitnessRampProps) {
  const theme = useXeltoTheme();
  const palette = HOME_THEME[theme.name];
  const { textAlign } = useAppLayout();
  // Belongs to the header alone, so the formula can be opened while the tiles are loading or after
  // they failed.
  const [expanded, setExpanded] = useState(false);
  // An error takes precedence over progress: the tiles and the date below them aren't drawn while
  // it is set, and retry goes to the button of CardFailure.
  const { progress, error, loading, retry } = useFitnessRamp(athleteId, refreshKey);
  const small = [styles.small, { color: palette.t3, textAlign }];
  return (
    <View testID="home-fitness-ramp" style={styles.card}>
      <Row style={styles.header}>
        <DataText
          accessibilityRole="header"
          style={[styles.title, { color: palette.t2, fontFamily: theme.fontBold, textAlign }]}
        >
          {t('fitnessProgress.ramp')}
        </DataText>
        <PressTarget
          accessibilityLabel={t('fitnessProgress.about')}
          expanded={expanded}
          hitSlop={{ top: 8, bottom: 8 }}
          onPress={() => setExpanded(!expanded)}
          style={styles.about}
        >
          <Icon name="ion/information-circle-outline" size={20} color={palette.t3} />
        </PressTarget>
      </Row>
      {expanded && <DataText style={small}>{t('fitnessProgress.formula')}</DataText>}
      <LoadingContent
        loading={loading}
        style={styles.body}
        renderContent={() =>
          error ? (
            <CardFailure onRetry={retry} />
          ) : (
            <>
              <Row style={styles.tiles}>
                {progress.windows.map((stretch) => (
                  <Tile key={stretch.days} stretch={stretch} onOpen={onOpen} />
                ))}
              </Row>
              {progress.asOf && (
                <DataText calendar style={small}>
                  {t('fitnessProgress.asOf', {
                    date: dayText(progress.asOf),
                  })}
                </DataText>
              )}
            </>
          )
        }
      />
    </View>
  );
}

/**
 * Stroke of a falling line, the same in both themes; the number uses it on the dark theme only.
 */
const FALLING = '#FF9B9B';

/**
 * One stretch of days. The rate can be null, which means that there is no figure for it, and that
 * differs from a rate of 0: null shows the missing mark and a sentence, 0 shows a number and a
 * line.
 */
function Tile({ stretch, onOpen }: { stretch: FitnessRampWindow; onOpen?: () => void }) {
  const theme = useXeltoTheme();
  const palette = HOME_THEME[theme.name];
  const { textAlign } = useAppLayout();
  const { days, rate, points } = stretch;
  // Sign and colour are taken from the rounded rate, so they agree with the number on show: -0.4
  // rounds to zero and doesn't count as falling, while -0.6 becomes -1 and does. For null the 0
  // merely keeps the comparison below valid; it isn't displayed.
  const rounded = rate === null ? 0 : Math.round(rate);
  const falls = rounded < 0;
  // The sparkline uses this colour in both themes, whereas the number switches to the readable one
  // outside the dark theme.
  const line = falls ? FALLING : palette.green;
  // On a light ground the colours of the lines are too faint to read.
  const readable = falls ? theme.errorText : theme.successText;
  const small = [styles.small, { color: palette.t3, textAlign }];
  const daysText = t('fitnessProgress.days', { count: formatMeasure(days) });
  // A plus is put before gains only, since a negative number brings its own sign: 2.6 gives +3,
  // -2.6 gives -3, and a rate that rounds to zero gets no plus.
  const rateText = rate === null ? MISSING : `${rounded > 0 ? '+' : ''}${formatMeasure(rounded)}`;
  return (
    <View style={styles.half}>
      <PressTarget
        testID={`fitness-window-${days}`}
        accessibilityLabel={onOpen && t('athleteTrends.readiness')}
        value={onOpen && [daysText, rate === null ? t('fitnessProgress.insufficient') : rateText]}
        disabled={!onOpen}
        onPress={onOpen}
        style={({ pressed }) => [
          styles.tile,
          { backgroundColor: theme.name === 'dark' ? '#FFFFFF08' : 'rgba(255,255,255,0.68)' },
          pressed && styles.pressed,
        ]}
      >
        <DataText style={small}>{daysText}</DataText>
        <DataText
          testID={`fitness-rate-${days}`}
          style={[styles.rate, { color: theme.name === 'dark' ? line : readable, textAlign }]}
        >
          {rateText}
        </DataText>
        {rate === null ? (
          <DataText style={[small, styles.line]}>{t('fitnessProgress.insufficient')}</DataText>
        ) : (
          <View aria-hidden style={styles.line}>
            <Svg width="100%" height="100%" viewBox="0 0 120 32" preserveAspectRatio="none">
              <Path
                d={fitnessSparkline(points)}
                fill="none"
                stroke={line}
                strokeWidth={2}
                strokeLinecap="round"
                strokeLinejoin="round"
                vectorEffect="non-scaling-stroke"
              />
            </Svg>
          </View>
        )}
      </PressTarget>
    </View>
  );
}

/**
 * The info button is 32 high to keep the header low; its hitSlop of 8 above and below brings the
 * touch area to 48, equal to its width.
 */
const styles = StyleSheet.create({
  card: { gap: 8 },
  header: { gap: 8 },
  title: { flex: 1, fontSize: 14, lineHeight: 24 },
  about: { width: 48, minHeight: 0, height: 32, alignItems: 'center', justifyContent: 'center' },
  // As high as with its tiles, so that nothing moves when they come.
  body: { minHeight: 168 },
  tiles: { alignItems: 'stretch', gap: 8, marginBottom: 8 },
  half: { flex: 1 },
  tile: { flex: 1, alignItems: 'stretch', gap: 4, padding: 14, borderRadius: 22 },
  pressed: { opacity: 0.7 },
  small: { fontSize: 12, lineHeight: 20 },
  rate: { fontFamily: xeltoFonts.numberBold, fontSize: 30, lineHeight: 38 },
  line: { height: 36 },
});
