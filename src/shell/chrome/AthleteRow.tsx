/*
 * Shows one athlete as a row of up to two neighbouring press targets: the name, which selects, and
 * a gear, which opens the settings. Both hand the whole athlete to the caller's callbacks, and the
 * row keeps no state, so the mark of the selection follows the selected prop alone.
 */
import { StyleSheet } from 'react-native';
import type { Athlete } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { t } from '#/locale/translate';
import { athleteName } from './athleteName';
import { type PickerColors, pickerFont } from './pickerLook';

/**
 * The row's style takes its height from here, so every row is equally high whatever its name: ten
 * rows without gaps come to 480.
 */
export const ROW_HEIGHT = 48;

interface AthleteRowProps {
  athlete: Athlete;
  selected: boolean;
  colors: PickerColors;
  onSelect: (athlete: Athlete) => void;
  /**
   * Without a handler the gear is left out and the name takes the full width.
   */
  onOpenSettings?: (athlete: Athlete) => void;
}

/**
 * The gear sits beside the name's press target and not inside it, so that pressing it does not
 * select the athlete through the outer target as well.
 */
export function AthleteRow({
  athlete,
  selected,
  colors,
  onSelect,
  onOpenSettings,
}: AthleteRowProps) {
  const { row } = useAppLayout();
  // Also goes into the gear's label, since a screen reader could not otherwise tell the gears of
  // different rows apart.
  const name = athleteName(athlete);
  return (
    <Row style={[styles.row, selected && { backgroundColor: colors.selectedRow, borderRadius: 6 }]}>
      <PressTarget
        accessibilityLabel={name}
        selected={selected}
        onPress={() => onSelect(athlete)}
        style={({ pressed }) => [styles.choice, row, { opacity: pressed ? 0.7 : 1 }]}
      >
        <DataText
          numberOfLines={1}
          style={[
            styles.name,
            { color: selected ? colors.accent : colors.name, fontSize: pickerFont(2) },
            { fontFamily: selected ? 'IRANSansX-Bold' : 'IRANSansX-Medium' },
          ]}
        >
          {name}
        </DataText>
        {selected && <Icon name="ion/checkmark" size={17} color={colors.accent} />}
      </PressTarget>
      {onOpenSettings && (
        <PressTarget
          accessibilityLabel={`${t('headerParity.settings')} · ${name}`}
          hitSlop={{ left: 4, right: 4 }}
          onPress={() => onOpenSettings(athlete)}
          style={({ pressed }) => [styles.settings, { opacity: pressed ? 0.7 : 1 }]}
        >
          <Icon name="ion/settings-outline" size={17} color={colors.quiet} />
        </PressTarget>
      )}
    </Row>
  );
}

/**
 * The choice fills the height and the width that the gear leaves, so a press next to a short name
 * still selects. The gear is at least 40 wide, and its hitSlop of 4 on either side brings the
 * touch area to 48.
 */
const styles = StyleSheet.create({
  row: { height: ROW_HEIGHT, gap: 6, paddingHorizontal: 4 },
  choice: { flex: 1, height: '100%', gap: 6 },
  name: { flexShrink: 1, textAlign: 'center' },
  settings: { minWidth: 40 },
});
