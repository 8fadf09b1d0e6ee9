import { Platform, StyleSheet, View } from 'react-native';
import { Wheel } from '#/design/controls/Wheel';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { twoDigits } from '#/locale/digits';

export interface ClockPart {
  caption: string;
  /** What screen readers call the wheel, where the caption doesn't say enough. */
  label?: string;
  value: number;
  /** The last number of the wheel, which begins at 0. */
  last: number;
  onChange: (value: number) => void;
}

interface ClockWheelsProps {
  /** From the largest unit to the smallest. */
  parts: readonly ClockPart[];
  fontSize: number;
  /** Of each wheel; without one they share the room. */
  width?: number;
  disabled?: boolean;
}

const numbers = Array.from({ length: 60 }, (_, at) => twoDigits(at));
const numbersTo = (last: number): string[] =>
  Array.from({ length: last + 1 }, (_, at) => numbers[at] ?? String(at));

/** The parts of a time side by side, which every language writes from left to right. */
export function ClockWheels({ parts, fontSize, width, disabled }: ClockWheelsProps) {
  const theme = useXeltoTheme();
  return (
    <View style={[styles.wheels, width ? styles.narrow : undefined]}>
      {Platform.OS !== 'web' && (
        <View
          style={[
            styles.band,
            { backgroundColor: theme.accentSoft, borderColor: theme.accentBorder },
          ]}
        />
      )}
      {parts.map(({ caption, label = caption, value, last, onChange }) => (
        <View key={caption} style={[styles.part, width ? { width } : styles.shared]}>
          <View style={styles.wheel}>
            <Wheel
              listInBrowsers
              label={label}
              options={numbersTo(last)}
              selected={value}
              onSelect={onChange}
              disabled={disabled}
              neighbours={1}
              rowHeight={ROW_HEIGHT}
              textStyle={{ fontFamily: xeltoFonts.numberBold, fontSize }}
            />
          </View>
          <DataText aria-hidden kind="smallTight" tone="subtle" style={styles.caption}>
            {caption}
          </DataText>
        </View>
      ))}
    </View>
  );
}

const ROW_HEIGHT = 44;

const styles = StyleSheet.create({
  wheels: { flexDirection: 'row', justifyContent: 'center', gap: 12 },
  narrow: { alignSelf: 'center' },
  band: {
    position: 'absolute',
    top: ROW_HEIGHT,
    left: 0,
    right: 0,
    height: ROW_HEIGHT,
    borderWidth: 1,
    borderRadius: 12,
  },
  part: { gap: 4 },
  shared: { flex: 1, minWidth: 0 },
  wheel: { flexDirection: 'row' },
  caption: { textAlign: 'center' },
});
