import { DataText } from '#/design/text/DataText';
import type { SimpleWorkoutEntryProps, WorkoutAiPromptSheetProps } from '../formPieces';

/** Stand in for the pieces of the form that don't exist yet. */
export const SimpleWorkoutEntry = ({ title, attachments }: SimpleWorkoutEntryProps) => (
  <>
    <DataText>{title}</DataText>
    {attachments}
  </>
);

export const WorkoutAiPromptSheet = (_: WorkoutAiPromptSheetProps) => null;
