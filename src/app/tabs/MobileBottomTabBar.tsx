import { useEffect, useRef, useState } from 'react';
import {
  Animated,
  Easing,
  type HostInstance,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { useAppSelector } from '#/backend/store/store';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { Row } from '#/design/Row';
import { useXeltoTheme } from '#/design/theme/provider';
import { shadow } from '#/design/theme/shadow';
import { t } from '#/locale/translate';
import { leadTo } from '#/platform/screenFocus';
import { type MainTabKey, registerMainTabNavigation } from '#/shell/navigation/tabRegistry';
import { canRecordWorkout } from '#/workout-model/recordingRights';
import { isCoachUser } from '#/workout-model/role';
import { AddButton } from './AddButton';
import { canAccessCharts } from './access';
import { BAR_HEIGHT, CAPSULE_HEIGHT, useBarBase } from './barRoom';
import { bottomNavigationColors } from './bottomNavigationColors';
import { SpeedDial } from './SpeedDial';
import { TabButton } from './TabButton';

interface MobileBottomTabBarProps {
  /** The tab navigator's. */
  state: { index: number };
  /** A coach without athletes: most tabs only explain what is missing. */
  coachMenuLocked: boolean;
  fabOpen: boolean;
  onFabOpenChange: (open: boolean) => void;
  onCoachMenuLocked: () => void;
  onTabNavigate: (key: MainTabKey) => void;
  onFabRoute: (route: string) => void;
  onFabAtp: () => void;
}

/** By the navigator's order; the tabs after these have no button. */
const tabKeys: readonly MainTabKey[] = ['home', 'calendar', 'charts', 'records'];

const DIAL_OPENS_MS = 250;
const DIAL_CLOSES_MS = 10;
/** The annual plan is heavy: the dial goes first. */
const PLAN_DELAY_MS = 270;

/** 0 while the dial is closed, 1 while it is open, and on its way in between. */
function useDialProgress(open: boolean): Animated.Value {
  const reduced = useReducedMotion();
  const [progress] = useState(() => new Animated.Value(open ? 1 : 0));
  useEffect(() => {
    const toValue = open ? 1 : 0;
    if (reduced) {
      progress.setValue(toValue);
      return undefined;
    }
    const move = Animated.timing(progress, {
      toValue,
      duration: open ? DIAL_OPENS_MS : DIAL_CLOSES_MS,
      easing: Easing.linear,
      useNativeDriver,
    });
    move.start();
    return () => move.stop();
  }, [open, reduced, progress]);
  return progress;
}

/** The floating bar of the main tabs, with a dial of shortcuts behind its "+". */
export function MobileBottomTabBar({
  state,
  coachMenuLocked,
  fabOpen,
  onFabOpenChange,
  onCoachMenuLocked,
  onTabNavigate,
  onFabRoute,
  onFabAtp,
}: MobileBottomTabBarProps) {
  const theme = useXeltoTheme();
  const { width } = useWindowDimensions();
  const base = useBarBase();
  const isCoach = useAppSelector(({ Me }) => isCoachUser(Me?.user));
  const chartAccess = useAppSelector(({ Me }) => canAccessCharts(Me?.user));
  const mayRecord = useAppSelector(({ Me }) => canRecordWorkout(Me?.user));
  const progress = useDialProgress(fabOpen);

  useEffect(
    () =>
      registerMainTabNavigation((key) => {
        if (coachMenuLocked) onCoachMenuLocked();
        else if (key !== 'charts' || chartAccess) onTabNavigate(key);
      }),
    [coachMenuLocked, chartAccess, onCoachMenuLocked, onTabNavigate],
  );

  /** On the way to the annual plan: a second press would reach what lies below the menu. */
  const [leading, setLeading] = useState(false);
  const planTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(planTimer.current), []);

  const isDark = theme.name === 'dark';
  const colors = bottomNavigationColors(isDark);
  const selected = tabKeys[state.index];

  const add = useRef<HostInstance>(null);
  const goesOn = useRef(false);
  useEffect(() => {
    if (!fabOpen) return undefined;
    goesOn.current = false;
    // Nothing was chosen: the focus goes back to what opened the dial.
    return () => {
      if (!goesOn.current) leadTo(add.current);
    };
  }, [fabOpen]);

  const closeDial = () => {
    goesOn.current = true;
    onFabOpenChange(false);
  };
  const toTab = (key: MainTabKey) => {
    closeDial();
    onTabNavigate(key);
  };
  const toRoute = (route: string) => {
    closeDial();
    onFabRoute(route);
  };
  const toPlan = () => {
    closeDial();
    setLeading(true);
    planTimer.current = setTimeout(() => {
      setLeading(false);
      onFabAtp();
    }, PLAN_DELAY_MS);
  };
  const unlessLocked = (go: () => void) => (coachMenuLocked ? onCoachMenuLocked() : go());
  const openFromDial = (route: string) => {
    if (route === 'charts') toTab('charts');
    else if (route === 'atp') toPlan();
    else unlessLocked(() => toRoute(route));
  };

  return (
    // No higher than what is in it: nothing else of the screen lies below.
    <View
      style={[styles.layer, !fabOpen && !leading && { top: 'auto', height: base + BAR_HEIGHT }]}
    >
      {fabOpen && (
        <SpeedDial
          progress={progress}
          base={base}
          chartAccess={chartAccess}
          onClose={() => onFabOpenChange(false)}
          onOpen={openFromDial}
        />
      )}
      <Row
        style={[
          styles.capsule,
          {
            bottom: base,
            width: Math.min(width - 32, 340),
            backgroundColor: colors.surface,
            borderColor: colors.border,
          },
          shadow({ color: '#000000', x: 0, y: 4, opacity: isDark ? 0.16 : 0.12, radius: 10 }),
        ]}
      >
        <TabButton
          label={t(isCoach ? 'tabs.athletes' : 'tabs.home')}
          icon={isCoach ? 'ion/people-outline' : 'ion/home-outline'}
          colors={colors}
          selected={selected === 'home'}
          onPress={() => toTab('home')}
        />
        <TabButton
          label={t('tabs.calendar')}
          icon={selected === 'calendar' ? 'ion/calendar' : 'ion/calendar-outline'}
          colors={colors}
          selected={selected === 'calendar'}
          locked={coachMenuLocked}
          onPress={() => unlessLocked(() => toTab('calendar'))}
        />
        <AddButton
          ref={add}
          colors={colors}
          progress={progress}
          open={fabOpen}
          locked={coachMenuLocked}
          onPress={() => unlessLocked(() => onFabOpenChange(!fabOpen))}
        />
        <TabButton
          label={t('native.n6e42b0df8b73')}
          caption={t('tabs.record')}
          icon="ion/play-outline"
          iconColor={isDark ? theme.text : '#000000'}
          colors={colors}
          disabled={!mayRecord}
          onPress={() => toRoute('recordWorkout')}
        />
        <TabButton
          label={t('tabs.records')}
          caption={t('tabs.recordsShort')}
          icon="ion/trophy-outline"
          colors={colors}
          selected={selected === 'records'}
          locked={coachMenuLocked}
          onPress={() => unlessLocked(() => toTab('records'))}
        />
      </Row>
      {leading && <View style={styles.shield} />}
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none', alignItems: 'center' },
  /** Phones have no view for one that draws and hears nothing, unless it keeps touches from what is in it. */
  shield: { ...StyleSheet.absoluteFill, pointerEvents: 'box-only' },
  capsule: {
    position: 'absolute',
    alignItems: 'stretch',
    height: CAPSULE_HEIGHT,
    borderRadius: CAPSULE_HEIGHT / 2,
    borderWidth: 1,
    paddingVertical: 3,
    paddingHorizontal: 7,
  },
});
