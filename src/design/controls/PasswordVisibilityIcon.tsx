import { View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';

interface PasswordVisibilityIconProps {
  /** The eye is crossed out while the password can be read: a press hides it. */
  visible: boolean;
  color: string;
}

export const PasswordVisibilityIcon = ({ visible, color }: PasswordVisibilityIconProps) => (
  <View aria-hidden>
    <Svg
      width={21}
      height={21}
      viewBox="0 0 24 24"
      fill="none"
      stroke={color}
      strokeWidth={1.7}
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      <Path d="M2 12C5 7.5 8.5 5 12 5S19 7.5 22 12C19 16.5 15.5 19 12 19S5 16.5 2 12Z" />
      <Circle cx={12} cy={12} r={3} />
      {visible && <Path d="M3 3L21 21" />}
    </Svg>
  </View>
);
