import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import * as ImagePicker from 'expo-image-picker';
import { files } from './files';
import { type FormFile, type LocalFile, UNKNOWN_TYPE } from './localFile';
import { openSystemView } from './systemViews';

export const PICKER_CANCELLED = 'E_PICKER_CANCELLED';

class PickerCancelled extends Error {
  readonly code = PICKER_CANCELLED;
}

/**
 * Lets the user choose a picture and cut a square from it; gives it in that size, as a JPEG. A PNG stays one:
 * what is transparent in a logo would come out black.
 */
export async function pickSquareImage(side: number, quality: number): Promise<FormFile> {
  const answer = await openSystemView(() =>
    ImagePicker.launchImageLibraryAsync({
      mediaTypes: ['images'],
      allowsEditing: true,
      aspect: [1, 1],
    }),
  );
  const asset = answer.assets?.[0];
  if (answer.canceled || !asset) throw new PickerCancelled('No picture was chosen');
  const bounds = { maxWidth: 2 * side, maxHeight: 2 * side };
  const context = ImageManipulator.manipulate(asset.uri, bounds);
  const picture = await context.renderAsync();
  // On iPhones a small or a narrow one may come without having been cut.
  const cut = Math.min(picture.width, picture.height);
  const middle = (length: number) => Math.floor((length - cut) / 2);
  context
    .crop({
      originX: middle(picture.width),
      originY: middle(picture.height),
      width: cut,
      height: cut,
    })
    .resize({ width: side, height: side });
  const square = await context.renderAsync();
  const format = asset.mimeType === 'image/png' ? SaveFormat.PNG : SaveFormat.JPEG;
  const saved = await square.saveAsync({ compress: quality, format });
  for (const drawn of [picture, square, context]) drawn.release();
  return { path: saved.uri, name: `photo.${format}`, type: `image/${format}` };
}

/** Lets the user choose photos, at most so many; gives none after a cancel. */
export async function pickImages(most: number): Promise<LocalFile[]> {
  const { assets } = await openSystemView(() =>
    ImagePicker.launchImageLibraryAsync({
      mediaTypes: ['images'],
      allowsMultipleSelection: most > 1,
      selectionLimit: most,
      quality: 1,
    }),
  );
  return Promise.all(
    (assets ?? []).map(async ({ uri, fileName, mimeType, fileSize }) => ({
      path: uri,
      name: fileName || 'photo.jpg',
      type: mimeType || UNKNOWN_TYPE,
      size: fileSize || (await files.size(uri)),
    })),
  );
}

/** Writes a picture anew as a JPEG whose longer side has at most so many points. */
export async function toJpeg(
  { path }: LocalFile,
  side: number,
  quality: number,
): Promise<Omit<LocalFile, 'name'>> {
  const context = ImageManipulator.manipulate(path, { maxWidth: side, maxHeight: side });
  const picture = await context.renderAsync();
  const saved = await picture.saveAsync({ compress: quality, format: SaveFormat.JPEG });
  // A decoded photo takes some ten times the memory of its file.
  picture.release();
  context.release();
  return { path: saved.uri, type: 'image/jpeg', size: await files.size(saved.uri) };
}
