/*
 * Strokes a path that is already built, without a fill, in a colour or a gradient's url, dashed
 * where asked.
 */
import { Path } from 'react-native-svg';

interface PmcLinePathProps {
  d: string;
  /** A colour or a gradient. */
  color: string;
  dashed?: boolean;
}

export const PmcLinePath = ({ d, color, dashed = false }: PmcLinePathProps) => (
  <Path
    d={d}
    fill="none"
    stroke={color}
    strokeWidth={2.2}
    strokeLinecap="round"
    strokeLinejoin="round"
    strokeDasharray={dashed ? '6 5' : undefined}
  />
);
