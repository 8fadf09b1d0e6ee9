import { getDocumentAsync } from 'expo-document-picker';
import { files } from './files';
import { type LocalFile, UNKNOWN_TYPE } from './localFile';

export interface DocumentChoice {
  /** MIME types such as "application/pdf" or "image/*"; any file without them. */
  types?: readonly string[];
  several?: boolean;
}

/** Lets the user choose documents. Gives copies that the app may keep, and none after a cancel. */
export async function pickDocuments({ types, several }: DocumentChoice): Promise<LocalFile[]> {
  const { assets } = await getDocumentAsync({
    type: types ? [...types] : '*/*',
    multiple: several,
  });
  return Promise.all(
    (assets ?? []).map(async ({ uri, name, mimeType, size }) => ({
      path: uri,
      name,
      type: mimeType || UNKNOWN_TYPE,
      // Cloud storages often don't tell it.
      size: size || (await files.size(uri)),
    })),
  );
}
