import { useState } from 'react';
import { PLAN_ARTICLE_URL } from '#/backend/config';
import { Action, SourceLink } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { Sheet } from '#/design/feature/Sheet';
import { t } from '#/locale/translate';

const STEPS = [
  ...['initialInfo', 'races', 'ctlTarget', 'trainingModel', 'tssReview', 'confirmBuild'],
] as const;

/** What to enter in a step of the annual plan's wizard, and how to judge it. */
export function AnnualPlanGuide({ step }: { step: number }) {
  const [explained, setExplained] = useState<number>();
  const close = () => setExplained(undefined);
  // The next step begins with the sheet closed.
  if (explained !== undefined && explained !== step) close();
  const name = STEPS[step];
  if (!name) return null;
  return (
    <>
      <Action label={t('annualPlan.guide.button')} onPress={() => setExplained(step)} />
      <Sheet visible={explained === step} title={t('annualPlan.guide.title')} onClose={close}>
        <Copy title>{t(`annualPlan.wizard.steps.${name}`)}</Copy>
        <Copy>{t(`annualPlan.guide.${name}`)}</Copy>
        <Action main label={t('annualPlan.guide.startStep')} onPress={close} />
        <SourceLink title={t('annualPlan.guide.sources')} url={PLAN_ARTICLE_URL} />
      </Sheet>
    </>
  );
}
