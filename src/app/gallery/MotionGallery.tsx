/*
 * Shows press feedback and card entrances, tied together by one counter. Each press on a
 * PressTarget raises plays, and both card samples below react to it in different ways.
 * CardMotionView gets the counter as replayKey and stays mounted, while the EnterOnce group gets
 * it as its React key and is built anew.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CardEntranceGroup, CardMotionView, EnterOnce } from '#/design/motion/cardEntrance';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { Sample } from './Sample';

/**
 * Each entry holds at most one flag, because its first key becomes the label, the React key and
 * the accessibility label.
 */
const states = [{}, { selected: true }, { busy: true }, { locked: true }, { disabled: true }];

export function MotionGallery() {
  const theme = useXeltoTheme();
  const [plays, setPlays] = useState(0);
  // Shared by the press targets and the cards; inside a PressTarget the motion style comes after
  // it and so wins where both set a property.
  const box = [styles.box, { backgroundColor: theme.control, borderColor: theme.hairline }];
  const label = { color: theme.text, fontSize: 13 };
  return (
    <>
      <Sample title="PressTarget" row>
        {states.map((state) => {
          // The empty state has no keys, so it falls back to 'rest'.
          const name = Object.keys(state)[0] ?? 'rest';
          // Only the disabled entry has that key, so it alone is drawn at 0.45 opacity.
          return (
            <PressTarget
              key={name}
              {...state}
              accessibilityLabel={name}
              onPress={() => setPlays(plays + 1)}
              style={{ opacity: 'disabled' in state ? 0.45 : 1 }}
            >
              {({ motion }) => (
                <View style={[box, motion]}>
                  <DataText style={label}>{name}</DataText>
                </View>
              )}
            </PressTarget>
          );
        })}
      </Sample>
      <Sample title="CardMotionView: press one above to play again" row>
        <CardEntranceGroup>
          {[1, 2, 3, 4].map((card) => (
            <CardMotionView key={card} replayKey={plays} style={box}>
              <DataText style={label}>{card}</DataText>
            </CardMotionView>
          ))}
        </CardEntranceGroup>
      </Sample>
      <Sample title="EnterOnce: the first card was there before" row>
        <CardEntranceGroup key={plays}>
          {[1, 2, 3, 4].map((card) => (
            <EnterOnce key={card} id={card} kept={card === 1}>
              <CardMotionView style={box}>
                <DataText style={label}>{card}</DataText>
              </CardMotionView>
            </EnterOnce>
          ))}
        </CardEntranceGroup>
      </Sample>
    </>
  );
}

const styles = StyleSheet.create({
  box: { minWidth: 72, padding: 14, borderRadius: 14, borderWidth: 1, alignItems: 'center' },
});
