/*
 * Draws the step that asks for names and gender, under a welcome card with a picture. Each change
 * goes straight to `signUp.answer` with just the field that changed, and the new value returns
 * through `state`. The only thing held here is a ref to the last name, so that the first name can
 * pass the focus on. Compact screens get the names side by side, without icons and with tighter
 * gaps.
 */
import { type ComponentProps, useRef } from 'react';
import { StyleSheet, type TextInputInstance, View } from 'react-native';
import { XeltoField } from '#/design/controls/XeltoField';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { localeValue, t } from '#/locale/translate';
import { useIsCompact, useSignUpStyles } from '../signUpStyles';
import { pictures } from './options';
import {
  CardPicture,
  Choice,
  OnPicture,
  StepEnd,
  StepHeading,
  type StepProps,
  StepScroll,
} from './parts';

/**
 * The keys are the answers themselves, kept as strings: `gender === key` is strict, so a number in
 * the state would leave both choices unmarked. The order here is the order on screen.
 */
const genders = [
  ['2', 'native.n3183f957d5e7'],
  ['1', 'native.n3cff165b3b8d'],
] as const;

export function PersonalStep({ state, signUp }: StepProps) {
  const { palette, card, grow, label, quiet } = useSignUpStyles();
  const compact = useIsCompact();
  // Filled by the second `NameField` and used by the next key of the first one. The last name sets
  // no submit handler: its done key closes the keyboard and the user goes on with the button.
  const lastName = useRef<TextInputInstance>(null);
  const { firstName, gender } = state;
  // `Row` and `View` are different component types, so a switch between them mounts the name
  // fields anew. The typed text survives that because it lives in `state`; the focus does not.
  const Names = compact ? Row : View;
  return (
    <StepScroll style={compact && styles.tight}>
      <OnPicture>
        <Welcome compact={compact} />
      </OnPicture>
      <View style={card}>
        <Names style={compact ? styles.sideBySide : styles.stacked}>
          <NameField
            compact={compact}
            icon="mci/account-outline"
            label={t('auditFixes.firstName')}
            placeholder={t('native.n876b9fcf2f0f')}
            value={firstName}
            onChangeText={(text) => signUp.answer({ firstName: text })}
            onSubmitEditing={() => lastName.current?.focus()}
            autoComplete="given-name"
            textContentType="givenName"
            returnKeyType="next"
            submitBehavior="submit"
          />
          <NameField
            ref={lastName}
            compact={compact}
            icon="mci/card-account-details-outline"
            label={t('native.n3fe7ba4a2131')}
            placeholder={t('native.n5ccb6fbae557')}
            value={state.lastName}
            onChangeText={(text) => signUp.answer({ lastName: text })}
            autoComplete="family-name"
            textContentType="familyName"
            returnKeyType="done"
          />
        </Names>
      </View>
      <Row accessibilityRole="radiogroup" style={styles.genders}>
        {genders.map(([key, name]) => (
          <Choice
            key={key}
            accessibilityLabel={t(name)}
            checked={gender === key}
            onPress={() => signUp.answer({ gender: key })}
            style={[grow, styles.gender]}
          >
            <DataText style={[label, { color: gender === key ? palette.accent : palette.text }]}>
              {t(name)}
            </DataText>
          </Choice>
        ))}
      </Row>
      <Row style={styles.note}>
        <Icon name="mci/shield-lock-outline" color={palette.green} />
        <DataText style={[grow, quiet]}>{t('native.n811867ab3c13')}</DataText>
      </Row>
      <StepEnd state={state} signUp={signUp} />
    </StepScroll>
  );
}

function Welcome({ compact }: { compact: boolean }) {
  // Asked for here rather than handed down, because this component sits inside `OnPicture` while
  // the hook call in `PersonalStep` is outside its dark theme.
  const { palette, help } = useSignUpStyles();
  // The picture is taller than the card and is moved up to show the right part. On a card 300
  // wide, the ratio 0.6 makes it 500 tall and `raised` lifts it by 19%, which is 95; a card 210
  // tall then shows the part from 95 to 305.
  return (
    <View
      style={[styles.welcome, { height: compact ? 216 : 210, backgroundColor: palette.canvasSoft }]}
    >
      <CardPicture
        source={pictures.goal}
        aspectRatio={0.6}
        raised={0.19}
        opacities={[0, 0.22, 0.5]}
        stops={[0, 0.55, 1]}
        style={styles.clipped}
      />
      <Row
        style={[
          styles.tag,
          localeValue(styles.right, styles.left),
          { backgroundColor: palette.surface },
        ]}
      >
        <Icon name="mci/tune-variant" size={16} color={palette.accent} />
        <DataText style={help}>{t('native.nc2f37ca1b93c')}</DataText>
      </Row>
      <View>
        <StepHeading title="native.nf68560014e01" />
        <DataText style={help}>{t('native.n1575d26dc85b')}</DataText>
      </View>
    </View>
  );
}

/**
 * Takes whatever `XeltoField` takes, `ref` included, and adds the two values that `NameField` uses
 * itself.
 */
interface NameFieldProps extends ComponentProps<typeof XeltoField> {
  icon: IconName;
  compact: boolean;
}

/**
 * The `ref` travels in `field` like any other prop and reaches the input through the spread; the
 * jump from the first to the last name depends on that.
 */
function NameField({ icon, compact, ...field }: NameFieldProps) {
  const { palette, grow } = useSignUpStyles();
  // The props after the spread win over the caller's, so both names keep the same size and frame.
  // When compact, the icon is dropped to save width and `grow` lets the two fields share the row.
  return (
    <XeltoField
      {...field}
      size="sm"
      leading={compact ? undefined : <Icon name={icon} size={18} color={palette.textSubtle} />}
      containerStyle={compact && grow}
    />
  );
}

/**
 * `elevation` draws the shadow on Android, the `shadow` values on iOS. The card itself does not
 * hide its overflow, as that would cut off the iOS shadow; `clipped` therefore repeats the radius
 * of 24 for the picture. In the colour of `note` the last pair, 1A, is the opacity: 26 of 255,
 * about 10%.
 */
const styles = StyleSheet.create({
  tight: { gap: 10, paddingTop: 10 },
  welcome: {
    justifyContent: 'space-between',
    padding: 16,
    borderRadius: 24,
    elevation: 6,
    shadowColor: '#000000',
    shadowOffset: { width: 0, height: 8 },
    shadowOpacity: 0.18,
    shadowRadius: 18,
  },
  clipped: { borderRadius: 24, overflow: 'hidden' },
  tag: { gap: 6, paddingHorizontal: 12, minHeight: 30, borderRadius: 15 },
  left: { alignSelf: 'flex-start' },
  right: { alignSelf: 'flex-end' },
  stacked: { gap: 12 },
  sideBySide: { alignItems: 'flex-start', gap: 10 },
  genders: { gap: 10 },
  gender: { minHeight: 48, alignItems: 'center', borderRadius: 14 },
  note: { gap: 10, padding: 12, borderRadius: 14, backgroundColor: '#39CA8A1A' },
});
