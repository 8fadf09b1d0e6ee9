import { memo, type ReactNode, useEffect, useRef, useState } from 'react';
import { type HostInstance, ScrollView, StyleSheet, View } from 'react-native';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { usePager } from '#/design/controls/usePager';
import { contentColumn } from '#/design/layout';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { DataText } from '#/design/text/DataText';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { subscribeBackButton } from '#/platform/backButton';
import { inertProps } from '#/platform/inert';
import { leadTo } from '#/platform/screenFocus';
import { ScreenStatusBar } from '#/shell/navigation/ScreenStatusBar';
import { useAppActive } from '#/shell/requests/useAppActive';
import { type DisplayLanguage, formatTime, recorderDigits } from '../display/format';
import { useRecorderTheme } from '../display/recorderTheme';
import { RecorderDataPage } from '../pages/RecorderDataPage';
import { RecorderMetricsPage } from '../pages/RecorderMetricsPage';
import { RecorderPanelBoundary } from '../pages/RecorderPanelBoundary';
import { StructuredWorkoutPanel } from '../pages/StructuredWorkoutPanel';
import type { RecorderPreferences } from '../preferences/preferences';
import type { RecordingLap, RecordingSport, RecordingState, WorkoutPlan } from '../types';
import { ActionRow } from './ActionRow';
import { Countdown } from './Countdown';
import { MapPage } from './MapPage';
import { type Options, OptionsSheet } from './OptionsSheet';
import { type DashboardPage, useDashboardPages } from './pages';
import { RecorderFinishSheet } from './RecorderFinishSheet';
import { type GpsCheck, StatusRow } from './StatusRow';
import { TopBar } from './TopBar';
import { useCountdown } from './useCountdown';
import { useLapNotice } from './useLapNotice';

export interface RecorderDashboardProps {
  state: RecordingState;
  sport: RecordingSport;
  preferences: RecorderPreferences;
  onPreferences: (patch: Partial<RecorderPreferences>) => void;
  preferencesReady?: boolean;
  preferencesSaveError?: boolean;
  plan?: WorkoutPlan | null;
  planLoading?: boolean;
  planError?: string;
  /** The athlete's zone settings. */
  setting?: { ftp?: number | string | null } | null;
  starting?: boolean;
  /** False while another screen lies over it. */
  focused?: boolean;
  /** In place of the sport's name. */
  sportLabel?: string;
  sportLocked?: boolean;
  onSport?: (sport: RecordingSport) => void;
  gpsCheck?: GpsCheck;
  onCheckGps?: () => void;
  hrConnected?: boolean;
  sensorCount?: number;
  athleteHeader?: ReactNode;
  map?: ReactNode;
  /**
   * Asks for what a recording needs, and says whether it can begin. Whoever locks the phone as the countdown
   * ends isn't asked anything any more.
   */
  onPrepare?: () => Promise<boolean>;
  onStart: () => void;
  onPause?: () => void;
  onResume?: () => void;
  onLap?: () => void;
  onStop?: () => Promise<void>;
  onSensors?: () => void;
  onHistory?: () => void;
  onBack?: () => void;
  /** Told whether it is settled by now whom the recording is for. */
  onOwnerLockChange?: (locked: boolean) => void;
}

const unchecked: GpsCheck = { status: 'unchecked' };

