/*
 * Puts the source of today's readiness beside the form orb, with the thresholds below if wanted,
 * and follows it with the card of cycling computers. The device state is split between the two:
 * recovery goes to the source, cycling to the card. Two pieces of state are kept here, whether the
 * guide is open and how wide the orb may be. The orb's width is measured after layout and fed back
 * into the next render.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Athlete, Id, Numeric, Readiness } from '#/backend/types';
import { FormOrb, formOrbFigures } from '#/charts/render/orb/FormOrb';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { useScreen } from '#/shell/navigation/useScreen';
import { serverNumber } from '#/workout-model/numbers';
import { HomeOverviewSurface } from '../HomeOverviewSurface';
import { CyclingComputersCard } from './CyclingComputersCard';
import type { HomeDeviceState } from './homeDevices';
import { ReadinessGuide } from './ReadinessGuide';
import { ReadinessSource, SOURCE_SIZE } from './ReadinessSource';
import { ReadinessThresholds } from './ReadinessThresholds';

interface HomeReadinessCardProps {
  today: Readiness;
  ctl?: Numeric | null;
  tsb?: Numeric | null;
  /**
   * Goes to the readiness chart and to the thresholds; the orb itself is drawn from tsb and ctl
   * alone.
   */
  athleteUserId?: Id;
  athleteSnapshot?: Athlete | null;
  /**
   * Counts as true when left out, so a parent has to pass false to hide the thresholds.
   */
  showThresholds?: boolean;
  devices: HomeDeviceState;
}

/** An athlete's readiness beside what it is told from. */
export function HomeReadinessCard({
  today,
  ctl,
  tsb,
  athleteUserId,
  athleteSnapshot,
  showThresholds = true,
  devices,
}: HomeReadinessCardProps) {
  const theme = useXeltoTheme();
  const { open } = useScreen<'homeDashboard'>();
  // Set by the small info button and cleared by the guide's own onClose. The guide stays mounted
  // and is told through its visible prop.
  const [guideOpen, setGuideOpen] = useState(false);
  // A guess for the first render, before onLayout reports the real width. The clamp then keeps the
  // orb between 1 and 216: a width of 180 is used as it is, 260 gives 216, and 0 gives 1 rather
  // than an orb without size.
  const [room, setRoom] = useState(150);
  // A fragment, so the readiness surface and the computers card are separate children of whatever
  // holds them, and the spacing between them is up to that parent.
  return (
    <>
      <HomeOverviewSurface testID="home-readiness">
        <Row style={styles.row}>
          <View style={styles.source}>
            <ReadinessSource today={today} source={devices.recovery} />
            <PressTarget
              accessibilityLabel={t('native.n4401777f8ed9')}
              hitSlop={8}
              onPress={() => setGuideOpen(true)}
              style={[styles.about, { backgroundColor: theme.control }]}
            >
              <Icon name="ion/information-circle-outline" size={18} color={theme.textMuted} />
            </PressTarget>
          </View>
          <PressTarget
            accessibilityLabel={t('home.formHero.capacityDetails')}
            value={formOrbFigures(serverNumber(tsb), ctl)}
            onPress={() =>
              open('readinessChart', { athleteId: athleteUserId, metric: 'readiness' })
            }
            onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}
            style={({ pressed }) => [styles.orb, pressed && styles.pressed]}
          >
            <FormOrb
              aria-hidden
              value={serverNumber(tsb)}
              fitness={ctl}
              size={clamp(room, 1, 216)}
            />
          </PressTarget>
        </Row>
        {showThresholds && (
          <ReadinessThresholds athleteId={athleteUserId} athleteSnapshot={athleteSnapshot} />
        )}
      </HomeOverviewSurface>
      <CyclingComputersCard computers={devices.cycling} />
      <ReadinessGuide
        visible={guideOpen}
        today={today}
        tsb={tsb}
        onClose={() => setGuideOpen(false)}
      />
    </>
  );
}

/**
 * The orb's target takes its width from the row, through flex 1 and minWidth 0, not from the orb
 * inside it. That matters because this width sets the orb's size: were it to depend on the orb,
 * each measurement could change the next. The source column is fixed at SOURCE_SIZE, and the info
 * button lies over its top right corner without taking up room.
 */
const styles = StyleSheet.create({
  row: { gap: 12 },
  source: { width: SOURCE_SIZE, minHeight: SOURCE_SIZE, justifyContent: 'center' },
  about: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 28,
    minWidth: 28,
    height: 28,
    minHeight: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
  },
  orb: { flex: 1, minWidth: 0, alignItems: 'center' },
  pressed: { opacity: 0.88 },
});
