/*
 * Draws how far the user has come in the sign-up, as words and as a row of segments. The current
 * step is looked up as a position, the role decides how many segments there are, and one
 * translated text serves both the visible line and the accessibility label. Nothing is stored
 * here: the whole view follows from the state passed in.
 */
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { brandAction } from '#/design/theme/designTokens';
import { t } from '#/locale/translate';
import type { SignUpState, SignUpStep } from './signUp';
import { COACH } from './signUpAnswers';
import { useSignUpStyles } from './signUpStyles';

/**
 * Steps may share a position: mobile and password both count as 1, baseline and code as 6, so the
 * bar stands still between them. A new SignUpStep does not compile until it has a place here.
 */
const positions: Record<SignUpStep, number> = {
  mobile: 1,
  password: 1,
  personal: 2,
  role: 3,
  sport: 4,
  goal: 5,
  baseline: 6,
  code: 6,
  connections: 7,
};

/** How far the user is, and how many steps there are for the chosen role. */
export function SignUpProgress({ state }: { state: SignUpState }) {
  const { palette, quiet } = useSignUpStyles();
  const count = state.role === COACH ? 4 : 7;
  // The cap is for the shorter way of a coach: connections is 7 in the table, but with a count of
  // 4 the bar and its text say 4 of 4.
  const position = Math.min(positions[state.step], count);
  const text = t('signUp.step', { position, count });
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={text}
      // From 0 on: phones say what part of the way is done.
      aria-valuemin={0}
      aria-valuemax={count}
      aria-valuenow={position}
      style={styles.progress}
    >
      <Row style={styles.words}>
        <DataText style={quiet}>{t('authWizard.setup')}</DataText>
        <DataText style={quiet}>{text}</DataText>
      </Row>
      <Row style={styles.segments}>
        {Array.from({ length: count }, (_, index) => (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: a segment is nothing but its place
            key={index}
            style={[
              styles.segment,
              {
                backgroundColor: index < position ? brandAction.background : palette.lineStrong,
              },
            ]}
          />
        ))}
      </Row>
    </View>
  );
}

const styles = StyleSheet.create({
  progress: { gap: 6, paddingHorizontal: 24, paddingBottom: 8 },
  words: { justifyContent: 'space-between' },
  segments: { gap: 6 },
  segment: { flex: 1, height: 4, borderRadius: 2 },
});
