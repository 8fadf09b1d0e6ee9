/**
 * Makes canvases together with their pens and loads pictures to draw on them.
 */
export type Pen = CanvasRenderingContext2D;

export function makeCanvas(width: number, height: number): [HTMLCanvasElement, Pen] {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('Nothing can be drawn on this device');
  return [canvas, pen];
}

export async function loadPicture(source: string): Promise<HTMLImageElement> {
  const picture = new Image();
  picture.src = source;
  // Waits until the picture can be drawn without delay; a source that cannot be decoded rejects
  // here.
  await picture.decode();
  return picture;
}
