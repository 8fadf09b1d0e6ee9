import { getDocumentAsync } from 'expo-document-picker';
import { File } from 'expo-file-system';
import { platformName } from './device';
import { files } from './files';
import { type LocalFile, UNKNOWN_TYPE } from './localFile';
import { openSystemView } from './systemViews';
import { randomUuid } from './uuid';

export interface DocumentChoice {
  /** MIME types such as "application/pdf" or "image/*"; any file without them. */
  types?: readonly string[];
  several?: boolean;
}

/** The picker's own copying would hold up an Android phone's screen until it is done. */
const copiesItself = platformName !== 'android';

/** A copy where the picker would put its own. */
async function copyOf(uri: string, name: string): Promise<string> {
  const folder = `${files.caches}/DocumentPicker`;
  await files.makeDirectory(folder);
  const path = `${folder}/${randomUuid()}${/\.\w+$/.exec(name)?.[0] ?? ''}`;
  try {
    await new File(uri).copy(new File(path));
  } catch (failure) {
    await files.remove(path);
    throw failure;
  }
  return path;
}

/** Lets the user choose documents. Gives copies that the app may keep, and none after a cancel. */
export async function pickDocuments({ types, several }: DocumentChoice): Promise<LocalFile[]> {
  const { assets } = await openSystemView(() =>
    getDocumentAsync({
      type: types ? [...types] : '*/*',
      multiple: several,
      copyToCacheDirectory: copiesItself,
    }),
  );
  return Promise.all(
    (assets ?? []).map(async ({ uri, name, mimeType }) => {
      const path = copiesItself ? uri : await copyOf(uri, name);
      // Cloud storages tell none, or a wrong one.
      const size = await files.size(path);
      return { path, name, type: mimeType || UNKNOWN_TYPE, size };
    }),
  );
}
