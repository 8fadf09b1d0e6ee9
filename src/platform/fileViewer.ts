import { File } from 'expo-file-system';
import { type LocalFile, UNKNOWN_TYPE } from './localFile';
import { openSystemView } from './systemViews';

export interface FileView {
  /** Hands the file to the system's viewer; fails when the phone has none for its type. */
  show(file: LocalFile): Promise<void>;
  cancel(): void;
}

/**
 * Call it while the press is handled that asks for the file, then fetch the file and show it:
 * a browser lets a page open a tab during a press only.
 */
export const beginFileView = (_name: string): FileView => ({
  show: ({ path, name, type }) => {
    const options = { title: name, ...(type !== UNKNOWN_TYPE && { mimeType: type }) };
    return openSystemView(() => new File(path).preview(options), { answersAtOnce: true });
  },
  cancel: () => undefined,
});
