import { Platform, StyleSheet, View } from 'react-native';
import { Wheel } from '#/design/controls/Wheel';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';

interface WheelyProps {
  label: string;
  array: readonly string[];
  selected?: number;
  onChange: (at: number) => void;
}

const ROW = 44;
const NAME = 24;

/** A wheel of texts; a position that it doesn't have is its first one. */
export function Wheely({ label, array, selected = 0, onChange }: WheelyProps) {
  const theme = useXeltoTheme();
  if (array.length === 0) return <View />;
  const at = Math.floor(selected);
  return (
    <View style={styles.wheel}>
      {Platform.OS !== 'web' && <View style={[styles.band, { borderColor: theme.accentBorder }]} />}
      <Wheel
        listInBrowsers
        label={label}
        options={array}
        selected={array[at] === undefined ? 0 : at}
        onSelect={onChange}
        rowHeight={ROW}
        neighbours={1}
        textStyle={{ fontFamily: theme.fontBold, fontSize: 15 }}
      />
    </View>
  );
}

interface WheelPairProps {
  left: WheelyProps;
  right: WheelyProps;
}

/** The lower bound stands on the left in every language. */
export function WheelPair({ left, right }: WheelPairProps) {
  const theme = useXeltoTheme();
  return (
    <View style={styles.pair}>
      <NamedWheel {...left} />
      <View style={[styles.dash, { backgroundColor: theme.textSubtle }]} />
      <NamedWheel {...right} />
    </View>
  );
}

function NamedWheel(wheel: WheelyProps) {
  return (
    <View style={styles.half}>
      {/* Screen readers hear it from the wheel. */}
      <DataText aria-hidden kind="smallLoose" tone="muted" style={styles.name}>
        {wheel.label}
      </DataText>
      <Wheely {...wheel} />
    </View>
  );
}

const styles = StyleSheet.create({
  // Across a column a wheel would take no height.
  wheel: { flexDirection: 'row' },
  band: {
    position: 'absolute',
    top: ROW,
    left: 0,
    right: 0,
    height: ROW,
    borderTopWidth: 1,
    borderBottomWidth: 1,
  },
  half: { flex: 1, minWidth: 0 },
  pair: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { height: NAME, textAlign: 'center' },
  dash: { width: 10, height: 1, marginTop: NAME },
});
