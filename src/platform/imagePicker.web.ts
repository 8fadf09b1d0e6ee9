import type { PickedImage } from './imagePicker';

export const PICKER_CANCELLED = 'E_PICKER_CANCELLED';

export class PickerCancelled extends Error {
  readonly code = PICKER_CANCELLED;
}

export async function pickSquareImage(side: number, quality: number): Promise<PickedImage> {
  const file = await chooseFile('image/*');
  const picture = await createImageBitmap(file);
  const cut = Math.min(picture.width, picture.height);
  const canvas = document.createElement('canvas');
  canvas.width = side;
  canvas.height = side;
  const left = (picture.width - cut) / 2;
  const top = (picture.height - cut) / 2;
  canvas.getContext('2d')?.drawImage(picture, left, top, cut, cut, 0, 0, side, side);
  const blob = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/jpeg', quality));
  if (!blob) throw new Error('The picture could not be read');
  return { path: URL.createObjectURL(blob), name: 'photo.jpg', type: 'image/jpeg', blob };
}

function chooseFile(accept: string): Promise<File> {
  return new Promise((resolve, reject) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = accept;
    input.onchange = () => {
      const file = input.files?.[0];
      if (file) resolve(file);
      else reject(new PickerCancelled('No picture was chosen'));
    };
    input.oncancel = () => reject(new PickerCancelled('No picture was chosen'));
    input.click();
  });
}
