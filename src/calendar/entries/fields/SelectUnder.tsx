import { type StyleProp, StyleSheet, useWindowDimensions, type ViewStyle } from 'react-native';
import { Dropdown } from '#/design/controls/Dropdown';
import { ResFont } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { optionDisplayName } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { UnderRow, type UnderRowProps, underlineColor, useRowFocus } from './UnderRow';

interface SelectUnderProps<Item extends { id: unknown }> extends UnderRowProps {
  /** Choices as the server names them. */
  data: readonly Item[];
  /** The id of the chosen one. */
  value?: unknown;
  onChangeItem?: (item: Item) => void;
  /** A field to show before the names in the user's language. */
  label?: string;
  disabled?: boolean;
  inputStyle?: StyleProp<ViewStyle>;
}

/** An underlined select. */
export function SelectUnder<Item extends { id: unknown }>({
  data,
  value,
  onChangeItem,
  label,
  disabled,
  placeholder,
  placeholderColor,
  accessibilityLabel = placeholder,
  error,
  onFocus,
  onBlur,
  focus,
  Read = false,
  style,
  inputStyle,
}: SelectUnderProps<Item>) {
  const theme = useXeltoTheme();
  const { locale } = useLocale();
  const { height } = useWindowDimensions();
  const { focused, events } = useRowFocus({ focus, onFocus, onBlur });
  const quiet = placeholderColor ?? theme.textSubtle;
  const fontSize = ResFont(2.2);
  const choices = data.map((item) => ({
    id: item.id,
    name: optionDisplayName(item, locale, label),
    item,
  }));
  const chosen = choices.find(({ id }) => String(id) === String(value));
  return (
    <UnderRow error={error} style={style} readText={Read ? (chosen?.name ?? '') : undefined}>
      <Dropdown
        data={choices}
        labelField="name"
        valueField="id"
        value={value}
        onChange={({ item }) => onChangeItem?.(item)}
        placeholder={placeholder}
        accessibilityLabel={accessibilityLabel}
        disable={disabled}
        {...events}
        search
        searchPlaceholder={t('native.ncd9912901017')}
        maxHeight={300}
        renderRightIcon={() => <Icon name="ion/chevron-down" size={ResFont(4)} color={quiet} />}
        style={[
          {
            paddingVertical: height * 0.005,
            borderRadius: 0,
            borderBottomWidth: focused ? 1.5 : 0.75,
            borderBottomColor: underlineColor(theme, focused, error),
          },
          inputStyle,
        ]}
        selectedTextStyle={{ fontFamily: theme.fontBold, fontSize }}
        placeholderStyle={{ color: quiet, fontSize }}
        activeColor={theme.name === 'dark' ? theme.accentSoft : theme.surfaceSunken}
        itemContainerStyle={[styles.item, { borderBottomColor: theme.hairline }]}
        itemTextStyle={styles.itemText}
        inputSearchStyle={{ fontSize: ResFont(1.8) }}
      />
    </UnderRow>
  );
}

const styles = StyleSheet.create({
  item: { borderBottomWidth: 0.75, borderRadius: 0 },
  itemText: { textAlign: 'center' },
});
