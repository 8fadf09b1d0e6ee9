import { G, Path, RadialGradient, Stop } from 'react-native-svg';
import { formOrbWavePath } from './formOrbWave';

/** The glass of every orb, lit from the upper left. */
export const GlassGradient = ({ id }: { id: string }) => (
  <RadialGradient id={id} cx="32%" cy="26%" r="85%" fx="32%" fy="26%">
    <Stop offset={0} stopColor="#FFFFFF" stopOpacity={0.96} />
    <Stop offset={0.45} stopColor="#EDF8FA" stopOpacity={0.86} />
    <Stop offset={0.8} stopColor="#C5D9DF" stopOpacity={0.8} />
    <Stop offset={1} stopColor="#FFFFFF" stopOpacity={0.72} />
  </RadialGradient>
);

interface LiquidProps {
  /** Of the surface, in the drawing's units from its top. */
  level: number;
  amplitude: number;
  /** The share of the amplitude that the surface behind has, and how much of it is seen. */
  back: { amplitude: number; opacity: number };
  edge: { width: number; opacity: number };
  /** In seconds of motion. */
  time?: number;
  color: string;
  /** The id of the gradient of the surface in front. */
  water: string;
}

/** Two surfaces of one liquid, the one behind a little slower. */
export const Liquid = ({ level, amplitude, back, edge, time = 0, color, water }: LiquidProps) => (
  <G transform={`translate(0 ${level})`}>
    <Path
      d={formOrbWavePath(back.amplitude * amplitude, 0.83 * time, 1)}
      fill={color}
      fillOpacity={back.opacity}
    />
    <Path
      d={formOrbWavePath(amplitude, time)}
      fill={`url(#${water})`}
      stroke="#FFFFFF"
      strokeWidth={edge.width}
      strokeOpacity={edge.opacity}
    />
  </G>
);
