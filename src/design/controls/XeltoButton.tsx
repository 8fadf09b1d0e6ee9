import type { ReactNode } from 'react';
import type { ThemeName } from '../theme/tokens';
import { DSButton } from './DSButton';
import { DSIconButton } from './DSIconButton';

interface XeltoButtonProps {
  title: string;
  variant: 'primary' | 'secondary' | 'neutral' | 'ghost';
  onPress?: () => void;
  disabled?: boolean;
  size?: 'sm' | 'md';
  icon?: ReactNode;
  /** A round button that says its title to screen readers only. */
  iconOnly?: boolean;
  theme?: ThemeName;
}

/** The older kit's button: its secondary action is green, its corners are rounded. */
export const XeltoButton = ({ title, variant, iconOnly = false, ...button }: XeltoButtonProps) =>
  iconOnly ? (
    <DSIconButton {...button} variant={variant} accessibilityLabel={title} />
  ) : (
    <DSButton
      {...button}
      label={title}
      variant={variant === 'secondary' ? 'green' : variant}
      shape="rounded"
    />
  );
