/*
 * Draws a question's answers as five radio buttons hung along a shallow curve and reports the
 * pressed one as a number from 1 to 5. It holds no answer itself: the caller passes `selected` in
 * and gets the new choice through `onChange`. Its only state is the measured width, from which the
 * curve is redrawn, while the heights are constants that the dots and the stylesheet must agree
 * on.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { selectionTabColors } from '#/design/controls/selectionColors';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import type { QuestionKey } from '../types';
import { ratingText, shortText } from './answerText';
import { checkinMaterial } from './checkinMaterial';

const HEIGHT = 70;
/** How far each dot stands below the top, so that it lies on the curve. */
const DROPS = [26, 8, 0, 8, 26];
/**
 * The curve's offset in the styles uses this too, so another size keeps the line through the dots'
 * middles.
 */
const DOT = 25;
const selection = selectionTabColors(true);

interface CheckinArcProps {
  question: QuestionKey;
  selected: number | null | undefined;
  disabled: boolean;
  rtl: boolean;
  onChange: (answer: number) => void;
}

/** The five answers of a question along an arc. */
export function CheckinArc({ question, selected, disabled, rtl, onChange }: CheckinArcProps) {
  // Serves until `onLayout` reports the real width.
  const [width, setWidth] = useState(320);
  // The ends lie at 10% and 90% of the width, the middles of the first and last of five equal
  // columns. With the control point at -2 the top of the curve is at 0.25 · 50 + 0.5 · (-2) + 0.25
  // · 50 = 24, which is 26 above the ends, as the outer drops require.
  const curve = `M${width / 10} 50Q${width / 2} -2 ${width * 0.9} 50`;
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel={shortText(question)}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={styles.arc}
    >
      <View style={styles.curve}>
        <Svg width={width} height={HEIGHT}>
          <Path d={curve} stroke="#CFD0C4" strokeOpacity={0.5} strokeWidth={3} fill="none" />
        </Svg>
      </View>
      <Row rtl={rtl} style={styles.answers}>
        {DROPS.map((drop, index) => {
          const answer = index + 1;
          // Null and undefined match no answer, so an open question shows five empty dots.
          const isSelected = selected === answer;
          const label = ratingText(question, answer);
          return (
            <PressTarget
              key={answer}
              accessibilityRole="radio"
              accessibilityLabel={`${shortText(question)}: ${label} (${answer}/5)`}
              checked={isSelected}
              disabled={disabled}
              onPress={() => onChange(answer)}
              style={[styles.answer, { paddingTop: drop }, disabled && styles.disabled]}
            >
              <View style={styles.mark}>{isSelected && <View style={styles.brand} />}</View>
              <View style={[styles.dot, isSelected && styles.selectedDot]}>
                {isSelected && (
                  <Icon name="ion/checkmark" size={16} color={selection.selectedForeground} />
                )}
              </View>
              <DataText
                maxFontSizeMultiplier={1.2}
                style={[styles.label, isSelected && styles.selectedLabel]}
              >
                {label}
              </DataText>
            </PressTarget>
          );
        })}
      </Row>
    </View>
  );
}

/**
 * This height is kept above chosen and unchosen dots alike, so the brand mark doesn't push its dot
 * down.
 */
const MARK = 9;

/**
 * The curve's top comes to 4 + 9 + 12.5 - 24 = 1.5, so its highest point is at 25.5, just where
 * the middle dot has its centre: 4 of padding, no drop, 9 of mark and 12.5 of radius.
 */
const styles = StyleSheet.create({
  arc: { alignSelf: 'stretch', paddingTop: 4 },
  // The dots' middles lie on the curve.
  curve: {
    position: 'absolute',
    top: 4 + MARK + DOT / 2 - 24,
    height: HEIGHT,
    pointerEvents: 'none',
  },
  answers: { alignItems: 'flex-start' },
  answer: { flex: 1, alignItems: 'center', justifyContent: 'flex-start', minWidth: 0 },
  disabled: { opacity: 0.6 },
  mark: { height: MARK, justifyContent: 'flex-start' },
  brand: { width: 6, height: 6, borderRadius: 3, backgroundColor: brandAction.background },
  dot: {
    width: DOT,
    height: DOT,
    borderRadius: DOT / 2,
    borderWidth: 2,
    borderColor: '#CFD0C4',
    backgroundColor: checkinMaterial.graphite,
    alignItems: 'center',
    justifyContent: 'center',
  },
  selectedDot: {
    borderColor: selection.selectedBackground,
    backgroundColor: selection.selectedBackground,
  },
  label: {
    marginTop: 6,
    fontSize: 12,
    lineHeight: 18,
    textAlign: 'center',
    color: checkinMaterial.graphiteMuted,
  },
  selectedLabel: { color: selection.selectedBackground },
});
