import { files } from '#/platform/files';
import { appendFile } from '#/platform/formPart';
import type { FormFile } from '#/platform/localFile';
import { removeLeftovers, UPLOAD_PREFIX } from './userFiles';

let uploads = 0;

/**
 * Has a form carry content that the app holds in memory, as a file. Phones send a file from where it
 * lies: the answer removes it after the upload.
 */
export async function attachBytes(
  form: FormData,
  field: string,
  { name, type }: Pick<FormFile, 'name' | 'type'>,
  bytes: Uint8Array,
): Promise<() => Promise<void>> {
  // Afterwards nobody takes this file for one of them.
  await removeLeftovers();
  uploads += 1;
  const [ending = ''] = /(\.\w+)+$/.exec(name) ?? [];
  const path = files.caches && `${files.caches}/${UPLOAD_PREFIX}${Date.now()}-${uploads}${ending}`;
  const discard = async () => {
    if (path) await files.remove(path).catch(() => undefined);
  };
  try {
    if (path) await files.writeBytes(path, bytes);
  } catch (error) {
    await discard();
    throw error;
  }
  const blob = path ? undefined : new Blob([bytes as BlobPart], { type });
  appendFile(form, field, { path: path ?? '', name, type, blob });
  return discard;
}
