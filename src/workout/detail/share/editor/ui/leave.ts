import { t } from '#/locale/translate';
import { isUnsaved } from '../choices';
import { tellApp } from '../share';
import { closeDialog, openDialog } from './dialogs';
import { make } from './dom';
import { openedTool, openTool } from './toolbar';

const leave = () => tellApp({ type: 'close' });

/** Asks first where a design would be lost. */
export function close(): void {
  if (!isUnsaved()) {
    leave();
    return;
  }
  openDialog('question', t('uiRepairs.unsaved.title'), (stay) => [
    make('h2', {}, t('uiRepairs.unsaved.title')),
    make('p', {}, t('uiRepairs.unsaved.message')),
    make('button', { class: 'share', onclick: stay }, t('uiRepairs.unsaved.keep')),
    make('button', { class: 'danger', onclick: leave }, t('uiRepairs.unsaved.discard')),
  ]);
}

/** Goes one step back: out of a dialog, out of a tool, out of the editor. */
export function back(): void {
  if (closeDialog()) return;
  if (openedTool()) openTool(null);
  else close();
}
