import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Row } from '#/design/Row';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { DataText } from '#/design/text/DataText';
import { DataTextInput } from '#/design/text/DataTextInput';
import { Icon, type IconName } from '#/design/text/Icon';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWordTone } from '#/design/theme/wordTone';
import { useWorkoutSummaryTheme } from '#/design/theme/workoutSummary';
import { t } from '#/locale/translate';

interface NotesCardProps {
  label: string;
  iconName?: IconName;
  /** What a card to be read says. */
  text?: string | null;
  placeholder?: string;
  /** What a card to be written on holds. */
  value?: string;
  /** Makes the card one to be written on. */
  onChange?: (text: string) => void;
  /** Sunken in place of raised. */
  inset?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A note, to be read or to be written. */
export function NotesCard({
  label,
  iconName = 'feather/edit-3',
  text,
  placeholder = t('native.na9d87a2c5677'),
  value = '',
  onChange,
  inset = true,
  style,
}: NotesCardProps) {
  const theme = useWorkoutSummaryTheme();
  const tone = useWordTone();
  return (
    <NeumorphicSurface
      entrance
      variant={inset ? 'inset' : 'raisedSm'}
      radius={20}
      style={[styles.card, style]}
      innerStyle={styles.content}
    >
      <Row style={styles.head}>
        <DataText style={[styles.label, { color: theme.textMuted }]}>{label}</DataText>
        <Icon name={iconName} size={14} color={tone(theme.pink, { mark: true })} />
      </Row>
      {onChange ? (
        <DataTextInput
          multiline
          accessibilityLabel={label}
          value={value}
          onChangeText={onChange}
          placeholder={placeholder}
          placeholderTextColor={theme.textPlaceholder}
          cursorColor={theme.pink}
          selectionColor={theme.pink}
          style={[styles.text, styles.field, { color: theme.textPrimary }]}
        />
      ) : (
        <DataText
          selectable
          style={[
            styles.text,
            styles.note,
            text ? { color: theme.textSecondary } : [styles.empty, { color: theme.textFaint }],
          ]}
        >
          {text || placeholder}
        </DataText>
      )}
    </NeumorphicSurface>
  );
}

const styles = StyleSheet.create({
  card: { alignSelf: 'stretch' },
  content: { padding: 14, gap: 8 },
  head: { gap: 6 },
  label: { flexShrink: 1, fontFamily: xeltoFonts.bold, fontSize: 11, letterSpacing: 0.5 },
  text: { fontSize: 13, lineHeight: 22 },
  field: { minHeight: 60, padding: 0, textAlignVertical: 'top' },
  note: { minHeight: 44 },
  empty: { fontStyle: 'italic' },
});