/** All that the athlete sees and touches of a recording. What it does is its callbacks' matter. */
export function RecorderDashboard(props: RecorderDashboardProps) {
  useLocale();
  const theme = useRecorderTheme();
  const front = useAppActive();
  const { state, sport, preferences, plan = null, starting = false } = props;
  const { gpsCheck = unchecked, preferencesReady = true, onOwnerLockChange } = props;
  const { numberLanguage } = preferences;
  const [sheet, setSheet] = useState<Options | 'finish' | null>(null);
  const [locked, setLocked] = useState(false);
  const [focus, setFocus] = useState(false);
  const countdown = useCountdown(props.onStart, props.focused);
  const finish = useFinish(props.onStop, () => setSheet(null));
  const lap = useLapNotice(state);
  const idle = state.status === 'idle';
  const pages = useDashboardPages(sport, plan !== null);
  const pager = usePager(pages.length);
  const page = pages[pager.current];
  const goTo = (page: DashboardPage) => locked || pager.goTo(pages.indexOf(page));

  const ownerLocked = countdown.left !== null || starting || !idle;
  useEffect(() => onOwnerLockChange?.(ownerLocked), [onOwnerLockChange, ownerLocked]);
  const largeNumbers = useRef<HostInstance>(null);
  const fullView = useRef<HostInstance>(null);
  useEffect(() => {
    if (!focus) return undefined;
    // Each of the two buttons goes with its view: the other one takes the focus.
    leadTo(fullView.current);
    const stop = subscribeBackButton(() => {
      setFocus(false);
      return true;
    });
    return () => {
      stop();
      leadTo(largeNumbers.current);
    };
  }, [focus]);
  // A new recording begins with free controls.
  if (idle && locked) setLocked(false);

  const alert =
    props.planError ||
    (state.storageError && t('recorder.storageFailed')) ||
    (props.preferencesSaveError && t('recorder.preferencesFailed')) ||
    gpsCheck.message;

  return (
    <SafeArea plain style={{ backgroundColor: theme.surface }}>
      {focus && <ScreenStatusBar hidden />}
      {!focus && (
        <>
          <View {...inertProps(locked)} style={[styles.header, locked && styles.locked]}>
            {props.athleteHeader}
          </View>
          <TopBar
            idle={idle}
            locked={locked}
            cues={preferences.cues}
            title={page ? t(`recorder.page.${page}`) : ''}
            subtitle={
              locked ? t('recorder.locked') : props.sportLabel || t(`recorder.sport.${sport}`)
            }
            canChooseSport={idle && !plan && !props.sportLocked}
            settingsReady={preferencesReady}
            onLock={setLocked}
            onBack={props.onBack}
            largeNumbers={largeNumbers}
            onFocus={() => setFocus(true)}
            onChooseSport={() => setSheet('sport')}
            onSensors={props.onSensors}
            onSettings={() => setSheet('settings')}
          />
          <DSSegmented
            size="sm"
            style={contentColumn}
            options={pages.map((page) => ({
              value: page,
              label: t(`recorder.page.${page}`),
              disabled: locked,
            }))}
            value={pages[pager.current]}
            onChange={goTo}
          />
        </>
      )}
      <View {...inertProps(locked)} style={[styles.pager, !focus && contentColumn]}>
        <ScrollView
          {...pager.scrollProps}
          horizontal
          pagingEnabled
          directionalLockEnabled
          bounces={false}
          showsHorizontalScrollIndicator={false}
          scrollEnabled={!locked}
        >
          {pages.map((page, at) => (
            <View
              key={page}
              {...inertProps(at !== pager.current)}
              style={[styles.page, { width: pager.width }]}
            >
              <DashboardPanel
                {...props}
                page={page}
                seen={front && at === pager.current}
                inSight={at === pager.current || pager.moving}
                locked={locked}
                focus={focus}
              />
            </View>
          ))}
        </ScrollView>
      </View>
      {lap && (
        <View style={styles.noticePlace}>
          <DataText
            live
            style={[styles.notice, { color: theme.onAccent, backgroundColor: theme.accent }]}
          >
            {lapText(lap, numberLanguage)}
          </DataText>
        </View>
      )}
      <StatusRow
        status={state.status}
        gpsHasFix={state.gpsHasFix}
        sport={sport}
        focus={focus}
        locked={locked}
        gpsCheck={gpsCheck}
        sensorCount={props.sensorCount ?? 0}
        numberLanguage={numberLanguage}
        onCheckGps={props.onCheckGps}
        onShowMap={() => goTo('map')}
        fullView={fullView}
        onFullView={() => setFocus(false)}
      />
      {alert && (
        <DataText
          accessibilityRole="alert"
          numberOfLines={2}
          style={[styles.alert, { color: theme.alert }]}
        >
          {alert}
        </DataText>
      )}
      <ActionRow
        status={state.status}
        lapCount={state.lapCount}
        locked={locked}
        planned={plan !== null}
        starting={starting}
        canStart={
          !starting &&
          countdown.left === null &&
          preferencesReady &&
          !props.planLoading &&
          !props.planError
        }
        numberLanguage={numberLanguage}
        onStart={async () => {
          const isReady = (await props.onPrepare?.()) ?? true;
          if (isReady) countdown.start(preferences.countdown);
        }}
        onPause={props.onPause}
        onResume={props.onResume}
        onLap={props.onLap}
        onFinish={() => setSheet('finish')}
      />
      <OptionsSheet
        open={sheet === 'finish' ? null : sheet}
        onClose={() => setSheet(null)}
        preferences={preferences}
        onPreferences={props.onPreferences}
        running={!idle}
        structured={plan !== null}
        sport={sport}
        onSport={props.onSport}
        onHistory={props.onHistory}
      />
      <RecorderFinishSheet
        visible={sheet === 'finish'}
        saving={finish.saving}
        elapsedTime={state.elapsedTime}
        distance={state.distance}
        sport={sport}
        numberLanguage={numberLanguage}
        onClose={() => setSheet(null)}
        onConfirm={finish.confirm}
      />
      <Countdown
        left={countdown.left || null}
        sport={sport}
        numberLanguage={numberLanguage}
        onCancel={countdown.cancel}
      />
    </SafeArea>
  );
}

