/*
 * Lists the sports that can be created, each as a pressable row with a coloured badge, its name
 * and a check mark if it is the chosen one. It keeps no state: the selection comes in as an id,
 * and a press gives the whole type to onSelect.
 */
import { StyleSheet, View } from 'react-native';
import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import { sameId } from '#/backend/store/ids';
import type { Id, LocalWorkoutType } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { sportGlyph } from '#/workout-model/sports/sportIconName';
import { sportBadge } from './IconNames';
import { workoutTypePickerLabel, workoutTypesForCreation } from './workoutTypes';

/**
 * Shared with CalendarWorkoutPicker, which lets WorkoutTypeModal put either picker in the same
 * place. A prop that becomes required here has to be supplied for both.
 */
export interface WorkoutTypeChoice {
  selectedId?: Id | null;
  onSelect: (type: LocalWorkoutType) => void;
}

/** The sports in a list. */
export function WorkoutTypePicker({ selectedId, onSelect }: WorkoutTypeChoice) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  // Returns a bare array without a view around it, so the spacing between rows and any scrolling
  // are up to the parent.
  return workoutTypesForCreation(getLocalWorkoutTypes()).map((type) => {
    const selected = sameId(type.id, selectedId);
    // For 'Run' in the dark theme the icon is #7EC8E0 and the fill #18516540; in the light theme
    // they are #185165 and #18516520, the last two digits being the opacity.
    const badge = sportBadge(type.id, theme.name === 'dark');
    return (
      <PressTarget
        key={type.id}
        selected={selected}
        onPress={() => onSelect(type)}
        style={[styles.row, row, selected && { backgroundColor: theme.accentSoft }]}
      >
        <View style={[styles.badge, { backgroundColor: badge.fill }]}>
          <Icon name={sportGlyph(type.id, type.english_name)} size={22} color={badge.icon} />
        </View>
        <DataText kind="large" bold style={styles.label}>
          {workoutTypePickerLabel(type)}
        </DataText>
        {selected && <Icon name="mci/check" size={20} color={theme.accentText} />}
      </PressTarget>
    );
  });
}

/**
 * The label takes the free width, which pushes the check mark to the far end.
 */
const styles = StyleSheet.create({
  row: { alignSelf: 'stretch', gap: 12, paddingHorizontal: 10, paddingVertical: 6 },
  badge: {
    width: 40,
    height: 40,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  label: { flex: 1 },
});
