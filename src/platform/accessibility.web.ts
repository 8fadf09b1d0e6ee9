import type { AccessibilitySetting } from './accessibility';

const QUERY = {
  reduceMotion: '(prefers-reduced-motion: reduce)',
  reduceTransparency: '(prefers-reduced-transparency: reduce)',
};

export function watchAccessibility(
  setting: AccessibilitySetting,
  listener: (on: boolean) => void,
): () => void {
  const query = globalThis.matchMedia?.(QUERY[setting]);
  if (!query) return () => undefined;
  const report = () => listener(query.matches);
  report();
  query.addEventListener('change', report);
  return () => query.removeEventListener('change', report);
}
