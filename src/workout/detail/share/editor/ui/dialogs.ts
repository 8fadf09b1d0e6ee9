import { make } from './dom';

/** Opens above the editor; the page's Back and the Escape key close it. */
export function openDialog(
  kind: string,
  label: string,
  content: (close: () => void) => (Node | string)[],
): void {
  const dialog = make('dialog', { class: kind, 'aria-label': label });
  dialog.append(...content(() => dialog.close()));
  dialog.onclose = () => dialog.remove();
  document.body.append(dialog);
  dialog.showModal();
}

/** Closes the uppermost dialog, if there is one. */
export function closeDialog(): boolean {
  const [dialog] = [...document.querySelectorAll('dialog')].slice(-1);
  dialog?.close();
  return Boolean(dialog);
}
