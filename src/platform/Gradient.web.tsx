import { View, type ViewStyle } from 'react-native';
import type { GradientProps } from './Gradient';

const angles = { diagonal: 'to bottom right', down: 'to bottom', right: 'to right' };

export function Gradient({ colors, stops, direction = 'diagonal', style, ...view }: GradientProps) {
  const steps = colors.map((colour, index) => {
    const stop = stops?.[index];
    return stop === undefined ? colour : `${colour} ${stop * 100}%`;
  });
  const backgroundImage = `linear-gradient(${angles[direction]}, ${steps.join(', ')})`;
  return <View {...view} style={[style, { backgroundImage } as ViewStyle]} />;
}
