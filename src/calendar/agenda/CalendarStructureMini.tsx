import { Path } from 'react-native-svg';
import { Drawing } from '#/design/kit/drawing';
import { MINI_SIZE, miniBars, miniPath } from './structureMini';

interface CalendarStructureMiniProps {
  /** The list of a workout's blocks. */
  structure: unknown;
  /** Fills the width of its box. */
  stretch?: boolean;
  height?: number;
}

/** The steps of a workout at a glance. */
export function CalendarStructureMini({
  structure,
  stretch = false,
  height = 34,
}: CalendarStructureMiniProps) {
  const bars = miniBars(structure);
  if (bars.length === 0) return null;
  return (
    <Drawing
      {...MINI_SIZE}
      stretch={stretch}
      style={{ height, width: stretch ? '100%' : MINI_SIZE.width }}
    >
      <Path d={miniPath(bars)} fill="#66766c" fillOpacity={0.85} />
    </Drawing>
  );
}
