import { clamp } from '#/platform/clamp';
import { useCardChoice } from '../card/cardChoices';
import { nearestAt } from '../kit/nearest';
import type { ChartTouchProps } from '../touch/ChartTouch';

/** A name for each bar that stays its own when others come or go; several may have one label. */
function barKeys(labels: readonly string[]): string[] {
  const seen = new Map<string, number>();
  return labels.map((label) => {
    const count = seen.get(label) ?? 0;
    seen.set(label, count + 1);
    return count === 0 ? label : `${label} ${count}`;
  });
}

const itself = (x: number): number => x;

/**
 * The chosen bar: a tap chooses the nearest one or lets it go, a drag passes from bar to bar. The
 * choice ends when its bar is gone.
 */
export function useChartBarTouch(labels: readonly string[], centres: readonly number[]) {
  const [key, setKey] = useCardChoice<string | undefined>('bar', undefined);
  const keys = barKeys(labels);
  const found = key === undefined ? -1 : keys.indexOf(key);
  const selectedIdx = found < 0 ? undefined : found;
  const setSelectedIdx = (at: number | undefined) =>
    setKey(at === undefined ? undefined : keys[at]);
  const barAt = (x: number) => nearestAt(centres, x, itself);

  const touch: Pick<ChartTouchProps, 'onSelect' | 'onTap' | 'onStep' | 'resetKey'> = {
    resetKey: keys.join(),
    onSelect: ({ x, by }) => by === 'drag' && setSelectedIdx(barAt(x)),
    onTap(x) {
      const at = barAt(x);
      setSelectedIdx(at === selectedIdx ? undefined : at);
    },
    onStep: (by) => setSelectedIdx(clamp((selectedIdx ?? keys.length) + by, 0, keys.length - 1)),
  };
  return { selectedIdx, setSelectedIdx, touch };
}
