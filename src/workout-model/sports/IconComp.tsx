import { ResFont } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { sportGlyph } from './sportIconName';

interface IconCompProps {
  /** A sport's name in English, Persian or Arabic. */
  name?: string | null;
  color?: string;
  size?: number;
}

/** A sport's icon. */
export function IconComp({ name, color, size = ResFont(5.5) }: IconCompProps) {
  const theme = useXeltoTheme();
  return <Icon name={sportGlyph(undefined, name)} color={color ?? theme.text} size={size} />;
}
