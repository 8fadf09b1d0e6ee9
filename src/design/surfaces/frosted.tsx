/*
 * Offers two frosted variants of DSMatteSurface: one passes everything else through, the other
 * also fixes a clear appearance and a colour wash, chosen by tone, as its decoration. The fixed
 * props come after the spread, so they win over whatever a caller slips past the types.
 */
import { StyleSheet } from 'react-native';
import { Gradient } from '#/platform/Gradient';
import { DSMatteSurface, type DSMatteSurfaceProps } from './DSMatteSurface';

export const DSFrostedSurface = (props: Omit<DSMatteSurfaceProps, 'material'>) => (
  <DSMatteSurface {...props} material="frosted" />
);

/**
 * Every wash thins out to this same faint white, whatever its tone.
 */
const washEnd = 'rgba(255,255,255,.08)';
const washes = {
  readiness: ['rgba(114,181,169,.20)', 'rgba(201,227,188,.05)', washEnd],
  tss: ['rgba(190,147,177,.19)', 'rgba(226,199,184,.05)', washEnd],
  distance: ['rgba(124,163,200,.20)', 'rgba(179,215,210,.05)', washEnd],
  time: ['rgba(186,167,124,.19)', 'rgba(215,206,178,.05)', washEnd],
};

interface HomeFrostCardProps
  extends Omit<DSMatteSurfaceProps, 'theme' | 'material' | 'appearance' | 'decoration'> {
  /** The metric whose colour washes over the card. */
  tone?: keyof typeof washes;
  isDark?: boolean;
}

export const HomeFrostCard = ({
  tone = 'readiness',
  isDark = false,
  ...surface
}: HomeFrostCardProps) => (
  <DSMatteSurface
    {...surface}
    theme={isDark ? 'dark' : 'light'}
    material="frosted"
    appearance="clear"
    decoration={<Gradient colors={washes[tone]} style={StyleSheet.absoluteFill} />}
  />
);
