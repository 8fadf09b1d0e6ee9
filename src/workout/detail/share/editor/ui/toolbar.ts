/*
 * Holds which of the editor's tools is open and builds their panels and tabs. The panels are all
 * built at the start and merely hidden, so their controls keep their state while another tool is
 * open. Opening goes through openTool, which tells the followers to look again.
 */
import { t } from '#/locale/translate';
import { follow, refresh } from '../choices';
import { dataTool } from './dataTool';
import { make } from './dom';
import { photoTool } from './photoTool';
import { styleTool } from './styleTool';

/**
 * A key is also the panel's id, the tab's aria-controls and the end of the text keys, so renaming
 * one touches them all.
 */
const tools = { style: styleTool, metrics: dataTool, background: photoTool };
type Tool = keyof typeof tools;

let open: Tool | null = null;

export function openTool(tool: Tool | null): void {
  // Set before refresh, because the followers read it.
  open = tool;
  refresh();
}

export const openedTool = (): Tool | null => open;

/** The three tools, of which at most one is open, and the buttons that open them. */
export function toolbar(): HTMLElement[] {
  const names = Object.keys(tools) as Tool[];
  const panels = names.map((tool) => {
    const panel = make(
      'section',
      { class: 'tool', id: tool, 'aria-label': t(`workoutShare.tools.${tool}`) },
      make('h2', {}, t(`workoutShare.tools.${tool}`)),
      ...tools[tool](),
    );
    follow(() => {
      panel.hidden = open !== tool;
    });
    return panel;
  });
  const tabs = names.map((tool) =>
    make(
      'button',
      {
        'aria-controls': tool,
        // Pressing the tab of the open tool closes it.
        onclick: () => openTool(open === tool ? null : tool),
        live: () => ({ 'aria-expanded': open === tool }),
      },
      t(`workoutShare.tabs.${tool}`),
    ),
  );
  return [...panels, make('nav', { 'aria-label': t('workoutShare.customize') }, ...tabs)];
}
