import { StyleSheet, View } from 'react-native';
import { ChoiceRow } from '#/design/controls/ChoiceRow';
import { DataText } from '#/design/text/DataText';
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
  return (
    <View style={styles.list}>
      <DataText style={[styles.hint, { color: theme.textMuted, fontFamily: theme.fontRegular }]}>
        {hint}
      </DataText>
      <MenuCard>
        {choices.map(({ value, label }) => {
          const chosen = value === selected;
          return (
            <ChoiceRow
              key={value}
              single
              accessibilityLabel={label}
              checked={chosen}
              onPress={() => onChoose(value)}
              style={[styles.row, chosen && { backgroundColor: theme.accentSoft }]}
            >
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
            </ChoiceRow>
          );
        })}
      </MenuCard>
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: 16 },
  hint: { fontSize: 14, lineHeight: 24 },
  row: { minHeight: 56, paddingHorizontal: 16 },
  label: { flex: 1, fontSize: 15, lineHeight: 24 },
});
