import { useState } from 'react';
import type { PowerUnit, StreamVisibility } from '../chart/series';
import {
  persistAutoZoomOnSelection,
  persistShowStructure,
  persistStructureOffset,
  readAutoZoomOnSelection,
  readShowStructure,
  readStructureOffset,
} from '../map/preferences';
import { useStored } from './useStored';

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
  const [autoZoomOnSelection, setAutoZoom] = useStored({
    usual: false,
    read: readAutoZoomOnSelection,
    write: persistAutoZoomOnSelection,
  });
  const [structureOn, setStructureOn] = useStored({
    usual: true,
    read: readShowStructure,
    write: persistShowStructure,
  });
  const [structureOffsetSec, setStructureOffset] = useStored({
    about: workoutId,
    usual: 0,
    read: () => readStructureOffset(workoutId),
    write: (seconds) => persistStructureOffset(workoutId, seconds),
  });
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
    setAutoZoom,
    structureOn,
    toggleStructure: () => setStructureOn(!structureOn),
    structureOffsetSec,
    shiftStructureOffset: (seconds: number) => setStructureOffset(structureOffsetSec + seconds),
    resetStructureOffset: () => setStructureOffset(0),
  };
}

export type AnalysisSettings = ReturnType<typeof useAnalysisSettings>;
