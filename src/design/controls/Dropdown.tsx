/*
 * Shows the chosen record of a list on a button and opens a centred panel of radio rows, with a
 * search box if wanted. Records can have any shape, since the caller names the fields that hold
 * the label, the value and the searched text. The choice belongs to the parent: pressing a row
 * hands over the whole record, then closes the panel. Only the open flag and the search text are
 * kept here, and closing resets both.
 */
import { type ReactNode, useState } from 'react';
import {
  ScrollView,
  type StyleProp,
  StyleSheet,
  type TextProps,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { isRtlLocale, t } from '#/locale/translate';
import { useAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { CentredPanel } from '../sheets/CentredPanel';
import { DataText } from '../text/DataText';
import { DataTextInput } from '../text/DataTextInput';
import { Icon } from '../text/Icon';
import { useXeltoTheme } from '../theme/provider';
import { choiceLabel } from './choiceLabel';
import { fieldTextDirection } from './FieldFrame';

/**
 * Only string keys are allowed, which leaves out numeric and symbol keys.
 */
type Field<Item> = keyof Item & string;

interface DropdownProps<Item extends object> {
  data: readonly Item[];
  labelField: Field<Item>;
  /**
   * Its text is also the React key of the row, so it must differ between records.
   */
  valueField: Field<Item>;
  /** Where the search looks, in place of the label. */
  searchField?: Field<Item>;
  /**
   * Read out for a row in place of the label, also when the caller draws the row.
   */
  itemAccessibilityLabelField?: Field<Item>;
  /** The value of the chosen record, or the record itself. */
  value?: unknown;
  /**
   * Gets the whole record and not just its value, and runs before the closing callback.
   */
  onChange: (item: Item) => void;
  placeholder?: string;
  accessibilityLabel?: string;
  disable?: boolean;
  /** The list has opened, and closed. */
  onFocus?: () => void;
  /**
   * Runs after a choice as well as after closing without one.
   */
  onBlur?: () => void;
  search?: boolean;
  searchPlaceholder?: string;
  /**
   * Told of typing only; the clearing of the text on close does not pass through it.
   */
  onChangeText?: (text: string) => void;
  /**
   * Limits the scrolling rows alone, while the panel around them has its own limit of 80%.
   */
  maxHeight?: number;
  /**
   * Either icon function replaces the chevron. With both given, the right one is used only where
   * the left one returns null or undefined.
   */
  renderLeftIcon?: (open: boolean) => ReactNode;
  renderRightIcon?: (open: boolean) => ReactNode;
  /**
   * Replaces the text inside a row; the press, the checked state and the background stay with the
   * row.
   */
  renderItem?: (item: Item, checked: boolean) => ReactNode;
  activeColor?: string;
  style?: StyleProp<ViewStyle>;
  containerStyle?: StyleProp<ViewStyle>;
  selectedTextStyle?: StyleProp<TextStyle>;
  placeholderStyle?: StyleProp<TextStyle>;
  selectedTextProps?: Omit<TextProps, 'style' | 'children'>;
  inputSearchStyle?: StyleProp<TextStyle>;
  itemContainerStyle?: StyleProp<ViewStyle>;
  itemTextStyle?: StyleProp<TextStyle>;
  testID?: string;
}

/**
 * A missing record, or a field that is null or undefined, becomes an empty string, while 0 stays
 * '0'. The comma after Item keeps TSX from reading the type parameter as a tag.
 */
const textOf = <Item,>(item: Item | undefined, field: Field<Item>): string =>
  String(item?.[field] ?? '');

/** A button with the chosen record, and a list of all of them in the middle of the screen. */
export function Dropdown<Item extends object>({
  data,
  labelField,
  valueField,
  searchField = labelField,
  itemAccessibilityLabelField = labelField,
  value,
  onChange,
  placeholder = '',
  accessibilityLabel = placeholder,
  disable = false,
  onFocus,
  onBlur,
  search = false,
  searchPlaceholder,
  onChangeText,
  maxHeight = 320,
  renderLeftIcon,
  renderRightIcon,
  renderItem,
  activeColor,
  style,
  containerStyle,
  selectedTextStyle,
  placeholderStyle,
  selectedTextProps,
  inputSearchStyle,
  itemContainerStyle,
  itemTextStyle,
  testID,
}: DropdownProps<Item>) {
  const theme = useXeltoTheme();
  const [open, setOpen] = useState(false);
  const [sought, setSought] = useState('');
  const direction = fieldTextDirection(isRtlLocale());
  const { row } = useAppLayout();
  const text = { color: theme.text, fontFamily: theme.fontRegular };
  // Accepts both forms of value: with valueField 'id', the number 7 and the record { id: 7 } taken
  // from data find the same row. A copy of the record does not match, because records are compared
  // by reference. The first match wins.
  const selected = data.find((item) => item[valueField] === value || item === value);
  const shown = selected ? textOf(selected, labelField) : placeholder;
  const wanted = sought.toLowerCase();
  // Ignores case and matches anywhere in the text, so 'AN' finds both 'Oman' and 'Canada'. Spaces
  // are not trimmed. An empty search shows the data as it is, and a filtered list keeps its order.
  const listed = wanted
    ? data.filter((item) => textOf(item, searchField).toLowerCase().includes(wanted))
    : data;
  const ownIcon = renderLeftIcon || renderRightIcon;

  // The single way out, for a chosen row and a dismissed panel alike, so the next opening starts
  // with the full list.
  const close = () => {
    setOpen(false);
    setSought('');
    onBlur?.();
  };
  const show = () => {
    setOpen(true);
    onFocus?.();
  };

  // A tap on a row while the keyboard is up counts as a choice straight away, because the list
  // lets its rows handle such taps instead of only hiding the keyboard.
  return (
    <>
      <PressTarget
        {...choiceLabel(accessibilityLabel, shown)}
        testID={testID}
        expanded={open}
        disabled={disable}
        hitSlop={2}
        onPress={show}
        style={[styles.trigger, style, styles.triggerRow, row]}
      >
        <DataText
          {...selectedTextProps}
          style={[styles.value, text, selected ? selectedTextStyle : placeholderStyle, direction]}
        >
          {shown}
        </DataText>
        {ownIcon ? (
          (renderLeftIcon?.(open) ?? renderRightIcon?.(open))
        ) : (
          <Icon name="ion/chevron-down" size={18} color={theme.textMuted} />
        )}
      </PressTarget>
      <CentredPanel
        visible={open}
        onRequestClose={close}
        accessibilityLabel={accessibilityLabel}
        avoidKeyboard={search}
        closeLabel={t('common.cancel')}
        scrimColor="rgba(0,0,0,0.5)"
        maxWidth={480}
        style={[styles.panel, { borderColor: theme.hairline }, containerStyle]}
      >
        {search && (
          <DataTextInput
            losesNothing
            accessibilityLabel={searchPlaceholder || accessibilityLabel}
            placeholder={searchPlaceholder}
            placeholderTextColor={theme.textMuted}
            value={sought}
            onChangeText={(typed) => {
              // The list is filtered here by the typed text, whether or not the caller listens to
              // it.
              setSought(typed);
              onChangeText?.(typed);
            }}
            style={[
              styles.search,
              text,
              { borderBottomColor: theme.hairline },
              inputSearchStyle,
              direction,
            ]}
          />
        )}
        <ScrollView
          accessibilityRole="radiogroup"
          keyboardShouldPersistTaps="handled"
          style={[styles.list, { maxHeight }]}
        >
          {listed.map((item) => {
            // Compares records and not values, so at most one record is checked. If the search
            // hides the chosen record, no row is checked, though the button still shows it.
            const checked = item === selected;
            return (
              <PressTarget
                key={String(item[valueField])}
                accessibilityRole="radio"
                accessibilityLabel={textOf(item, itemAccessibilityLabelField)}
                checked={checked}
                onPress={() => {
                  onChange(item);
                  close();
                }}
                style={[
                  styles.item,
                  itemContainerStyle,
                  checked && { backgroundColor: activeColor ?? theme.accentSoft },
                ]}
              >
                {renderItem ? (
                  renderItem(item, checked)
                ) : (
                  <DataText style={[text, itemTextStyle, direction]}>
                    {textOf(item, labelField)}
                  </DataText>
                )}
              </PressTarget>
            );
          })}
        </ScrollView>
      </CentredPanel>
    </>
  );
}

/**
 * The trigger is split in two so that the caller's style can go between: it may override the
 * stretch, but the minimum height of 44, the centring and the gap come later and win. In the rows
 * it is the other way round, where the caller's style may change the height or padding and only
 * the checked background is laid over it.
 */
const styles = StyleSheet.create({
  trigger: { alignSelf: 'stretch' },
  triggerRow: { minHeight: 44, alignItems: 'center', gap: 8 },
  value: { flex: 1, minWidth: 0 },
  panel: {
    maxHeight: '80%',
    padding: 8,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: 16,
  },
  search: {
    minHeight: 44,
    marginBottom: 4,
    paddingHorizontal: 12,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  list: { flexGrow: 0, flexShrink: 1 },
  item: {
    minHeight: 44,
    alignItems: 'stretch',
    paddingHorizontal: 14,
    borderRadius: 8,
  },
});
