import type { WorkoutAiPromptSheetProps } from '../formPieces';

/** Stands in for the piece of the form that doesn't exist yet. */
export const WorkoutAiPromptSheet = (_: WorkoutAiPromptSheetProps) => null;
