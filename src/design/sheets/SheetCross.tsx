import { t } from '#/locale/translate';
import { PressTarget, type PressTargetProps } from '../motion/PressTarget';
import { wayOut } from '../motion/waysOut';
import { Icon } from '../text/Icon';
import { useLeavePlace } from '../text/unsavedInput';
import { useXeltoTheme } from '../theme/provider';

interface SheetCrossProps extends Pick<PressTargetProps, 'disabled' | 'hitSlop' | 'style'> {
  /** In place of "Close". */
  label?: string;
  size?: number;
  color?: string;
  onClose: () => void;
}

/** Closes the sheet that it stands in; where something typed would go, the user is asked first. */
export function SheetCross({ label, size = 22, color, onClose, ...target }: SheetCrossProps) {
  const theme = useXeltoTheme();
  const leave = useLeavePlace();
  return (
    <PressTarget
      {...target}
      ref={wayOut}
      accessibilityLabel={label ?? t('coachRoster.close')}
      onPress={() => leave(onClose)}
    >
      <Icon name="ion/close" size={size} color={color ?? theme.textMuted} />
    </PressTarget>
  );
}
