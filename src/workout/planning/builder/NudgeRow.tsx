/*
 * Puts a pressable value between a minus and a plus button. It does no arithmetic and keeps no
 * state: the caller supplies the finished text and decides what each of the three presses does.
 */
import { StyleSheet, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { leftToRight } from '#/workout-model/digits';
import { RoundButton } from './RoundButton';
import { useStudioColors } from './useStudioColors';

interface Nudge {
  label: string;
  /**
   * Has to be stated even when there is nothing to do: undefined makes RoundButton draw the button
   * as disabled.
   */
  onPress: (() => void) | undefined;
}

interface NudgeRowProps {
  less: Nudge;
  more: Nudge;
  /**
   * Also opens the accessibility label, so the value is read out before what a press does.
   */
  text: string;
  /** What a press on the text does. */
  label: string;
  onPress: () => void;
}

/** A value between the two buttons that change it, left to right in every language. */
export function NudgeRow({ less, more, text, label, onPress }: NudgeRowProps) {
  const theme = useXeltoTheme();
  const colors = useStudioColors();
  return (
    <View style={styles.row}>
      <RoundButton {...less} icon="ion/remove" />
      <PressTarget accessibilityLabel={`${text}, ${label}`} onPress={onPress} style={styles.value}>
        <DataText
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.6}
          style={[styles.text, { color: colors.ink, fontFamily: theme.fontBold }]}
        >
          {leftToRight(text)}
        </DataText>
      </PressTarget>
      <RoundButton {...more} icon="ion/add" />
    </View>
  );
}

/**
 * A minimum width of 0 lets the value shrink between the buttons. A long text first gets smaller,
 * down to 0.6 of 16, which is 9.6.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  value: { flex: 1, minWidth: 0 },
  text: { alignSelf: 'stretch', fontSize: 16, textAlign: 'center' },
});
