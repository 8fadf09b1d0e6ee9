/*
 * Offers a file in the browser's share dialog where that takes it, and otherwise has the browser
 * download it through a link.
 */
import type { LocalFile } from './localFile';

export async function shareFile(file: LocalFile, title?: string): Promise<void> {
  const { blob, name, type } = file;
  const content = blob && new File([blob], name, { type });
  if (content && navigator.canShare?.({ files: [content] })) {
    try {
      // Awaited here, as a rejection would otherwise pass by the `catch` below.
      return await navigator.share({ files: [content], title });
    } catch (error) {
      // The user closed the dialog, so no download follows.
      if ((error as Error).name === 'AbortError') return;
      // Too long after the press, for one.
    }
  }
  await saveFile(file);
}

export async function saveFile({ path, name }: LocalFile): Promise<void> {
  const link = document.createElement('a');
  link.href = path;
  link.download = name;
  link.click();
}
