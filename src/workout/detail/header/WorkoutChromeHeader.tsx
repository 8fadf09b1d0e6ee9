import { WorkoutBar, type WorkoutBarProps } from './WorkoutBar';
import { WorkoutFormBar, type WorkoutFormBarProps } from './WorkoutFormBar';

type WorkoutChromeHeaderProps =
  ({ mode: 'view' } & WorkoutBarProps) | ({ mode: 'form' } & WorkoutFormBarProps);

/** The header of one workout, while it is looked at or written. */
export const WorkoutChromeHeader = (props: WorkoutChromeHeaderProps) =>
  props.mode === 'form' ? <WorkoutFormBar {...props} /> : <WorkoutBar {...props} />;
