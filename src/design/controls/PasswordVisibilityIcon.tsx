import { View } from 'react-native';
import { Drawing } from '#/platform/Drawing';

interface PasswordVisibilityIconProps {
  /** The eye is crossed out while the password can be read: a press hides it. */
  visible: boolean;
  color: string;
}

const eye = [
  'M2 12C5 7.5 8.5 5 12 5S19 7.5 22 12C19 16.5 15.5 19 12 19S5 16.5 2 12Z',
  'M9 12A3 3 0 1 0 15 12A3 3 0 1 0 9 12Z',
];
const crossedOut = [...eye, 'M3 3L21 21'];

export const PasswordVisibilityIcon = ({ visible, color }: PasswordVisibilityIconProps) => (
  <View aria-hidden>
    <Drawing
      size={21}
      units={24}
      paths={visible ? crossedOut : eye}
      stroke={color}
      strokeWidth={1.7}
    />
  </View>
);
