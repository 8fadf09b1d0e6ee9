import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent, useState } from 'react';
import type { StructureBlock } from '#/backend/types';
import { isAppModalOpen } from '#/design/sheets/AppModal';
import { watchUndoKeys } from '#/platform/undoKeys';
import type { WorkoutBuilderProps, WorkoutSettings } from '../formPieces';

/** The steps together with what their percents are of. */
interface Shown {
  data: readonly StructureBlock[];
  settings: WorkoutSettings;
}

interface Past {
  shown: Shown;
  earlier: readonly Shown[];
  /** What the next change comes from. */
  doing?: 'removal' | 'undo';
  /** Steps were removed last. */
  removed: boolean;
}

const MOST_KEPT = 50;

function follow({ shown, earlier, doing }: Past, next: Shown): Past {
  const kept = doing === 'undo' ? earlier.slice(0, -1) : [...earlier, shown].slice(-MOST_KEPT);
  return { shown: next, earlier: kept, removed: doing === 'removal' };
}

/** Keeps what the builder showed before each change, wherever that came from. */
export function useUndo({
  data,
  settings,
  onChange,
  onSettingsChange,
}: Pick<WorkoutBuilderProps, 'data' | 'settings' | 'onChange' | 'onSettingsChange'>) {
  const [past, setPast] = useState<Past>({
    shown: { data, settings },
    earlier: [],
    removed: false,
  });
  if (past.shown.data !== data || past.shown.settings !== settings)
    setPast(follow(past, { data, settings }));

  const before = past.earlier.at(-1);
  const undo =
    before &&
    (() => {
      setPast((now) => ({ ...now, doing: 'undo' }));
      if (before.settings !== settings) onSettingsChange(before.settings);
      if (before.data !== data) onChange([...before.data]);
    });
  const navigation = useContext(NavigationContext);
  const onKeys = useEffectEvent(() => {
    if (!isAppModalOpen() && navigation?.isFocused() !== false) undo?.();
  });
  useEffect(() => watchUndoKeys(() => onKeys()), []);
  return {
    undo,
    removed: past.removed,
    /** To be called together with the change that removes steps. */
    noteRemoval: () => setPast((now) => ({ ...now, doing: 'removal' })),
  };
}
