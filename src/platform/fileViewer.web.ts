import type { FileView } from './fileViewer';
import { saveFile } from './share';

/**
 * What a tab may show. It would run scripts of a web page or a drawing as this page's own, with
 * the session in reach: such files are saved instead.
 */
const SHOWN =
  /^(application\/pdf|image\/(jpeg|png|gif|webp)|video\/(mp4|webm|quicktime)|text\/plain)\b/;

export function beginFileView(name: string): FileView {
  const tab = globalThis.open('', '_blank');
  if (tab) {
    tab.opener = null;
    tab.document.title = name;
  }
  return {
    async show(file) {
      if (tab && !tab.closed && SHOWN.test(file.type)) return tab.location.replace(file.path);
      tab?.close();
      await saveFile(file);
    },
    cancel: () => tab?.close(),
  };
}
