import { useState } from 'react';
import { useKept } from '#/shell/requests/useKept';
import type { PowerUnit, StreamVisibility } from '../chart/series';
import {
  AUTO_ZOOM_ON_SELECTION_KEY,
  persistAutoZoomOnSelection,
  persistShowStructure,
  persistStructureOffset,
  readAutoZoomOnSelection,
  readShowStructure,
  readStructureOffset,
  SHOW_STRUCTURE_KEY,
  structureOffsetKey,
} from '../map/preferences';

const ALL_SERIES: StreamVisibility = {
  power: true,
  hr: true,
  speed: true,
  cadence: true,
  elevation: true,
};

/** How the chart of a workout is drawn. The phone keeps some of it. */
export function useAnalysisSettings(workoutId: number) {
  const [visible, setVisible] = useState(ALL_SERIES);
  const [smoothLevel, setSmoothLevel] = useState(40);
  const [powerUnit, setPowerUnit] = useState<PowerUnit>('w');
  const [autoZoomOnSelection, chooseAutoZoom] = useKept({
    key: AUTO_ZOOM_ON_SELECTION_KEY,
    read: readAutoZoomOnSelection,
    usual: false,
  });
  const [structureOn, chooseStructure] = useKept({
    key: SHOW_STRUCTURE_KEY,
    read: readShowStructure,
    usual: true,
  });
  const [structureOffsetSec, chooseOffset] = useKept({
    key: structureOffsetKey(workoutId),
    read: () => readStructureOffset(workoutId),
    usual: 0,
  });
  const keepOffset = (seconds: number) => persistStructureOffset(workoutId, seconds);
  return {
    visible,
    toggleChartSeries: (key: keyof StreamVisibility) =>
      setVisible((before) => ({ ...before, [key]: !before[key] })),
    smoothLevel,
    setSmoothLevel,
    powerUnit,
    togglePowerUnit() {
      setPowerUnit((before) => (before === 'wkg' ? 'w' : 'wkg'));
      setVisible((before) => ({ ...before, power: true }));
    },
    autoZoomOnSelection,
    setAutoZoom: (on: boolean) => chooseAutoZoom(() => on, persistAutoZoomOnSelection),
    structureOn,
    toggleStructure: () => chooseStructure((on) => !on, persistShowStructure),
    structureOffsetSec,
    shiftStructureOffset: (seconds: number) =>
      chooseOffset((before) => before + seconds, keepOffset),
    resetStructureOffset: () => chooseOffset(() => 0, keepOffset),
  };
}

export type AnalysisSettings = ReturnType<typeof useAnalysisSettings>;
