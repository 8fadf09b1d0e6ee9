import { chooseFiles, fileInMemory } from './browserFiles';
import type { FormFile, LocalFile } from './localFile';

export const PICKER_CANCELLED = 'E_PICKER_CANCELLED';

class PickerCancelled extends Error {
  readonly code = PICKER_CANCELLED;
}

export async function pickSquareImage(side: number, quality: number): Promise<FormFile> {
  const [file] = await chooseFiles('image/*');
  if (!file) throw new PickerCancelled('No picture was chosen');
  const picture = await createImageBitmap(file);
  const cut = Math.min(picture.width, picture.height);
  const left = (picture.width - cut) / 2;
  const top = (picture.height - cut) / 2;
  const format = file.type === 'image/png' ? 'png' : 'jpeg';
  const square = await draw([side, side], format, quality, (canvas) =>
    canvas.drawImage(picture, left, top, cut, cut, 0, 0, side, side),
  );
  return fileInMemory(square, `photo.${format}`);
}

export async function pickImages(most: number): Promise<LocalFile[]> {
  const chosen = await chooseFiles('image/*', most > 1);
  return chosen.slice(0, most).map((file) => fileInMemory(file, file.name));
}

export async function toJpeg(
  { blob }: LocalFile,
  side: number,
  quality: number,
): Promise<Omit<LocalFile, 'name'>> {
  if (!blob) throw new Error('A picture without content cannot be drawn');
  const picture = await createImageBitmap(blob);
  const scale = Math.min(1, side / Math.max(picture.width, picture.height));
  const width = Math.round(picture.width * scale);
  const height = Math.round(picture.height * scale);
  const jpeg = await draw([width, height], 'jpeg', quality, (canvas) =>
    canvas.drawImage(picture, 0, 0, width, height),
  );
  return fileInMemory(jpeg, '');
}

async function draw(
  [width, height]: [number, number],
  format: 'jpeg' | 'png',
  quality: number,
  paint: (canvas: CanvasRenderingContext2D) => void,
): Promise<Blob> {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d');
  if (context && format === 'jpeg') {
    // What is transparent would come out black.
    context.fillStyle = 'white';
    context.fillRect(0, 0, width, height);
  }
  if (context) paint(context);
  const blob = await new Promise<Blob | null>((done) =>
    canvas.toBlob(done, `image/${format}`, quality),
  );
  if (!blob) throw new Error('The picture could not be read');
  return blob;
}
