import type { Athlete, Id } from '#/backend/types';
import { DSGlassToneProvider } from '#/design/surfaces/DSGlassSurface';
import { HomeCinematic } from './HomeCinematic';
import type { HomeSnapshot } from './snapshot';

export interface AthleteHomeProps {
  data: HomeSnapshot | undefined;
  /** Changes whenever the cards have to load anew what they ask for themselves. */
  refreshKey: number;
  athleteUserId?: Id;
  /** The athlete's record in the roster of a coach who looks at this home. */
  athleteSnapshot?: Athlete;
  /** Flat, as a part of the page around it. */
  overlayMode?: boolean;
}

/** One athlete's home: his own, or as his coach sees it. */
export const AthleteHomeGlass = (home: AthleteHomeProps) => (
  <DSGlassToneProvider tone="smoke">
    <AthleteHome {...home} />
  </DSGlassToneProvider>
);

export function AthleteHome({
  data,
  refreshKey,
  athleteUserId,
  athleteSnapshot,
}: AthleteHomeProps) {
  return (
    <HomeCinematic
      data={data}
      refreshKey={refreshKey}
      athleteId={athleteUserId}
      athleteSnapshot={athleteSnapshot}
    />
  );
}
