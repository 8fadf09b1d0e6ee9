import { File } from 'expo-file-system';
import { type LocalFile, UNKNOWN_TYPE } from './localFile';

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
  show: ({ path, name, type }) =>
    new File(path).preview({ title: name, ...(type !== UNKNOWN_TYPE && { mimeType: type }) }),
  cancel: () => undefined,
});
