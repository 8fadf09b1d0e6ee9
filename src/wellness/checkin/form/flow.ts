import { checkinQuestionSteps, firstCheckinStep, REVIEW_STEP } from '../checkinModel';
import type { DailyCheckinDraft } from '../types';

/** Where the athlete is in the form. */
export interface Flow {
  /** The index of a question, or the review. */
  step: number;
  /** What was open when the form opened; going back leads through these only. */
  steps: readonly number[];
  /** One answer was reopened from the review, and leads back there. */
  editing: boolean;
}

export const beginFlow = (draft: DailyCheckinDraft): Flow => ({
  step: firstCheckinStep(draft),
  steps: checkinQuestionSteps(draft),
  editing: false,
});

export const positionIn = ({ step, steps }: Flow): number => Math.max(0, steps.indexOf(step));

export const canGoBack = (flow: Flow): boolean => flow.editing || positionIn(flow) > 0;

const toReview = (flow: Flow): Flow => ({ ...flow, step: REVIEW_STEP, editing: false });

export function goOn(flow: Flow): Flow {
  const step = flow.steps[positionIn(flow) + 1] ?? REVIEW_STEP;
  return flow.editing ? toReview(flow) : { ...flow, step };
}

/** The step before, or null where the form begins. */
export function goBack(flow: Flow): Flow | null {
  if (flow.editing) return toReview(flow);
  const step = flow.steps[positionIn(flow) - 1];
  return step === undefined ? null : { ...flow, step };
}

export const reopen = (flow: Flow, step: number): Flow => ({ ...flow, step, editing: true });
