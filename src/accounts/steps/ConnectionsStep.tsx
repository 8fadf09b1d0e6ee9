import { type ComponentType, useCallback, useEffect, useState } from 'react';
import { View } from 'react-native';
import type { Id } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { loadAppTexts, t } from '#/locale/translate';
import { DSRequestError } from '#/shell/chrome/DSRequestError';
import { useAppReturn } from '#/shell/requests/useSignals';
import { useSignUpStyles } from '../signUpStyles';
import { type StepProps, StepScroll, StepTitle } from './parts';

/** The account is there: from here every way leads into the app. */
export function ConnectionsStep({ state, signUp }: StepProps) {
  const { palette, card, section, help, grow, subtitle, wide, footer, fixed } = useSignUpStyles();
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
        {state.userId !== undefined && <Connections userId={state.userId} />}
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

type Panel = ComponentType<{ userId: Id }>;

/** The panel draws texts of the tabs and comes with them. */
async function loadPanel(): Promise<Panel> {
  const [{ RegisterConnectionsPanel }] = await Promise.all([
    import('#/devices/connections/accounts/RegisterConnectionsPanel'),
    loadAppTexts(),
  ]);
  return RegisterConnectionsPanel;
}

function Connections({ userId }: { userId: Id }) {
  const [{ Panel, error }, show] = useState<{ Panel?: Panel; error?: unknown }>({});
  const load = useCallback(() => {
    show({});
    loadPanel().then(
      (Loaded) => show({ Panel: Loaded }),
      (failure) => show({ error: failure }),
    );
  }, []);
  useEffect(load, [load]);
  useAppReturn(() => {
    if (error) load();
  });
  if (error) return <DSRequestError error={error} tryAgain={load} />;
  return Panel ? <Panel userId={userId} /> : <NmActivityIndicator size="large" />;
}
