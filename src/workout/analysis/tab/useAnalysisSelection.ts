import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Platform } from 'react-native';
import { after } from '#/platform/after';
import type { LapModalRow, ListedRow, PeakModalRow, PickerTab } from '../rows/types';
import type { SampledWorkout } from '../samples/sampledWorkout';
import { type AnalysisSelection, type StreamSelection, selectSamples } from '../selection';
import type { RunningSplit } from '../splits/runningSplits';

const ZOOM_MS = 400;

interface Scrolling {
  /** Shows map and chart. */
  toTop: () => void;
  /** Shows as much below the chart as leaves the chart in view. */
  toChart: () => void;
}

/** The stretch of a workout that the user has chosen, from wherever. */
export function useAnalysisSelection(
  samples: SampledWorkout,
  autoZoom: boolean,
  { toTop, toChart }: Scrolling,
) {
  const [chosen, choose] = useState<AnalysisSelection | null>(null);
  const [statsRequest, setStatsRequest] = useState(0);
  const [focusToken, setFocusToken] = useState(0);
  const selection = chosen?.samples === samples ? chosen : null;

  const focused = useRef('');
  const scrollToChart = useEffectEvent(toChart);
  useEffect(() => {
    if (!selection) {
      // A mouse has no two fingers to draw together: it gets back to the whole way by this alone.
      if (focused.current && Platform.OS === 'web') setFocusToken((before) => before + 1);
      focused.current = '';
      return undefined;
    }
    if (!autoZoom) return undefined;
    const range = `${selection.start}-${selection.end}`;
    if (selection.start === selection.end || range === focused.current) return undefined;
    return after(ZOOM_MS, () => {
      focused.current = range;
      setFocusToken((before) => before + 1);
      const byHand = !selection.sourceItem && selection.splitNumber === undefined;
      if (byHand) scrollToChart();
    });
  }, [selection, autoZoom]);

  const showStatistics = () => setStatsRequest((before) => before + 1);
  return {
    selection,
    /** Brings the statistics forward each time it rises. */
    statsRequest,
    /** Has the map show the selection, or the whole way without one, each time it rises. */
    focusToken,
    selectChartRange(range: StreamSelection) {
      choose(selectSamples(samples, range));
      showStatistics();
    },
    selectDataRow({ row, range }: ListedRow<LapModalRow | PeakModalRow>, sourceTab: PickerTab) {
      if (!range) return;
      const { startIdx: start, endIdx: end } = range;
      choose(selectSamples(samples, { start, end }, { sourceTab, sourceItem: row }));
      showStatistics();
      toTop();
    },
    selectSplit: ({ startIndex: start, endIndex: end, number }: RunningSplit) =>
      choose(selectSamples(samples, { start, end }, { splitNumber: number })),
    clearAnalysisSelection: () => choose(null),
  };
}
