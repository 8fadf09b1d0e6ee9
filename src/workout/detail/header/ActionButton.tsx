import { PressTarget, type PressTargetProps } from '#/design/motion/PressTarget';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { Icon } from '#/design/text/Icon';
import type { HeaderAction } from './headerActions';
import { WorkoutShareIcon } from './WorkoutShareIcon';

interface ActionButtonProps extends Pick<PressTargetProps, 'style'> {
  action: HeaderAction;
  color: string;
  /** Of the icon. */
  size: number;
}

/** An action of the header as a button, which looks as its place wants it. */
export function ActionButton({ action, color, size, style }: ActionButtonProps) {
  const { label, icon, loading = false, onPress } = action;
  return (
    <PressTarget
      accessibilityLabel={label}
      busy={loading}
      hitSlop={{ left: 4, right: 4 }}
      onPress={onPress}
      style={style}
    >
      {loading ? (
        <NmActivityIndicator color={color} />
      ) : icon === 'share' ? (
        <WorkoutShareIcon color={color} />
      ) : (
        <Icon name={icon} size={size} color={color} />
      )}
    </PressTarget>
  );
}
