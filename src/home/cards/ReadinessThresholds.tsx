/*
 * Shows an athlete's threshold power, heart rate and pace as a row of tiles, and opens the
 * matching zones when one is pressed. The hook supplies the values, a plain function turns those
 * present into tile data, and the component lays them out for one of three variants. While values
 * are still due an empty tile holds the row open. The way to a zone screen depends on both the
 * variant and the role of the signed-in user.
 */
import { StyleSheet, View } from 'react-native';
import { useAppSelector } from '#/backend/store/store';
import type { Athlete, Id } from '#/backend/types';
import { Row } from '#/design/Row';
import { workoutDigits } from '#/design/text/digits';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { goOnWithAthlete } from '#/shell/chrome/athleteRecord';
import { useScreen } from '#/shell/navigation/useScreen';
import { positiveNumber } from '#/workout-model/numbers';
import { formatPaceSeconds } from '#/workout-model/pace';
import { isAthleteUser } from '#/workout-model/role';
import { backHome } from '../useHomeWays';
import { type Threshold, ThresholdTile, type ThresholdVariant, tileLook } from './ThresholdTile';
import { useThresholds } from './useThresholds';

interface ReadinessThresholdsProps {
  /** The signed-in user without one. */
  athleteId?: Id | null;
  athleteSnapshot?: Athlete | null;
  /** The home's. */
  refreshKey?: number;
  /**
   * Picks the look of the tiles, the test id, some of the labels and the way back from the zones.
   */
  variant?: ThresholdVariant;
}

/** An athlete's threshold power, heart rate and pace; each opens its zones. */
export function ReadinessThresholds({
  athleteId,
  athleteSnapshot,
  refreshKey,
  variant = 'card',
}: ReadinessThresholdsProps) {
  useLocale();
  const theme = useXeltoTheme();
  const { open } = useScreen<'homeDashboard'>();
  const user = useAppSelector(({ Me }) => Me?.user);
  // The signed-in user steps in only when athleteId is null or undefined. An id that
  // positiveNumber turns down becomes undefined, so one check below covers every case without an
  // athlete.
  const id = positiveNumber(athleteId ?? user?.id) ?? undefined;
  const { due, ...values } = useThresholds(id, refreshKey);
  const thresholds = thresholdsOf(values, variant === 'profile');
  // Nothing found is a reason to vanish only once nothing is due any more; until then the row
  // stays with its placeholder.
  if (id === undefined || (thresholds.length === 0 && !due)) return null;

  // The move itself is put into goOn so that it can be made at once or handed on.
  const openZones = (screen: Threshold['screen']) => {
    const goOn = () =>
      variant === 'profile'
        ? open(screen, { from: 'athleteDetails' })
        : open(screen, backHome, 'setting');
    // A user who is an athlete goes straight there. Anyone else passes through goOnWithAthlete,
    // which gets the id and snapshot of the athlete whose zones are to open.
    if (isAthleteUser(user)) goOn();
    else goOnWithAthlete(id, athleteSnapshot, goOn);
  };
  return (
    <View
      testID={testIds[variant]}
      style={[styles[variant], variant === 'card' && { borderColor: theme.hairline }]}
    >
      <Row style={[styles.row, variant === 'card' && styles.wrapping]}>
        {thresholds.map((threshold, at) => (
          <ThresholdTile
            key={threshold.screen}
            {...threshold}
            at={at}
            variant={variant}
            onPress={() => openZones(threshold.screen)}
          />
        ))}
        {/* Holds the place: what stands below shall not move when they come. */}
        {thresholds.length === 0 && <View aria-hidden style={tileLook(variant, 0, theme)} />}
      </Row>
    </View>
  );
}

/**
 * Keyed by variant like the container styles; the card goes without a test id.
 */
const testIds = {
  home: 'home-thresholds',
  card: undefined,
  profile: 'athlete-profile-thresholds',
};

type Values = Omit<ReturnType<typeof useThresholds>, 'due'>;

/**
 * Builds the tiles in a fixed order of power, heart rate, pace and leaves out each that is null.
 * The rest move up: without power, heart rate stands at 0 and takes the first colour of the home
 * variant.
 */
function thresholdsOf({ ftp, lthr, pace, estimate }: Values, isProfile: boolean): Threshold[] {
  const found: Threshold[] = [];
  if (ftp !== null) {
    found.push({
      screen: 'PowerZone',
      icon: 'mci/lightning-bolt-outline',
      label: t(isProfile ? 'athleteThresholdHeader.power' : 'athleteSettings.powerEditor.ftpLabel'),
      value: workoutDigits(Math.round(ftp)),
      unit: t('athleteSettings.powerEditor.watts'),
    });
  }
  if (lthr !== null) {
    found.push({
      screen: 'HeartZone',
      icon: 'mci/heart-pulse',
      label: t('athleteSettings.trainingEditor.lthr'),
      value: workoutDigits(Math.round(lthr)),
      unit: t('athleteSettings.trainingEditor.bpm'),
    });
  }
  if (pace !== null) {
    // Tells an estimated pace from a set one. The profile has one label for both and doesn't use
    // this choice.
    const label = estimate ? 'runningMetrics.thresholdEstimated' : 'runningMetrics.threshold';
    // Without an estimate hint is null, and the tile falls back on its general hint. On the
    // profile the short basis is left out, but screen readers still hear where the estimate comes
    // from.
    found.push({
      screen: 'SpeedZone',
      icon: 'mci/run',
      label: t(isProfile ? 'athleteThresholdHeader.pace' : label),
      value: workoutDigits(formatPaceSeconds(pace)),
      unit: t('runningMetrics.paceUnit'),
      hint:
        estimate &&
        t('runningMetrics.thresholdEstimateSource', {
          workoutId: estimate.activityId,
          date: estimate.date,
        }),
      basis: estimate && !isProfile ? t('runningMetrics.thresholdEstimateBasis') : undefined,
    });
  }
  return found;
}

/**
 * home is empty but must exist, because the container looks up its style by the name of the
 * variant.
 */
const styles = StyleSheet.create({
  home: {},
  card: { borderTopWidth: StyleSheet.hairlineWidth, paddingTop: 12 },
  profile: { paddingTop: 24 },
  row: { alignItems: 'stretch', gap: 8 },
  wrapping: { flexWrap: 'wrap' },
});
