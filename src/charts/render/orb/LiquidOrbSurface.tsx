import { useEffect, useRef } from 'react';
import Svg, { Defs, LinearGradient, type Path, Stop } from 'react-native-svg';
import { useDrawingId } from '#/design/kit/drawing';
import { ownLayer } from '#/design/motion/ownLayer';
import { moveShape } from '#/platform/moveShape';
import { Liquid, surfaces } from './liquid';

const BOX = 360;
/** So slow a wave needs no more than twelve pictures a second. */
const STEP_SECONDS = 0.08;
const ROUND_SECONDS = 3600;

interface LiquidOrbSurfaceProps {
  diameter: number;
  /** From 0 to 1. */
  fill: number;
  amplitude: number;
  color: string;
  moving: boolean;
}

const BACK = { amplitude: 0.75, opacity: 0.36 };
const EDGE = { width: 1.2, opacity: 0.48 };

export function LiquidOrbSurface({
  diameter,
  fill,
  amplitude,
  color,
  moving,
}: LiquidOrbSurfaceProps) {
  const water = useDrawingId();
  const back = useRef<Path>(null);
  const front = useRef<Path>(null);

  // Written into the drawing itself: so many pictures a second would keep React busy. The motion begins
  // anew with every stop and every other level.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another level is another motion
  useEffect(() => {
    const draw = (time: number) => {
      const outlines = surfaces(amplitude, BACK.amplitude, time);
      moveShape(back.current, outlines.back);
      moveShape(front.current, outlines.front);
    };
    draw(0);
    if (!moving || amplitude <= 0) return undefined;
    let time = 0;
    const timer = setInterval(() => {
      time = (time + STEP_SECONDS) % ROUND_SECONDS;
      draw(time);
    }, 1000 * STEP_SECONDS);
    return () => clearInterval(timer);
  }, [moving, fill, amplitude]);

  return (
    <Svg width={diameter} height={diameter} viewBox={`0 0 ${BOX} ${BOX}`} style={ownLayer}>
      <Defs>
        <LinearGradient id={water} x1="0" y1="0" x2="0.3" y2="1">
          <Stop offset={0} stopColor={color} stopOpacity={0.65} />
          <Stop offset={0.45} stopColor={color} stopOpacity={0.9} />
          <Stop offset={1} stopColor={color} />
        </LinearGradient>
      </Defs>
      <Liquid
        level={BOX * (1 - fill)}
        back={BACK}
        edge={EDGE}
        moved={{ back, front }}
        amplitude={amplitude}
        color={color}
        water={water}
      />
    </Svg>
  );
}
