/*
 * Draws the sign-up step that offers connections once an account exists, with a panel loaded on
 * demand and a footer that leaves the sign-up. The panel needs `state.userId` and is left out
 * while that is undefined; the footer does not depend on it. Both the button and the link below it
 * call `finishRegistration`, so skipping and finishing take the same path.
 */
import { View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { loadAppTexts, t } from '#/locale/translate';
import { LatePart } from '#/shell/late/LatePart';
import { late } from '#/shell/late/late';
import { useSignUpStyles } from '../signUpStyles';
import { type StepProps, StepScroll, StepTitle } from './parts';

/** It draws texts of the tabs and comes with them. */
const Panel = late(async () => {
  // Both loads start together and both must finish before the panel is handed over, so its texts
  // are there when it first draws. If either fails, the whole load fails. Only the module is
  // picked from the results; the texts are awaited for their effect.
  const [{ RegisterConnectionsPanel }] = await Promise.all([
    import('#/devices/connections/accounts/RegisterConnectionsPanel'),
    loadAppTexts(),
  ]);
  return RegisterConnectionsPanel;
}, LatePart);

/** The account is there: from here every way leads into the app. */
export function ConnectionsStep({ state, signUp }: StepProps) {
  const { palette, card, section, help, grow, subtitle, wide, footer, fixed } = useSignUpStyles();
  // Kept in one constant because the link shows it and also announces it as its label.
  const skip = t('native.n9a1c28fb5e16');
  return (
    <>
      <StepScroll>
        <StepTitle title="native.n341fd3113434" subtitle="native.n66eca22a641e" />
        <Row style={[card, { borderColor: palette.accentBorder }]}>
          <Icon name="mci/sync" size={24} color={palette.accent} />
          <View style={grow}>
            <DataText style={section}>{t('native.nb22c008ff63b')}</DataText>
            <DataText style={help}>{t('native.nf15796df9ee3')}</DataText>
          </View>
        </Row>
        {state.userId !== undefined && <Panel userId={state.userId} />}
      </StepScroll>
      {/* The list is long: nobody should have to look for the way on. */}
      <View style={[footer, fixed]}>
        <DSButton
          size="lg"
          shape="rounded"
          label={t('native.n607f2d6e836e')}
          onPress={signUp.finishRegistration}
          style={wide}
        />
        <PressTarget
          accessibilityRole="link"
          accessibilityLabel={skip}
          onPress={signUp.finishRegistration}
          style={{ alignSelf: 'center', paddingHorizontal: 16 }}
        >
          <DataText style={subtitle}>{skip}</DataText>
        </PressTarget>
      </View>
    </>
  );
}
