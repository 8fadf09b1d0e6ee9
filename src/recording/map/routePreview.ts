import { isPlace, type Place } from '#/workout-model/places';

export const MAX_ROUTE_PREVIEW_POINTS = 2000;

/** Adds a point that is new and on earth; a list grown too long loses every second one. */
export function appendRoutePreview(points: Place[], point: Place): boolean {
  const [longitude, latitude] = point;
  if (!isPlace(latitude, longitude)) return false;
  const last = points.at(-1);
  if (last?.[0] === longitude && last[1] === latitude) return false;
  points.push(point);
  if (points.length > MAX_ROUTE_PREVIEW_POINTS) {
    const kept = points.filter((_, at) => at % 2 === 0);
    if (kept.at(-1) !== point) kept.push(point);
    points.splice(0, points.length, ...kept);
  }
  return true;
}

/** The way so far in few points, as evenly spread after hours as in the first minutes. */
export class RoutePreview {
  private readonly points: Place[] = [];
  private readonly listeners = new Set<() => void>();
  /** Of so many new places one is kept. */
  private stride = 1;
  private skipped = 0;
  newest: Place | undefined;

  add(latitude: number | null | undefined, longitude: number | null | undefined): void {
    if (!isPlace(latitude, longitude)) return;
    const place = [longitude as number, latitude as number] as const;
    if (this.newest?.[0] === place[0] && this.newest[1] === place[1]) return;
    this.newest = place;
    this.skipped += 1;
    if (this.skipped >= this.stride) {
      this.skipped = 0;
      const before = this.points.length;
      appendRoutePreview(this.points, place);
      if (this.points.length < before) this.stride *= 2;
    }
    for (const listener of this.listeners) listener();
  }

  clear(): void {
    this.points.length = 0;
    this.stride = 1;
    this.skipped = 0;
    this.newest = undefined;
    for (const listener of this.listeners) listener();
  }

  /** A copy, with the newest place at its end. */
  route(): Place[] {
    const { newest, points } = this;
    return newest && points.at(-1) !== newest ? [...points, newest] : [...points];
  }

  subscribe(listener: () => void): () => void {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  }
}

/** The way of the recording under way; it stays to be seen until the next one. */
export const routePreview = new RoutePreview();
