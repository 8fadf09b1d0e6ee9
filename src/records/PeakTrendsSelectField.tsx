/*
 * Draws a labelled field that opens a bottom sheet of options and reports the picked value to its
 * parent. The parent owns the value; the one thing kept here is whether the sheet is open. A press
 * on the field opens the sheet, and a pick in the list calls onChange and then closes it. Closing
 * the sheet without a pick leaves the value alone.
 */
import { useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { choiceLabel } from '#/design/controls/choiceLabel';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { ChartText } from '#/design/text/ChartText';
import { ResFont } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import type { HOME_THEME } from '#/design/theme/homeTheme';
import { xeltoFonts } from '#/design/theme/tokens';
import { withAlpha } from '#/design/theme/withAlpha';

export interface SelectFieldOption {
  /**
   * Also serves as the option's React key, so it must be unique within a list.
   */
  value: string;
  label: string;
  /** The heading that begins with this option. */
  group?: string;
}

interface PeakTrendsSelectFieldProps {
  label: string;
  value: string;
  options: readonly SelectFieldOption[];
  onChange: (value: string) => void;
  sheetTitle?: string;
  /**
   * The caller picks the palette; the type is merely taken from the light one.
   */
  th: (typeof HOME_THEME)['light'];
  disabled?: boolean;
  /** Stands in the field in place of the chosen option's label. */
  displayLabel?: string;
  /**
   * Has no effect when controlHeight is given.
   */
  compact?: boolean;
  /**
   * Fixes the height, where the other sizes only set a minimum.
   */
  controlHeight?: number;
  /** Lets the background through. */
  minimal?: boolean;
}

/** A choice among many options, listed in a sheet under headings. Fields in a row share its width. */
export function PeakTrendsSelectField({
  label,
  value,
  options,
  onChange,
  sheetTitle = label,
  th,
  disabled = false,
  displayLabel,
  compact = false,
  controlHeight,
  minimal = false,
}: PeakTrendsSelectFieldProps) {
  const { row, textAlign } = useAppLayout();
  const [open, setOpen] = useState(false);
  // A value that none of the options has is shown as it stands. Screen readers get this text too,
  // even where displayLabel replaces it on screen.
  const chosen = options.find((option) => option.value === value)?.label ?? value;
  const sizes = sizesOf(compact, controlHeight);
  const close = () => setOpen(false);
  // Later styles win over earlier ones in the trigger: the translucent ground of minimal replaces
  // th.well, so it has to come after it. A minimal field also brings its own thin border and skips
  // edgeOf.
  return (
    <View style={styles.field}>
      <ChartText
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.label, { color: th.t4, fontSize: sizes.label, textAlign }]}
      >
        {label}
      </ChartText>
      <PressTarget
        {...choiceLabel(label, chosen)}
        disabled={disabled}
        expanded={open}
        onPress={() => setOpen(true)}
        style={[
          row,
          styles.trigger,
          { backgroundColor: th.well, ...sizes.room },
          minimal ? styles.minimal : edgeOf(th),
          disabled && styles.disabled,
        ]}
      >
        <ChartText
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.7}
          style={[styles.value, { color: th.t1, fontSize: sizes.text, textAlign }]}
        >
          {displayLabel ?? chosen}
        </ChartText>
        <Icon name="ion/caret-down" size={sizes.chevron} color={th.t4} />
      </PressTarget>
      <DSBottomSheet visible={open} onClose={close} title={sheetTitle}>
        <Options
          value={value}
          options={options}
          th={th}
          onPick={(picked) => {
            // Picking the option that is already chosen reports it again, so onChange has to bear
            // being called with the present value.
            onChange(picked);
            close();
          }}
        />
      </DSBottomSheet>
    </View>
  );
}

type OptionsProps = Pick<PeakTrendsSelectFieldProps, 'value' | 'options' | 'th'> & {
  onPick: (value: string) => void;
};

/**
 * Writes a heading above an option that carries a group. Groups aren't gathered or sorted here:
 * the options must come in their final order, with the group on the first option of its section
 * alone, or the heading is repeated.
 */
function Options({ value, options, th, onPick }: OptionsProps) {
  const { textAlign } = useAppLayout();
  return options.map((option) => {
    const selected = option.value === value;
    return (
      <View key={option.value}>
        {option.group && (
          <ChartText
            accessibilityRole="header"
            style={[styles.group, { color: th.t4, fontSize: ResFont(1.65), textAlign }]}
          >
            {option.group}
          </ChartText>
        )}
        <PressTarget
          selected={selected}
          onPress={() => onPick(option.value)}
          style={[
            styles.option,
            selected && { borderColor: th.pink, backgroundColor: withAlpha(th.pink, '18') },
          ]}
        >
          <ChartText style={{ color: selected ? th.t1 : th.t2, fontSize: ResFont(1.9), textAlign }}>
            {option.label}
          </ChartText>
        </PressTarget>
      </View>
    );
  });
}

/**
 * Picks text sizes and room in order of precedence: a given height, then compact, then the
 * default. A height of 48 gives a label of 12, a text of 14 and exactly 48, whatever compact says;
 * a height of 0 counts as none.
 */
function sizesOf(compact: boolean, height: number | undefined) {
  if (height) return { label: 12, text: 14, chevron: 11, room: { height } };
  if (compact) return { label: 11, text: 13, chevron: 10, room: { minHeight: 44 } };
  return {
    label: ResFont(1.55),
    text: ResFont(1.75),
    chevron: ResFont(1.4),
    room: { minHeight: 36 },
  };
}

/**
 * The edge is the theme's inset style on iOS and a plain border on other platforms.
 */
const edgeOf = (th: PeakTrendsSelectFieldProps['th']) =>
  Platform.OS === 'ios' ? th.inset : { borderWidth: 1, borderColor: th.t5 };

/**
 * The field and its value have minWidth: 0 so that they can shrink below the width of their text
 * when fields share a row. An option has a transparent border from the start; choosing it changes
 * the border's colour and not the size of the row.
 */
const styles = StyleSheet.create({
  field: { flex: 1, minWidth: 0, gap: 4 },
  label: { fontFamily: xeltoFonts.regular },
  trigger: {
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 6,
    paddingHorizontal: 12,
    borderRadius: 12,
  },
  minimal: {
    backgroundColor: 'rgba(255,255,255,0.12)',
    borderWidth: 0.5,
    borderColor: 'rgba(128,128,128,0.18)',
  },
  disabled: { opacity: 0.5 },
  value: { flex: 1, minWidth: 0, fontFamily: xeltoFonts.bold },
  group: {
    marginTop: 14,
    marginBottom: 6,
    fontFamily: xeltoFonts.bold,
    textTransform: 'uppercase',
  },
  option: {
    minHeight: 44,
    justifyContent: 'center',
    alignItems: 'stretch',
    marginVertical: 3,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: 12,
  },
});
