/*
 * Fills one place on the home with whatever best tells of recovery. A linked device wins and shows
 * its readings; without one a complete score is drawn as a ring; and if factors are missing too, a
 * picture invites the user to link a device. Tile and picture lead to the connections screen,
 * while the ring can't be pressed.
 */
import { Image, StyleSheet, View } from 'react-native';
import picture from '#/assets/Images/readiness-wearables.png';
import type { Readiness } from '#/backend/types';
import { XeltoRadialMetric } from '#/design/kit/ring';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { phoneDay, shortDayText } from '#/locale/serverDay';
import { serverTime } from '#/locale/serverTime';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { useScreen } from '#/shell/navigation/useScreen';
import { serverNumber } from '#/workout-model/numbers';
import { backHome } from '../useHomeWays';
import {
  type DeviceObservation,
  type HomeDeviceEntry,
  homeDeviceName,
  recoveryReadings,
} from './homeDevices';
import { missingFactors, readinessColor } from './readiness';

/**
 * Width of all three forms, so what stands beside them keeps its room whichever is shown.
 */
export const SOURCE_SIZE = 130;

interface ReadinessSourceProps {
  today: Readiness;
  source: HomeDeviceEntry | undefined;
}

/** What tells of recovery: a device with its readings, else the score, else the way to link one. */
export function ReadinessSource({ today, source }: ReadinessSourceProps) {
  const { open } = useScreen<'homeDashboard'>();
  const connect = () => open('connections', backHome, 'setting');
  // A device goes before the score even if it has sent nothing yet; its tile then says that data
  // are awaited.
  if (source) return <RecoveryTile source={source} onPress={connect} />;
  if (missingFactors(today).length === 0) {
    // The ring needs a whole number from 0 to 100: 71.6 becomes 72, 104 becomes 100, and a score
    // that can't be read counts as 0.
    const score = clamp(Math.round(serverNumber(today.score) ?? 0), 0, 100);
    const color = readinessColor(today.level);
    return <BalanceRing label={t('native.nb91faec99da4')} value={score} color={color} />;
  }
  // Reached only without a device and with factors missing, when there is neither a reading nor a
  // full score to show.
  return (
    <PressTarget accessibilityLabel={t('readinessWearables.connectRecovery')} onPress={connect}>
      <Image source={picture} resizeMode="contain" style={styles.picture} />
    </PressTarget>
  );
}

interface BalanceRingProps {
  label: string;
  /** From 0 to 100. */
  value: number;
  /**
   * Given to the ring as both ends of its gradient, which makes it a single colour.
   */
  color: string;
}

/**
 * The ring and its label form one element for screen readers, a progress bar that speaks the label
 * and the number together.
 */
function BalanceRing({ label, value, color }: BalanceRingProps) {
  const theme = useXeltoTheme();
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={`${label} ${value}`}
      accessibilityValue={{ min: 0, max: 100, now: value }}
    >
      <XeltoRadialMetric
        value={value}
        display={value}
        gradient={[color, color]}
        size={SOURCE_SIZE}
        strokeWidth={8}
        sunken={false}
      />
      <DataText
        numberOfLines={2}
        adjustsFontSizeToFit
        maxFontSizeMultiplier={1.1}
        style={[styles.label, { color: theme.textMuted }]}
      >
        {label}
      </DataText>
    </View>
  );
}

/**
 * The tile shows every reading of the device, those without a value included, and adds a note when
 * none has arrived.
 */
function RecoveryTile({ source, onPress }: { source: HomeDeviceEntry; onPress: () => void }) {
  const theme = useXeltoTheme();
  const name = homeDeviceName(source);
  const readings = recoveryReadings(source);
  // Looks at the observations, not at the values. An empty list counts as silent too, since every
  // holds for it.
  const isSilent = readings.every(({ reading }) => !reading);
  // In the spoken list a reading without a value adds no text, whereas the drawn row shows MISSING
  // for it.
  return (
    <PressTarget
      accessibilityLabel={t('readinessWearables.connectedTo', { device: name })}
      value={[
        ...readings.map(({ label, value }) => value && `${label}: ${value}`),
        isSilent && t('readinessWearables.awaitingData'),
      ]}
      onPress={onPress}
      style={({ pressed }) => [
        styles.tile,
        { backgroundColor: theme.control },
        pressed && styles.pressed,
      ]}
    >
      <DataText
        numberOfLines={2}
        maxFontSizeMultiplier={1.3}
        style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}
      >
        {name}
      </DataText>
      {readings.map((each) => (
        <Reading key={each.label} {...each} />
      ))}
      {isSilent && (
        <DataText style={[styles.text, { color: theme.textMuted }]}>
          {t('readinessWearables.awaitingData')}
        </DataText>
      )}
    </PressTarget>
  );
}

interface ReadingProps {
  label: string;
  value: string | undefined;
  /**
   * Supplies the time of the reading; without it the row has no date.
   */
  reading: DeviceObservation | undefined;
}

/**
 * The time from the server is first turned into a day by the phone's calendar and only then
 * written out, so the date follows the user's own day.
 */
function Reading({ label, value = MISSING, reading }: ReadingProps) {
  const theme = useXeltoTheme();
  const small = [styles.text, { color: theme.textMuted }];
  return (
    <View>
      <DataText numberOfLines={1} adjustsFontSizeToFit style={small}>
        {label}
      </DataText>
      <DataText style={[styles.value, { color: theme.text }]}>{value}</DataText>
      {reading && (
        <DataText calendar style={small}>
          {shortDayText(phoneDay(new Date(serverTime(reading.recorded_at))))}
        </DataText>
      )}
    </View>
  );
}

/**
 * The label's place is measured for a ring of 130: 26 off each side leaves 78 for the words. If
 * SOURCE_SIZE changes, top, left and right have to follow.
 */
const styles = StyleSheet.create({
  picture: { width: SOURCE_SIZE, height: 106 },
  // Within the ring, below its figure.
  label: {
    position: 'absolute',
    top: 80,
    left: 26,
    right: 26,
    fontSize: 10,
    lineHeight: 14,
    textAlign: 'center',
  },
  tile: { width: SOURCE_SIZE, gap: 6, padding: 10, borderRadius: 14, alignItems: 'stretch' },
  pressed: { opacity: 0.7 },
  // The way to the guide stands in the corner.
  name: { fontSize: 13, lineHeight: 20, marginRight: 24 },
  text: { fontSize: 11, lineHeight: 17 },
  value: { fontFamily: xeltoFonts.numberBold, fontSize: 15, lineHeight: 22 },
});
