/*
 * Draws the step that asks for the goal: a sheet of choices low on the screen, with room above it
 * for a picture. The picture is a separate component that fills its parent, and `GoalStep` does
 * not render it, so the caller has to place it behind the step. A press sends the goal's key to
 * `signUp.answer`, and the choice shown comes back through `state.goal`.
 */
import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { t } from '#/locale/translate';
import { Gradient } from '#/platform/Gradient';
import { shade, useSignUpStyles } from '../signUpStyles';
import { pictures, SIGNUP_GOAL_OPTIONS } from './options';
import {
  Choice,
  Choices,
  SelectionMark,
  StepEnd,
  type StepProps,
  StepScroll,
  StepTitle,
} from './parts';

/** The sky is too bright for the words at the top. */
const VEIL = ['rgba(0,0,0,0.5)', 'rgba(0,0,0,0.5)', 'rgba(0,0,0,0)'];

/** The picture behind the whole step. */
export function GoalBackdrop() {
  const { palette } = useSignUpStyles();
  // The layers are painted in this order: picture, shade, veil. The shade grows from 0.04 at the
  // top to 0.1 at 42% of the height and 0.98 at 78%, where the sheet takes over. The veil spans
  // the top 28% and holds its full strength for half of that, so down to 14%, then fades out.
  return (
    <View aria-hidden style={[StyleSheet.absoluteFill, styles.backdrop]}>
      <Image source={pictures.goal} resizeMode="cover" style={styles.picture} />
      <Gradient
        direction="down"
        colors={shade(palette, 0.04, 0.1, 0.98)}
        stops={[0, 0.42, 0.78]}
        style={StyleSheet.absoluteFill}
      />
      <Gradient direction="down" colors={VEIL} stops={[0, 0.5, 1]} style={styles.veil} />
    </View>
  );
}

export function GoalStep({ state, signUp }: StepProps) {
  const { palette, label, help, grow, chosen: chosenStyle } = useSignUpStyles();
  // Focus is kept apart from the answer: moving through the list marks a row without choosing it.
  // A focused row borrows only the border colour, while its icon and mark still follow `chosen`.
  const [focused, setFocused] = useState('');
  return (
    <StepScroll>
      <View style={styles.view} />
      <View style={[styles.sheet, { backgroundColor: palette.canvas }]}>
        <StepTitle title="native.n1b09e592e829" subtitle="native.nc09aae1a3858" />
        <Choices label={t('native.n1b09e592e829')}>
          {SIGNUP_GOAL_OPTIONS.map((goal) => {
            const chosen = state.goal === goal.key;
            // The border is 2 wide in both states and only its colour changes, so a row keeps its
            // size when it is chosen or focused.
            return (
              <Choice
                key={goal.key}
                accessibilityLabel={t(goal.label)}
                checked={chosen}
                onPress={() => signUp.answer({ goal: goal.key })}
                onFocus={() => setFocused(goal.key)}
                onBlur={() => setFocused('')}
                style={[
                  styles.edge,
                  (chosen || focused === goal.key) && { borderColor: chosenStyle.borderColor },
                ]}
              >
                <Row style={styles.tile}>
                  <Icon
                    name={goal.icon}
                    size={27}
                    color={chosen ? palette.accent : palette.textMuted}
                  />
                  <View style={grow}>
                    <DataText style={label}>{t(goal.label)}</DataText>
                    <DataText style={help}>{t(goal.help)}</DataText>
                  </View>
                  <SelectionMark selected={chosen} />
                </Row>
              </Choice>
            );
          })}
        </Choices>
        <StepEnd state={state} signUp={signUp} />
      </View>
    </StepScroll>
  );
}

/**
 * `view` is an empty spacer: it leaves at least 78 of the picture free and takes up spare height,
 * which pushes the sheet down. The picture starts 58 above its box and is 108% as tall: in a box
 * of 800 it is 864 tall and ends at 806, with the overhang cut off.
 */
const styles = StyleSheet.create({
  backdrop: { overflow: 'hidden' },
  picture: { position: 'absolute', top: -58, width: '100%', height: '108%' },
  veil: { position: 'absolute', top: 0, left: 0, right: 0, height: '28%' },
  view: { flexGrow: 1, minHeight: 78 },
  sheet: { gap: 14, padding: 16, borderRadius: 28 },
  edge: { borderWidth: 2 },
  tile: { minHeight: 74, gap: 12, paddingHorizontal: 14, paddingVertical: 10 },
});
