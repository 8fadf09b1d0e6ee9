/*
 * Shows a strip for a ring that is being connected or read, and renders nothing otherwise. The
 * state comes from the `connection` prop or, without one, from the account's ring. The strip
 * clamps the progress once and uses that number for the badge, the accessibility value and the
 * animated bar. Two hooks own the animations, and both follow the reduced-motion setting.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { clamp } from '#/platform/clamp';
import { type RingConnectionState, useAccountRing } from '#/shell/chrome/deviceConnections';

type Progress = Pick<RingConnectionState, 'connecting' | 'syncing' | 'syncProgress'>;

/** How far the ring's connection or the reading of its history has come; nothing while it rests. */
export function RingSyncProgress({ connection }: { connection?: Progress | null }) {
  // Called even when `connection` is given, since hooks must run in the same order at each render.
  // A `connection` of null falls back to the account too, just as a missing one does.
  const account = useAccountRing();
  const ring = connection ?? account;
  return ring && (ring.connecting || ring.syncing) ? <Strip ring={ring} /> : null;
}

function Strip({ ring: { connecting, syncing, syncProgress = 0 } }: { ring: Progress }) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  const { row } = useAppLayout();
  const percent = clamp(syncProgress, 0, 100);
  const turn = useTurning();
  const fill = useFill(percent);
  const shown = `${percent}%`;
  // Connecting wins over syncing for the label and the icon, while the badge and the bar depend on
  // `syncing` alone.
  const label = connecting ? t('ring.connecting') : t('ring.syncing');
  // Connecting has no measurable share, so a text stands in for the numbers.
  const value = syncing
    ? { 'aria-valuemin': 0, 'aria-valuemax': 100, 'aria-valuenow': percent }
    : { 'aria-valuetext': label };
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={label}
      aria-busy
      {...value}
      style={styles.strip}
    >
      <View style={[styles.line, row]}>
        <Animated.View style={{ transform: [{ rotate: turn }] }}>
          <Icon
            name={connecting ? 'ion/bluetooth' : 'ion/sync-outline'}
            size={18}
            color={theme.name === 'dark' ? brandAction.background : theme.accentText}
          />
        </Animated.View>
        <DataText kind="large" bold style={styles.label}>
          {label}
        </DataText>
        {syncing && (
          <View style={styles.badge}>
            <DataText style={[styles.percent, { fontFamily: theme.fontBold }]}>{shown}</DataText>
          </View>
        )}
      </View>
      {syncing && (
        <>
          <View
            style={[
              styles.track,
              { backgroundColor: theme.hairline, alignItems: isRtl ? 'flex-end' : 'flex-start' },
            ]}
          >
            <Animated.View style={[styles.fill, { width: fill }]} />
          </View>
          <DataText kind="small" tone="muted">
            {t('ring.progressNote')}
          </DataText>
        </>
      )}
    </View>
  );
}

function useTurning() {
  const still = useReducedMotion();
  const [turn] = useState(() => new Animated.Value(0));
  useEffect(() => {
    // Without this the icon would stay at the angle where the loop stopped when reduced motion is
    // switched on.
    turn.setValue(0);
    if (still) return undefined;
    // Linear easing and an end at 360 degrees, which looks like 0, hide the seam between two
    // turns; a quarter of the 1400 ms gives 90 degrees.
    const animation = Animated.loop(
      Animated.timing(turn, {
        toValue: 1,
        duration: 1400,
        easing: Easing.linear,
        useNativeDriver,
      }),
    );
    animation.start();
    return () => animation.stop();
  }, [still, turn]);
  return turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '360deg'] });
}

function useFill(percent: number) {
  const still = useReducedMotion();
  // Starting at the current percentage keeps the bar from growing from zero when the strip appears
  // in the middle of a sync.
  const [fill] = useState(() => new Animated.Value(percent));
  useEffect(() => {
    // From 40 to 55 the bar glides for 220 ms, or jumps with reduced motion. The native driver
    // can't animate `width`, so it must stay off here.
    const animation = Animated.timing(fill, {
      toValue: percent,
      duration: still ? 0 : 220,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    });
    animation.start();
    return () => animation.stop();
  }, [fill, percent, still]);
  return fill.interpolate({ inputRange: [0, 100], outputRange: ['0%', '100%'] });
}

const styles = StyleSheet.create({
  strip: { alignSelf: 'stretch', gap: 8 },
  line: { alignItems: 'center', gap: 10 },
  label: { flex: 1 },
  badge: {
    paddingHorizontal: 10,
    paddingVertical: 2,
    borderRadius: 999,
    backgroundColor: brandAction.background,
  },
  percent: { fontSize: 13, lineHeight: 20, color: brandAction.foreground },
  track: { height: 6, borderRadius: 3, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: 3, backgroundColor: brandAction.background },
});
