import { StyleSheet } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { ResFont } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatJalaliDateKeyDisplay } from '#/locale/jalali';
import { EntryDate } from './EntryDate';
import { underlineColor } from './fields/UnderRow';

interface DateFieldProps {
  /** A Jalali date such as 1403/01/05, in every language. */
  value: string;
  onChange: (date: string) => void;
  /** Draws the row as focused. */
  focus?: boolean;
  onFocus?: () => void;
}

/** An underlined row with the day of an entry, which opens the choice of another one. */
export function DateField({ value, onChange, focus = false, onFocus }: DateFieldProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const label = formatJalaliDateKeyDisplay(value);
  return (
    <EntryDate date={value} onChange={onChange}>
      {(_, open) => (
        <PressTarget
          accessibilityLabel={label}
          onPress={() => {
            onFocus?.();
            open();
          }}
          style={[
            styles.field,
            row,
            { borderBottomWidth: focus ? 2 : 1, borderBottomColor: underlineColor(theme, focus) },
          ]}
        >
          <DataText calendar style={[styles.text, { color: theme.text, fontSize: ResFont(2.5) }]}>
            {label}
          </DataText>
          <Icon name="ion/calendar-outline" size={20} color={theme.textMuted} />
        </PressTarget>
      )}
    </EntryDate>
  );
}

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', minHeight: 48, gap: 8, borderRadius: 0 },
  text: { flex: 1 },
});
