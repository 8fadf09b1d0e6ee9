import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { DSInput } from '#/design/controls/DSInput';
import { NumberField } from '#/design/controls/NumberField';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { DETAIL_LIMITS, sportEntryProfile } from '#/workout-model/entries/sportProfile';
import { type ActualEntry, LONGEST_DETAIL } from './actualEntry';

interface SportDetailsProps {
  sportId: unknown;
  value: ActualEntry;
  onChange: (value: ActualEntry) => void;
  disabled: boolean;
}

/** What else athletes note of a sport, behind a button that opens it. */
export function SportDetails({ sportId, value, onChange, disabled }: SportDetailsProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const [open, setOpen] = useState(false);
  return (
    <>
      <PressTarget
        expanded={open}
        disabled={disabled}
        onPress={() => setOpen(!open)}
        style={({ pressed }) => [
          styles.toggle,
          row,
          { backgroundColor: pressed ? theme.surfaceSunken : theme.control },
        ]}
      >
        <DataText style={[styles.label, { color: theme.text }]}>
          {t('actualEntry.details')}
        </DataText>
        <Icon
          name={open ? 'ion/chevron-up' : 'ion/chevron-down'}
          size={18}
          color={theme.textSubtle}
        />
      </PressTarget>
      {open &&
        sportEntryProfile(sportId).details.map((name) => {
          const Field = name in DETAIL_LIMITS ? NumberField : DSInput;
          return (
            <Field
              key={name}
              label={t(`actualEntry.${name}`)}
              value={value.details[name] ?? ''}
              maxLength={LONGEST_DETAIL}
              multiline={name !== 'stroke' && Field === DSInput}
              editable={!disabled}
              onChangeText={(text) =>
                onChange({ ...value, details: { ...value.details, [name]: text } })
              }
            />
          );
        })}
    </>
  );
}

const styles = StyleSheet.create({
  toggle: { justifyContent: 'space-between', gap: 12, paddingHorizontal: 14, borderRadius: 14 },
  label: { flex: 1, fontSize: 14, lineHeight: 21 },
});
