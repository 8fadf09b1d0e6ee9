import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import * as ImagePicker from 'expo-image-picker';

export interface PickedImage {
  /** What a multipart body takes: a file path on phones, an object URL in browsers. */
  path: string;
  name: string;
  type: string;
  /** The content itself where the platform sends that instead of a path. */
  blob?: Blob;
}

export const PICKER_CANCELLED = 'E_PICKER_CANCELLED';

export class PickerCancelled extends Error {
  readonly code = PICKER_CANCELLED;
}

/** Lets the user choose a picture and cut a square from it; gives a JPEG of that size. */
export async function pickSquareImage(side: number, quality: number): Promise<PickedImage> {
  const answer = await ImagePicker.launchImageLibraryAsync({
    mediaTypes: ['images'],
    allowsEditing: true,
    aspect: [1, 1],
  });
  const asset = answer.assets?.[0];
  if (answer.canceled || !asset) throw new PickerCancelled('No picture was chosen');
  const scaled = await ImageManipulator.manipulate(asset.uri)
    .resize({ width: side, height: side })
    .renderAsync();
  const saved = await scaled.saveAsync({ compress: quality, format: SaveFormat.JPEG });
  return { path: saved.uri, name: 'photo.jpg', type: 'image/jpeg' };
}
