import { choices, choose, type Photo } from './choices';
import { loadPicture, makeCanvas } from './draw/canvas';

const LONGEST_SIDE = 1920;
const LARGEST_FILE = 20 * 1024 * 1024;
export const PHOTO_TYPES = ['image/jpeg', 'image/png', 'image/webp'];

/** The photo covers the story and stands in its middle. */
export const FRAMING = { zoom: 1, x: 0, y: 0 };

export function changePhoto(changes: Partial<Photo>): void {
  if (choices.photo) choose({ photo: { ...choices.photo, ...changes } });
}

/** Keeps the photo no larger than a story needs it: phones have little room for pictures. */
export async function takePhoto(source: string | File): Promise<void> {
  if (source instanceof File) {
    if (source.size > LARGEST_FILE || !PHOTO_TYPES.includes(source.type)) {
      throw new Error('Not a photo that a story can take');
    }
    const address = URL.createObjectURL(source);
    return takePhoto(address).finally(() => URL.revokeObjectURL(address));
  }
  const photo = await loadPicture(source);
  const scale = Math.min(1, LONGEST_SIDE / Math.max(photo.width, photo.height));
  const [width, height] = [photo.width, photo.height].map((side) => Math.round(side * scale));
  const [picture, pen] = makeCanvas(width ?? 0, height ?? 0);
  pen.drawImage(photo, 0, 0, picture.width, picture.height);
  choose({ photo: { picture, opacity: 1, ...FRAMING }, background: 'photo' });
}
