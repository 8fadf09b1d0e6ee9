import { useEffect, useState } from 'react';
import Svg, { Defs, LinearGradient, Stop } from 'react-native-svg';
import { useDrawingId } from '#/design/kit/drawing';
import { Liquid } from './liquid';

const BOX = 360;
/** So slow a wave looks the same at twenty pictures a second, for half the work. */
const STEP_SECONDS = 0.05;
const ROUND_SECONDS = 3600;

interface LiquidOrbSurfaceProps {
  diameter: number;
  /** From 0 to 1. */
  fill: number;
  amplitude: number;
  color: string;
  moving: boolean;
}

export function LiquidOrbSurface({ diameter, color, ...liquid }: LiquidOrbSurfaceProps) {
  const water = useDrawingId();
  return (
    <Svg width={diameter} height={diameter} viewBox={`0 0 ${BOX} ${BOX}`}>
      <Defs>
        <LinearGradient id={water} x1="0" y1="0" x2="0.3" y2="1">
          <Stop offset={0} stopColor={color} stopOpacity={0.65} />
          <Stop offset={0.45} stopColor={color} stopOpacity={0.9} />
          <Stop offset={1} stopColor={color} />
        </LinearGradient>
      </Defs>
      <Waves {...liquid} color={color} water={water} />
    </Svg>
  );
}

type WavesProps = Omit<LiquidOrbSurfaceProps, 'diameter'> & { water: string };

/** All that is drawn anew while the liquid moves. */
function Waves({ fill, amplitude, color, moving, water }: WavesProps) {
  const time = useMotionTime(moving && amplitude > 0, fill);
  return (
    <Liquid
      level={BOX * (1 - fill)}
      back={{ amplitude: 0.75, opacity: 0.36 }}
      edge={{ width: 1.2, opacity: 0.48 }}
      {...{ amplitude, time, color, water }}
    />
  );
}

/** Seconds of motion; they begin anew with every stop and every other level. */
function useMotionTime(moving: boolean, fill: number): number {
  const [time, setTime] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another level is another motion
  useEffect(() => {
    if (!moving) return undefined;
    const timer = setInterval(
      () => setTime((before) => (before + STEP_SECONDS) % ROUND_SECONDS),
      1000 * STEP_SECONDS,
    );
    return () => {
      clearInterval(timer);
      setTime(0);
    };
  }, [moving, fill]);
  return time;
}
