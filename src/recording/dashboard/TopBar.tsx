/*
 * Lays out the top of the recorder: back or lock button, large numbers, the title that opens the
 * choice of sport, sensors and settings. The lock is owned by the parent: presses pass through
 * `press` and `lock`, which calls `onLock` with the wanted state, and the new `locked` comes back
 * as a prop. Locking takes one press, while unlocking by touch takes a long one.
 */
import { useRef } from 'react';
import { type GestureResponderEvent, StyleSheet } from 'react-native';
import { contentColumn, useAppLayout } from '#/design/layout';
import { PressTarget, type PressTargetProps } from '#/design/motion/PressTarget';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { vibrate } from '#/platform/vibration';
import { useRecorderTheme } from '../display/recorderTheme';
import { RecorderRoundButton } from './RecorderRoundButton';

/**
 * How long a finger must stay on the button to unlock.
 */
const UNLOCK_MS = 900;
const LOCK_VIBRATION_MS = 35;
/** A key that is held presses again and again. */
const KEY_REPEATS_MS = 600;

/** Keys and screen readers can't hold a button, and neither can rain press a key. */
function isByKey({ nativeEvent }: GestureResponderEvent): boolean {
  // A click made by a key has a `detail` of 0, and a native touch event carries `changedTouches`.
  // An event with neither counts as coming from a key or a screen reader.
  const { detail, changedTouches } = nativeEvent as { detail?: number; changedTouches?: unknown };
  return !detail && !changedTouches;
}

interface TopBarProps {
  idle: boolean;
  locked: boolean;
  /** Confirms the lock under the finger. */
  cues: boolean;
  title: string;
  subtitle: string;
  /**
   * Decides alone whether the title can be pressed; `locked` only changes the colour of the
   * subtitle.
   */
  canChooseSport: boolean;
  settingsReady: boolean;
  onLock: (locked: boolean) => void;
  onBack?: () => void;
  /** The button that `onFocus` belongs to. */
  largeNumbers: PressTargetProps['ref'];
  onFocus: () => void;
  onChooseSport: () => void;
  onSensors?: () => void;
  onSettings: () => void;
}

export function TopBar({ largeNumbers, ...bar }: TopBarProps) {
  const theme = useRecorderTheme();
  const { chevronBackIcon } = useAppLayout();
  const { locked } = bar;
  // Minus infinity makes the gap before the first press infinite, so that one is never taken for a
  // repeat.
  const pressedAt = useRef(Number.NEGATIVE_INFINITY);
  const lock = (next: boolean) => {
    // Drops calls that change nothing, so a short tap on a locked button or a long press on an
    // open one neither vibrates nor calls `onLock`.
    if (next === locked) return;
    if (bar.cues) vibrate(LOCK_VIBRATION_MS);
    bar.onLock(next);
  };
  const press = (event: GestureResponderEvent) => {
    const now = performance.now();
    const isRepeated = now - pressedAt.current < KEY_REPEATS_MS;
    // Stored for repeats too, so a held key stays ignored however long it is held. Of presses at
    // 0, 500 and 1000 ms only the first counts, since each later one follows the last by 500.
    pressedAt.current = now;
    // When unlocked, any press asks for the lock. When locked, a key asks to unlock, but a short
    // touch asks for the lock that is already there, which `lock` drops.
    if (!isRepeated) lock(!locked || !isByKey(event));
  };
  return (
    <Row ref={wayOut} style={styles.bar}>
      {bar.idle ? (
        <RecorderRoundButton
          icon={`ion/${chevronBackIcon}`}
          accessibilityLabel={t('headerParity.back')}
          onPress={() => bar.onBack?.()}
        />
      ) : (
        <RecorderRoundButton
          icon={locked ? 'ion/lock-closed' : 'ion/lock-open-outline'}
          accessibilityLabel={t(locked ? 'recorder.unlock' : 'recorder.lock')}
          selected={locked}
          delayLongPress={UNLOCK_MS}
          onPress={press}
          onLongPress={() => lock(false)}
        />
      )}
      <RecorderRoundButton
        ref={largeNumbers}
        icon="ion/expand-outline"
        accessibilityLabel={t('recorder.largeNumbers')}
        disabled={locked}
        onPress={bar.onFocus}
      />
      <PressTarget
        accessibilityLabel={`${t('recorder.chooseSport')}: ${bar.subtitle}`}
        disabled={!bar.canChooseSport}
        onPress={bar.onChooseSport}
        style={styles.title}
      >
        <DataText
          numberOfLines={1}
          adjustsFontSizeToFit
          style={[styles.page, { color: theme.text }]}
        >
          {bar.title}
        </DataText>
        <DataText
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.75}
          style={[styles.sport, { color: locked ? theme.alert : theme.textSubtle }]}
        >
          {bar.subtitle}
        </DataText>
      </PressTarget>
      <RecorderRoundButton
        icon="ion/bluetooth"
        accessibilityLabel={t('recorder.connectSensors')}
        disabled={locked}
        onPress={() => bar.onSensors?.()}
      />
      <RecorderRoundButton
        icon="ion/settings-outline"
        accessibilityLabel={t('recorder.settings')}
        disabled={locked || !bar.settingsReady}
        onPress={bar.onSettings}
      />
    </Row>
  );
}

const styles = StyleSheet.create({
  bar: { ...contentColumn, gap: 2, paddingHorizontal: 6, paddingTop: 4 },
  title: { flex: 1, minWidth: 0, paddingHorizontal: 4 },
  page: {
    alignSelf: 'stretch',
    fontFamily: xeltoFonts.bold,
    fontSize: 16,
    lineHeight: 24,
    textAlign: 'center',
  },
  sport: { alignSelf: 'stretch', fontSize: 12, lineHeight: 18, textAlign: 'center' },
});
