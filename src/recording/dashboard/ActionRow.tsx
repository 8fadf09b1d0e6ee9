import { useLayoutEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { contentColumn, useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { type DisplayLanguage, recorderDigits } from '../display/format';
import { useRecorderTheme } from '../display/recorderTheme';
import type { RecordingState } from '../types';

interface ActionRowProps extends Pick<RecordingState, 'status' | 'lapCount'> {
  locked: boolean;
  planned: boolean;
  starting: boolean;
  canStart: boolean;
  numberLanguage: DisplayLanguage;
  onStart: () => void;
  onPause?: () => void;
  onResume?: () => void;
  onLap?: () => void;
  onFinish: () => void;
}

/** A second press so soon was meant for the button that stood there before. */
export const DOUBLE_PRESS_MS = 600;

/** What can be done now, in buttons that a glove finds. */
export function ActionRow({ status, lapCount, locked, ...row }: ActionRowProps) {
  const changedAt = useRef(Number.NEGATIVE_INFINITY);
  useLayoutEffect(() => {
    // Start, pause and resume stand in one place: a double press would undo the first.
    if (status !== 'idle') changedAt.current = performance.now();
  }, [status]);
  const unlessDouble = (press: (() => void) | undefined) => () => {
    if (performance.now() - changedAt.current > DOUBLE_PRESS_MS) press?.();
  };
  if (status === 'idle') {
    return (
      <Row style={styles.row}>
        <ActionButton
          primary
          icon="ion/play"
          label={t(row.starting ? 'recorder.starting' : 'recorder.start')}
          disabled={locked || !row.canStart}
          onPress={row.onStart}
        />
      </Row>
    );
  }
  const running = status === 'recording';
  const next = recorderDigits(lapCount + 1, row.numberLanguage);
  return (
    <Row style={styles.row}>
      <ActionButton
        primary
        icon={running ? 'ion/pause' : 'ion/play'}
        label={t(running ? 'recorder.pause' : 'recorder.resume')}
        disabled={locked}
        onPress={unlessDouble(running ? row.onPause : row.onResume)}
      />
      <ActionButton
        icon={running ? 'ion/flag-outline' : 'ion/stop'}
        label={
          running
            ? t(row.planned ? 'recorder.nextBlock' : 'recorder.newLap', { number: next })
            : t('recorder.finish')
        }
        disabled={locked}
        onPress={running ? row.onLap : row.onFinish}
      />
    </Row>
  );
}

interface ActionButtonProps {
  primary?: boolean;
  icon: IconName;
  label: string;
  disabled: boolean;
  onPress: (() => void) | undefined;
}

function ActionButton({ primary = false, icon, label, disabled, onPress }: ActionButtonProps) {
  const theme = useRecorderTheme();
  const { row } = useAppLayout();
  const color = primary ? theme.onAccent : theme.instrumentText;
  return (
    <PressTarget
      accessibilityLabel={label}
      disabled={disabled}
      onPress={() => onPress?.()}
      style={({ pressed, motion }) => [
        styles.button,
        row,
        { backgroundColor: primary ? theme.accent : theme.instrument },
        pressed && styles.pressed,
        motion,
        disabled && styles.disabled,
      ]}
    >
      <Icon name={icon} size={24} color={color} />
      <DataText numberOfLines={1} adjustsFontSizeToFit style={[styles.label, { color }]}>
        {label}
      </DataText>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  row: { ...contentColumn, gap: 8, paddingHorizontal: 8, paddingBottom: 10 },
  button: {
    flex: 1,
    minWidth: 0,
    minHeight: 62,
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 20,
  },
  label: { flexShrink: 1, fontFamily: xeltoFonts.bold, fontSize: 17, lineHeight: 27 },
  pressed: { opacity: 0.85 },
  disabled: { opacity: 0.4 },
});
