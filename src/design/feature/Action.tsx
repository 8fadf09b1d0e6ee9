import { StyleSheet } from 'react-native';
import { useLocale } from '#/locale/useLocale';
import { openAddress } from '#/platform/links';
import { ScrollingStrip } from '../controls/ScrollingStrip';
import { useAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { DataText } from '../text/DataText';
import { brandAction } from '../theme/designTokens';
import { font } from '../theme/legacy';
import { useFeatureColors } from './useFeatureColors';

interface ActionProps {
  label: string;
  onPress?: () => void;
  disabled?: boolean;
  /** Of several to choose from: whether it is the one in use. */
  selected?: boolean;
  /** What most users press next. It looks like a selected one. */
  main?: boolean;
  /** For one that unfolds and folds something. */
  expanded?: boolean | undefined;
}

export function Action({
  label,
  onPress,
  disabled = false,
  selected,
  main = false,
  expanded,
}: ActionProps) {
  const colors = useFeatureColors();
  const marked = selected || main;
  return (
    <PressTarget
      accessibilityLabel={label}
      disabled={disabled}
      selected={selected}
      expanded={expanded}
      hitSlop={{ top: 3, bottom: 3 }}
      onPress={() => onPress?.()}
      style={({ pressed }) => [
        styles.action,
        {
          backgroundColor: marked ? colors.selected : colors.control,
          borderColor: marked ? colors.selectedBorder : colors.border,
          outlineColor: marked ? brandAction.background : colors.accent,
          opacity: disabled ? 0.45 : pressed ? 0.75 : 1,
        },
      ]}
    >
      <DataText
        prose
        style={[font.font, styles.label, { color: marked ? colors.selectedText : colors.text }]}
      >
        {label}
      </DataText>
    </PressTarget>
  );
}

interface ChoicesProps<Value extends string | number> {
  items: readonly { value: Value; label: string }[];
  value?: Value;
  onChange: (value: Value) => void;
  disabled?: boolean;
}

/** One value out of a few, in a row that scrolls. */
export function Choices<Value extends string | number>({
  items,
  value,
  onChange,
  disabled,
}: ChoicesProps<Value>) {
  const { isRtl } = useLocale();
  const { row } = useAppLayout();
  return (
    <ScrollingStrip fromEnd={isRtl} contentStyle={[styles.choices, row]}>
      {items.map((item) => (
        <Action
          key={item.value}
          label={item.label}
          selected={item.value === value}
          disabled={disabled}
          onPress={() => onChange(item.value)}
        />
      ))}
    </ScrollingStrip>
  );
}

interface SourceLinkProps {
  title: string;
  url: string;
}

/** Opens a page outside the app; an address of any other kind is not offered at all. */
export const SourceLink = ({ title, url }: SourceLinkProps) =>
  /^https?:\/\//i.test(url) ? (
    <Action label={title} onPress={() => void openAddress(url).catch(() => undefined)} />
  ) : null;

const styles = StyleSheet.create({
  action: {
    minHeight: 42,
    paddingHorizontal: 14,
    paddingVertical: 6,
    borderWidth: 1,
    borderRadius: 12,
  },
  label: { fontSize: 12, textAlign: 'center' },
  choices: { gap: 8 },
});
