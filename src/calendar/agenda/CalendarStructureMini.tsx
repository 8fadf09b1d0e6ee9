/*
 * Turns a workout's blocks into bars and the bars into one filled path, drawn at the size the
 * drawing helpers agree on.
 */
import { Path } from 'react-native-svg';
import type { StructureBlock } from '#/backend/types';
import { Drawing } from '#/design/kit/drawing';
import { MINI_SIZE, miniBars, miniPath } from './structureMini';

interface CalendarStructureMiniProps {
  structure: readonly StructureBlock[];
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
  // Nothing is drawn for a structure without bars, so no empty box of the given height remains.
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
