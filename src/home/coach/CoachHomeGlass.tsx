interface CoachHomeGlassProps {
  /** Rises whenever the state of the athletes has to be read again. */
  refreshToken: number;
  refreshing: boolean;
  onRefresh: () => void;
}

/** A coach's athletes. */
export function CoachHomeGlass(_: CoachHomeGlassProps) {
  return null;
}
