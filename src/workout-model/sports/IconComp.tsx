import { ResFont } from '#/design/text/digits';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { resolveSportIconName } from './sportIconName';

/** The drawn icon of each icon name. */
export const sportGlyphs = {
  'run-fast': 'mci/run-fast',
  'bike-fast': 'mci/bike-fast',
  swim: 'mci/swim',
  wall: 'mci/wall',
  'weight-lifter': 'mci/weight-lifter',
  'flag-checkered': 'mci/flag-checkered',
  'sofa-single': 'mci/sofa-single',
  bike: 'mci/bike',
  dumbbell: 'mci/dumbbell',
  'timer-outline': 'mci/timer-outline',
  'ski-cross-country': 'mci/ski-cross-country',
  rowing: 'mci/rowing',
  'dots-horizontal': 'mci/dots-horizontal',
  walk: 'mci/walk',
  hiking: 'mci/hiking',
  yoga: 'mci/yoga',
  soccer: 'mci/soccer',
  basketball: 'mci/basketball',
  tennis: 'mci/tennis',
} as const satisfies Record<string, IconName>;

export type SportIconName = keyof typeof sportGlyphs;

interface IconCompProps {
  /** A sport's name in English, Persian or Arabic. */
  name?: string | null;
  color?: string;
  size?: number;
}

/** A sport's icon. */
export function IconComp({ name, color, size = ResFont(5.5) }: IconCompProps) {
  const theme = useXeltoTheme();
  const glyph = sportGlyphs[resolveSportIconName(undefined, name)];
  return <Icon name={glyph} color={color ?? theme.text} size={size} />;
}
