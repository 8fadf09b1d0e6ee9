import { ResFont } from '#/design/text/digits';
import { dsColors } from '#/design/theme/designTokens';
import { graphite } from '#/design/theme/tokens';
import { clamp } from '#/platform/clamp';

const light = {
  name: dsColors.fg1,
  quiet: dsColors.fg4,
  chevron: dsColors.fg3,
  accent: dsColors.pink500,
  selectedRow: 'rgba(223, 32, 99, 0.05)',
  search: dsColors.surfaceSunken,
  /** The surface's own. */
  fill: undefined,
};

const dark = {
  name: graphite.text,
  quiet: graphite.subtle,
  chevron: graphite.muted,
  accent: graphite.accentText,
  selectedRow: graphite.accentSoft,
  search: graphite.sunken,
  fill: { backgroundColor: graphite.surface },
};

export type PickerColors = typeof light | typeof dark;

export const pickerColors = (isDark: boolean): PickerColors => (isDark ? dark : light);

/** Names grow with the window, but stay readable in a small one. */
export const pickerFont = (size: number): number => Math.max(12, ResFont(size));

const GAP = 6;
/** Stays free below the panel. */
const MARGIN = 18;
/** The panel's search field and edges. */
const AROUND_LIST = 64;

export interface PanelPlace {
  top: number;
  left: number;
  width: number;
  listHeight: number;
}

/** The panel hangs under what was pressed, in the middle of the window. */
export function placePanel(
  triggerBottom: number,
  window: { width: number; height: number },
): PanelPlace {
  const width = Math.min(Math.max(280, 0.64 * window.width), 380, window.width - 36);
  const top = triggerBottom + GAP;
  const room = window.height - top - MARGIN - AROUND_LIST;
  return {
    top,
    left: (window.width - width) / 2,
    width,
    listHeight: clamp(room, 120, 260),
  };
}
