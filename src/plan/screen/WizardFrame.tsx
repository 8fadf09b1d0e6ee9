import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { AtpPhaseKey } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { Row } from '#/design/Row';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { useScreenArrival } from '#/design/text/arrival';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { after } from '#/platform/after';
import { Toaster } from '#/shell/chrome/Toaster';
import { BackButton } from '#/shell/page/BackButton';
import { Page } from '#/shell/page/Page';
import { pageContent } from '#/shell/page/pageContent';
import { TOTAL_WIZARD_STEPS, WIZARD_STEP_TITLES } from '../model/phases';
import { AnnualPlanGuide } from '../wizard/AnnualPlanGuide';
import { missingFor, stepBack, stepOn } from '../wizard/changes';
import { AtpWizardCta, AtpWizardSecondaryBtn, WizardProgress } from '../wizard/controls/frame';
import { ConfirmStep } from '../wizard/steps/ConfirmStep';
import { CtlTargetStep } from '../wizard/steps/CtlTargetStep';
import { InitialInfoStep, type SeasonOwner } from '../wizard/steps/InitialInfoStep';
import { LoadReviewStep } from '../wizard/steps/LoadReviewStep';
import { RacesStep, type SeasonRaces } from '../wizard/steps/RacesStep';
import type { StepProps } from '../wizard/steps/stepProps';
import { TrainingModelStep } from '../wizard/steps/TrainingModelStep';
import { WeekSheet } from '../wizard/WeekSheet';

const LAST_STEP = TOTAL_WIZARD_STEPS - 1;

/** In lower windows the steps need the room of the picture. */
const LOW = 720;

interface WizardFrameProps extends StepProps {
  owner: SeasonOwner;
  races: SeasonRaces;
  saving: boolean;
  onSave: () => void;
  /** Goes back to the plan that is being changed. */
  onView: () => void;
}

/** The second tap of a double tap isn't meant for the page that the first one opened. */
const DOUBLE_TAP_MS = 400;

/** The six steps in which a season is planned, one at a time. */
export function WizardFrame({ owner, races, saving, onSave, onView, ...season }: WizardFrameProps) {
  const { wizard, change } = season;
  const { step, saved } = wizard;
  const [phase, setPhase] = useState<AtpPhaseKey | null>(null);
  const [readyStep, setReadyStep] = useState(step);
  useEffect(() => after(DOUBLE_TAP_MS, () => setReadyStep(step)), [step]);
  const missing = missingFor(wizard);
  const low = useWindowDimensions().height < LOW;
  const { row } = useAppLayout();

  const press = () => {
    if (step === LAST_STEP) onSave();
    else if (missing === 'race') {
      const [text1, text2] = [t('native.nd1d3d21c8735'), t('native.n6bc914faa680')];
      Toaster({ type: 'error', text1, text2 });
    } else change(stepOn);
  };
  const pages: ReactNode[] = [
    <InitialInfoStep key="info" {...season} owner={owner} />,
    <RacesStep key="races" wizard={wizard} races={races} />,
    <CtlTargetStep key="target" {...season} />,
    <TrainingModelStep key="model" {...season} />,
    <LoadReviewStep key="loads" {...season} openPhase={setPhase} />,
    <ConfirmStep key="confirm" {...season} />,
  ];
  const buildLabel = saved ? 'annualPlan.wizard.updateAtp' : 'annualPlan.wizard.buildAtp';
  return (
    <Page
      scroll={false}
      top={
        <StepHead
          step={step}
          isEdit={saved !== null}
          low={low}
          saving={saving}
          onBack={() => change(stepBack)}
        />
      }
      bottom={
        <View style={[styles.bottom, low && row, readyStep !== step && styles.untouchable]}>
          <AtpWizardCta
            label={t(step === LAST_STEP ? buildLabel : 'annualPlan.wizard.continue')}
            loading={saving || (missing === 'race' && races.loading)}
            disabled={missing === 'weeks'}
            onPress={press}
          />
          {saved && step === 0 && (
            <AtpWizardSecondaryBtn
              label={t('annualPlan.wizard.viewCurrentPlan')}
              icon="ion/eye-outline"
              onPress={onView}
            />
          )}
        </View>
      }
    >
      <FormScrollView
        key={step}
        showsVerticalScrollIndicator={false}
        keyboardDismissMode="on-drag"
        contentContainerStyle={styles.content}
      >
        <View style={styles.page}>{pages[step]}</View>
      </FormScrollView>
      <WeekSheet {...season} phase={phase} onClose={() => setPhase(null)} />
    </Page>
  );
}

interface StepHeadProps {
  step: number;
  /** The plan stood in its place. */
  isEdit: boolean;
  low: boolean;
  /** What is entered meanwhile would be lost. */
  saving: boolean;
  onBack: () => void;
}

function StepHead({ step, isEdit, low, saving, onBack }: StepHeadProps) {
  const theme = useXeltoTheme();
  const title = WIZARD_STEP_TITLES[step];
  return (
    <View>
      <SectionHero section={low ? undefined : 'annual-plan'} backgroundColor={theme.surface}>
        <Row style={[styles.head, low && styles.lowHead]}>
          <View style={styles.back}>
            {step > 0 && (
              <BackButton label={t('dsControls.back')} disabled={saving} onPress={onBack} />
            )}
          </View>
          <Heading
            {...useScreenArrival(String(step), isEdit ? 'plan' : undefined)}
            numberOfLines={1}
            style={styles.title}
          >
            {title && t(title)}
          </Heading>
          <AnnualPlanGuide step={step} />
        </Row>
      </SectionHero>
      <WizardProgress step={step} />
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: 8, paddingHorizontal: 16 },
  lowHead: { paddingTop: 8 },
  back: { width: 48 },
  title: { flex: 1, fontSize: 17, textAlign: 'center' },
  content: { ...pageContent, paddingTop: 8, paddingBottom: 24 },
  page: { gap: 14 },
  bottom: { gap: 8 },
  untouchable: { pointerEvents: 'none' },
});
