import { useIsFocused } from '@react-navigation/native';
import type { Athlete, Id } from '#/backend/types';
import { DSGlassToneProvider } from '#/design/surfaces/DSGlassSurface';
import { AthleteOverview } from './AthleteOverview';
import { HomeCinematic } from './HomeCinematic';
import type { HomeSnapshot } from './snapshot';

interface AthleteHomeProps {
  data: HomeSnapshot | undefined;
  /** Changes whenever the cards have to load anew what they ask for themselves. */
  refreshKey: number;
  athleteUserId?: Id;
  /** The athlete's record in the roster of a coach who looks at this home. */
  athleteSnapshot?: Athlete;
  /** Flat, as part of the page on which a coach looks at an athlete. */
  overlayMode?: boolean;
}

/** One athlete's home: his own, or as his coach sees it. */
export const AthleteHomeGlass = (home: AthleteHomeProps) => (
  <DSGlassToneProvider tone="smoke">
    <AthleteHome {...home} />
  </DSGlassToneProvider>
);

export function AthleteHome({ overlayMode = false, athleteUserId, ...home }: AthleteHomeProps) {
  const active = useIsFocused();
  const { data } = home;
  if (!overlayMode) return <HomeCinematic {...home} active={active} athleteId={athleteUserId} />;
  if (!data || athleteUserId === undefined) return null;
  return <AthleteOverview {...home} data={data} athleteId={athleteUserId} />;
}
