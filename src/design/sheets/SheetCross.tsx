import type { StyleProp, ViewStyle } from 'react-native';
import { t } from '#/locale/translate';
import { PressTarget } from '../motion/PressTarget';
import { Icon } from '../text/Icon';
import { useLeavePlace } from '../text/unsavedInput';

interface SheetCrossProps {
  size: number;
  color: string;
  onClose: () => void;
  hitSlop?: number;
  style?: StyleProp<ViewStyle>;
}

/** Closes the sheet that it stands in; where something typed would go, the user is asked first. */
export function SheetCross({ size, color, onClose, ...target }: SheetCrossProps) {
  const leave = useLeavePlace();
  return (
    <PressTarget
      {...target}
      accessibilityLabel={t('coachRoster.close')}
      onPress={() => leave(onClose)}
    >
      <Icon name="ion/close" size={size} color={color} />
    </PressTarget>
  );
}
