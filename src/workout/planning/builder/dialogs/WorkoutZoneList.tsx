import { ScrollView, StyleSheet, View } from 'react-native';
import { ChoiceRow } from '#/design/controls/ChoiceRow';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { arrowKeys } from '#/platform/modalFocus';
import { leftToRight } from '#/workout-model/digits';
import type { BuilderZoneRange } from '../builderZones';
import { trainingZoneCustomName } from '../zoneLabels';

interface WorkoutZoneListProps {
  zones: readonly BuilderZoneRange[];
  /** The target, in percent of the threshold as the zones are. */
  minValue: number;
  maxValue: number;
  onChange: (target: { minValue: number; maxValue: number }) => void;
}

const isSame = (one: number, other: number): boolean => Math.abs(one - other) < 0.000001;

/** Where the zone stands that the target was taken from; -1 for any other target. */
export const selectedWorkoutZone = (
  zones: readonly BuilderZoneRange[],
  min: number,
  max: number,
): number => zones.findIndex((zone) => isSame(zone.minimum, min) && isSame(zone.maximum, max));

/** Takes a target from the athlete's zones. */
export function WorkoutZoneList({ zones, minValue, maxValue, onChange }: WorkoutZoneListProps) {
  const theme = useXeltoTheme();
  const chosen = selectedWorkoutZone(zones, minValue, maxValue);
  return (
    <View style={styles.column}>
      <DataText style={{ color: theme.textMuted }}>
        {t('workoutBuilder.intensityInputs.chooseRange')}
      </DataText>
      <ScrollView
        {...arrowKeys}
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        accessibilityRole="radiogroup"
        style={styles.list}
        contentContainerStyle={styles.zones}
      >
        {zones.map(({ label, number, minimum, maximum }, at) => {
          const selected = at === chosen;
          const name =
            trainingZoneCustomName(label) ?? t('workoutBuilder.zoneRangeNumber', { number });
          const range = leftToRight(`${Math.round(minimum)}–${Math.round(maximum)}%`);
          return (
            <ChoiceRow
              // biome-ignore lint/suspicious/noArrayIndexKey: two zones may have one label
              key={at}
              single
              accessibilityLabel={`${name} · ${range}`}
              checked={selected}
              onPress={() => onChange({ minValue: minimum, maxValue: maximum })}
              style={[
                styles.zone,
                { borderColor: selected ? theme.accentBorder : theme.hairline },
                selected && { backgroundColor: theme.accentSoft },
              ]}
            >
              <DataText numberOfLines={2} style={[styles.name, { color: theme.text }]}>
                {name}
              </DataText>
              <DataText style={{ color: theme.textMuted }}>{range}</DataText>
            </ChoiceRow>
          );
        })}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 10 },
  list: { maxHeight: 280 },
  zones: { gap: 6, padding: 2 },
  zone: { gap: 10, paddingHorizontal: 12, borderWidth: 1, borderRadius: 12 },
  name: { flex: 1 },
});