const lapText = ({ index, startT, endT }: RecordingLap, language: DisplayLanguage): string =>
  recorderDigits(`${t('recorder.lapSaved')} ${index} · ${formatTime(endT - startT)}`, language);

async function succeeds(action: (() => Promise<void>) | undefined): Promise<boolean> {
  try {
    await action?.();
    return true;
  } catch {
    return false;
  }
}

/** Finishes once, however often it is asked to meanwhile; the sheet stays for another try where that failed. */
function useFinish(onStop: RecorderDashboardProps['onStop'], close: () => void) {
  const [saving, setSaving] = useState(false);
  const busy = useRef(false);
  const confirm = async () => {
    if (busy.current) return;
    busy.current = true;
    setSaving(true);
    if (await succeeds(onStop)) close();
    busy.current = false;
    setSaving(false);
  };
  return { saving, confirm };
}

interface DashboardPanelProps extends RecorderDashboardProps {
  page: DashboardPage;
  /** In front of the athlete's eyes. */
  seen: boolean;
  /** Also while it slides in or out. */
  inSight: boolean;
  locked: boolean;
  focus: boolean;
}

const failureTexts: Record<DashboardPage, TextKey> = {
  live: 'recorder.failed.metrics',
  averages: 'recorder.failed.metrics',
  laps: 'recorder.failed.laps',
  map: 'recorder.failed.map',
  workout: 'recorder.failed.workout',
};

/** Each second brings new figures: a page that nobody sees waits with them. */
const isOutOfSight = (before: DashboardPanelProps, now: DashboardPanelProps): boolean =>
  !before.inSight && !now.inSight;

/** One page. Should it fail to draw, a line stands in its place. */
const DashboardPanel = memo(function DashboardPanel({
  page,
  seen,
  locked,
  focus,
  ...props
}: DashboardPanelProps) {
  const theme = useRecorderTheme();
  const { state, sport, preferences, plan } = props;
  const recording = state.status === 'recording';
  const guarded = (content: ReactNode) => (
    <RecorderPanelBoundary
      name={page}
      resetKey={state.sessionId}
      fallback={
        <DataText style={[styles.failed, { color: theme.textSubtle }]}>
          {t(failureTexts[page])}
        </DataText>
      }
    >
      {content}
    </RecorderPanelBoundary>
  );
  switch (page) {
    case 'map':
      return (
        <MapPage state={state} numberLanguage={preferences.numberLanguage}>
          {guarded(seen && props.map)}
        </MapPage>
      );
    case 'laps':
      return guarded(<RecorderDataPage state={state} sport={sport} preferences={preferences} />);
    case 'workout':
      return guarded(
        plan && (
          <ScrollView
            nestedScrollEnabled
            showsVerticalScrollIndicator={false}
            contentContainerStyle={styles.workout}
          >
            <StructuredWorkoutPanel
              plan={plan}
              progress={state.workout}
              active={recording && !locked}
              state={state}
              preferences={preferences}
              hrConnected={props.hrConnected}
              motionActive={recording && seen}
            />
          </ScrollView>
        ),
      );
    default:
      return guarded(
        <RecorderMetricsPage
          mode={page}
          state={state}
          sport={sport}
          preferences={preferences}
          setting={props.setting ?? null}
          focus={focus}
          motionActive={recording && seen}
          onMetric={(mainMetric) => props.onPreferences({ mainMetric })}
        />,
      );
  }
}, isOutOfSight);

const styles = StyleSheet.create({
  // What the header opens lies over the rest.
  header: { zIndex: 20 },
  locked: { opacity: 0.4 },
  pager: { flex: 1 },
  page: { height: '100%' },
  // Over the figures: they must not jump while somebody looks.
  noticePlace: { height: 0, pointerEvents: 'none' },
  notice: {
    position: 'absolute',
    bottom: 8,
    alignSelf: 'center',
    paddingVertical: 4,
    paddingHorizontal: 14,
    borderRadius: 14,
    overflow: 'hidden',
    fontSize: 14,
    lineHeight: 22,
    textAlign: 'center',
  },
  alert: {
    ...contentColumn,
    paddingHorizontal: 12,
    paddingBottom: 6,
    fontSize: 13,
    lineHeight: 20,
  },
  failed: { padding: 24, fontSize: 14, lineHeight: 22, textAlign: 'center' },
  workout: { paddingHorizontal: 8, paddingVertical: 4 },
});
