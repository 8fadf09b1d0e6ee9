/** Seconds as HH:MM:SS; hours are never cut. */
export function SecToHMS(seconds: number): string {
  if (!Number.isFinite(seconds) || seconds < 0) return '—';
  const parts = [seconds / 3600, (seconds / 60) % 60, seconds % 60];
  return parts.map((part) => String(Math.floor(part)).padStart(2, '0')).join(':');
}
