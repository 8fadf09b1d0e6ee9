import { StyleSheet } from 'react-native';
import type { Id } from '#/backend/types';
import { ControlsOf, PressTarget } from '#/design/motion/PressTarget';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { WorkoutShareIcon } from '../header/WorkoutShareIcon';
import { loadShareInput } from './loadShareInput';
import { useWorkoutShare } from './useWorkoutShare';

interface CalendarWorkoutShareButtonProps {
  workoutId: Id;
  themeMode?: ThemeName;
  /** Without a background of its own, for a card that has one. */
  compact?: boolean;
  variant?: 'story' | 'share';
}

/** Opens the picture of a recorded workout from its card. */
export function CalendarWorkoutShareButton({
  workoutId,
  themeMode,
  compact = false,
  variant = 'story',
}: CalendarWorkoutShareButtonProps) {
  const theme = useXeltoTheme(themeMode);
  const { busy, open, page } = useWorkoutShare(workoutId, () => loadShareInput(workoutId));
  const story = variant === 'story';
  return (
    <>
      <PressTarget
        accessibilityLabel={t(story ? 'workoutShareAndroid.story' : 'calendar.agenda.share')}
        busy={busy}
        onPress={open}
        // A long press is the card's, unless it is kept here.
        onLongPress={() => undefined}
        hitSlop={compact ? 6 : 0}
        style={({ pressed }) => [
          styles.button,
          !compact && { backgroundColor: theme.surface },
          pressed && styles.pressed,
          busy && styles.busy,
        ]}
      >
        {busy ? (
          <NmActivityIndicator color={theme.text} />
        ) : (
          <WorkoutShareIcon color={story ? theme.text : theme.textMuted} />
        )}
      </PressTarget>
      {/* What is in it belongs to no card. */}
      <ControlsOf value="">{page}</ControlsOf>
    </>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, height: 44, borderRadius: 12 },
  pressed: { opacity: 0.75 },
  busy: { opacity: 0.5 },
});
