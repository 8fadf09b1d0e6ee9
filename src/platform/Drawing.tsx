import Svg, { Path } from 'react-native-svg';

export interface DrawingProps {
  /** The length of each side. */
  size: number;
  /** How many units of the paths a side has. */
  units: number;
  paths: readonly string[];
  fill?: string;
  stroke?: string;
  strokeWidth?: number;
}

/** A small square picture of a few paths. */
export const Drawing = ({ size, units, paths, fill = 'none', ...line }: DrawingProps) => (
  <Svg width={size} height={size} viewBox={`0 0 ${units} ${units}`} fill={fill}>
    {paths.map((path) => (
      <Path key={path} d={path} strokeLinecap="round" strokeLinejoin="round" {...line} />
    ))}
  </Svg>
);
