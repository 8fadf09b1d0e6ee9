import { beginFileView } from '#/platform/fileViewer';
import { openAddress } from '#/platform/links';
import type { LocalFile } from '#/platform/localFile';
import { saveFile } from '#/platform/share';
import { cleanFileName, extensionOf, isProgram } from './fileNames';
import { FileNotOpened } from './fileNotOpened';
import { fetchFile, nameOf, type ServerFile } from './serverFiles';

interface OpenOptions {
  /** The endings that this screen opens, such as "pdf"; without them all but programs. */
  endings?: readonly string[];
  /** Ends the wait, for a screen that the user left. */
  signal?: AbortSignal;
}

const isServerFile = (file: LocalFile | ServerFile): file is ServerFile => 'url' in file;

/**
 * Shows a file in the phone's viewer, or in a tab of its own. Call it right in the press: browsers
 * open no tab later.
 */
export async function openFile(
  file: LocalFile | ServerFile,
  { endings, signal }: OpenOptions = {},
): Promise<void> {
  const name = isServerFile(file) ? nameOf(file) : cleanFileName(file.name, '');
  const ending = extensionOf(name);
  if (isProgram(name) || (endings && !endings.includes(ending))) {
    throw new FileNotOpened('FILE_REFUSED');
  }
  const view = beginFileView(name);
  try {
    const local = isServerFile(file) ? await fetchFile(file, signal) : file;
    await view.show(local).catch(() => {
      // A phone without a reader of plain texts still has a browser.
      if (ending === 'txt' && isServerFile(file) && !file.withToken) return openAddress(file.url);
      throw new FileNotOpened('NO_VIEWER');
    });
  } catch (failure) {
    view.cancel();
    throw failure;
  }
}

/** Fetches a file of the server and lets the user keep it outside the app. */
export async function saveServerFile(file: ServerFile, signal?: AbortSignal): Promise<void> {
  await saveFile(await fetchFile(file, signal));
}
