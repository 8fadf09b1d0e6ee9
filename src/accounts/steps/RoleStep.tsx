/*
 * Draws the step that asks for the role, as one picture card per entry of `SIGNUP_ROLE_OPTIONS`. A
 * press sends the entry's key to `signUp.answer`; the card is marked once `state.role` equals that
 * key. The cards stand inside `OnPicture` for its dark theme, while the title and the end of the
 * step keep the theme around them.
 */
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { t } from '#/locale/translate';
import { useSignUpStyles } from '../signUpStyles';
import { SIGNUP_ROLE_OPTIONS } from './options';
import {
  CardPicture,
  Choice,
  Choices,
  OnPicture,
  SelectionMark,
  StepEnd,
  type StepProps,
  StepScroll,
  StepTitle,
} from './parts';

export function RoleStep({ state, signUp }: StepProps) {
  return (
    <StepScroll>
      <StepTitle title="native.ne90dc9da307a" subtitle="native.n9836147a7e10" />
      <Choices label={t('native.ne90dc9da307a')}>
        <OnPicture>
          {SIGNUP_ROLE_OPTIONS.map((role) => (
            <RoleCard
              key={role.key}
              role={role}
              chosen={state.role === role.key}
              onPress={() => signUp.answer({ role: role.key })}
            />
          ))}
        </OnPicture>
      </Choices>
      <StepEnd state={state} signUp={signUp} />
    </StepScroll>
  );
}

/**
 * The element type is read from the options list, so a card accepts just the entries that exist
 * there, with their literal text keys.
 */
interface RoleCardProps {
  role: (typeof SIGNUP_ROLE_OPTIONS)[number];
  chosen: boolean;
  onPress: () => void;
}

function RoleCard({ role, chosen, onPress }: RoleCardProps) {
  const { palette, label, help, quiet } = useSignUpStyles();
  // The picture comes first and fills the card, so the words are painted over it. The shade rises
  // steeply from 0.3 to 0.84 between 35% and 50% of the width: one half shows the picture, the
  // other carries the text.
  return (
    <Choice accessibilityLabel={t(role.label)} checked={chosen} onPress={onPress}>
      <CardPicture
        source={role.picture}
        opacities={[0, 0.3, 0.84, 0.92]}
        stops={[0, 0.35, 0.5, 1]}
      />
      <View style={styles.card}>
        <Row style={styles.top}>
          <SelectionMark selected={chosen} />
        </Row>
        <View>
          <Row style={styles.name}>
            <Icon name={role.icon} size={25} color={chosen ? palette.accent : palette.text} />
            <DataText style={label}>{t(role.label)}</DataText>
          </Row>
          <DataText style={help}>{t(role.help)}</DataText>
          <DataText style={quiet}>{t(role.figures)}</DataText>
        </View>
      </View>
    </Choice>
  );
}

/**
 * `space-between` holds the mark at the top and the words at the bottom, also when long texts push
 * the card beyond 154.
 */
const styles = StyleSheet.create({
  card: { minHeight: 154, justifyContent: 'space-between', gap: 12, padding: 16 },
  top: { justifyContent: 'flex-end' },
  name: { gap: 8 },
});
