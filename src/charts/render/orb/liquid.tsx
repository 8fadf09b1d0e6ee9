import type { Ref } from 'react';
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

/** The outlines of the two surfaces, the one behind a little slower. */
export const surfaces = (amplitude: number, back: number, time: number) => ({
  back: formOrbWavePath(back * amplitude, 0.83 * time, 1),
  front: formOrbWavePath(amplitude, time),
});

interface LiquidProps {
  /** Of the surface, in the drawing's units from its top. */
  level: number;
  amplitude: number;
  /** The share of the amplitude that the surface behind has, and how much of it is seen. */
  back: { amplitude: number; opacity: number };
  edge: { width: number; opacity: number };
  color: string;
  /** The id of the gradient of the surface in front. */
  water: string;
  /** For who moves the surfaces. */
  moved?: { back: Ref<Path>; front: Ref<Path> };
}

/** Two surfaces of one liquid. */
export function Liquid({ level, amplitude, back, edge, color, water, moved }: LiquidProps) {
  const outlines = surfaces(amplitude, back.amplitude, 0);
  return (
    <G transform={`translate(0 ${level})`}>
      <Path ref={moved?.back} d={outlines.back} fill={color} fillOpacity={back.opacity} />
      <Path
        ref={moved?.front}
        d={outlines.front}
        fill={`url(#${water})`}
        stroke="#FFFFFF"
        strokeWidth={edge.width}
        strokeOpacity={edge.opacity}
      />
    </G>
  );
}
