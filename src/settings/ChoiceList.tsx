import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { MenuCard } from './MenuCard';

interface ChoiceListProps<Value> {
  hint: string;
  choices: readonly { value: Value; label: string }[];
  selected: Value;
  onChoose: (value: Value) => void;
}

/** A setting with few answers, all of them in sight. */
export function ChoiceList<Value extends string>({
  hint,
  choices,
  selected,
  onChoose,
}: ChoiceListProps<Value>) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  return (
    <View style={styles.list}>
      <DataText style={[styles.hint, { color: theme.textMuted, fontFamily: theme.fontRegular }]}>
        {hint}
      </DataText>
      <MenuCard>
        {choices.map(({ value, label }) => {
          const chosen = value === selected;
          return (
            <PressTarget
              key={value}
              accessibilityRole="radio"
              accessibilityLabel={label}
              checked={chosen}
              onPress={() => onChoose(value)}
              style={({ pressed }) => [
                styles.row,
                row,
                { opacity: pressed ? 0.76 : 1 },
                chosen && { backgroundColor: theme.accentSoft },
              ]}
            >
              <Icon
                name={chosen ? 'ion/radio-button-on' : 'ion/radio-button-off'}
                size={24}
                color={chosen ? theme.accentText : theme.textMuted}
              />
              <DataText
                style={[
                  styles.label,
                  {
                    color: chosen ? theme.accentText : theme.text,
                    fontFamily: chosen ? theme.fontBold : theme.fontRegular,
                  },
                ]}
              >
                {label}
              </DataText>
            </PressTarget>
          );
        })}
      </MenuCard>
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: 16 },
  hint: { fontSize: 14, lineHeight: 24 },
  row: {
    alignSelf: 'stretch',
    minHeight: 56,
    gap: 12,
    paddingHorizontal: 16,
    alignItems: 'center',
  },
  label: { flex: 1, fontSize: 15, lineHeight: 24 },
});
