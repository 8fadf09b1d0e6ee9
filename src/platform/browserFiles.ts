import { type LocalFile, UNKNOWN_TYPE } from './localFile';

/** A page has no files of its own: its content stays in memory until the address is revoked. */
export function fileInMemory(blob: Blob, name: string): LocalFile {
  const { size, type } = blob;
  return { path: URL.createObjectURL(blob), name, type: type || UNKNOWN_TYPE, size, blob };
}

/** Opens the browser's own choice of files; gives none when the user closes it. */
export function chooseFiles(accept: string, several = false): Promise<File[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = accept;
    input.multiple = several;
    input.onchange = () => resolve([...(input.files ?? [])]);
    input.oncancel = () => resolve([]);
    input.click();
  });
}
