import Svg, { Circle, Rect } from 'react-native-svg';

/** The sign of sharing a workout as a picture: a camera. */
export const WorkoutShareIcon = ({ color }: { color: string }) => (
  <Svg aria-hidden width={26} height={26} viewBox="0 0 24 24" fill="none">
    <Rect x={4} y={4} width={16} height={16} rx={5} stroke={color} strokeWidth={1.8} />
    <Circle cx={12} cy={12} r={3.6} stroke={color} strokeWidth={1.8} />
    <Circle cx={16.4} cy={7.6} r={1} fill={color} />
  </Svg>
);
