import { makeCanvas } from './canvas';

/** The streets of a map without the land, in light ink and in dark ink. */
export type Streets = Record<'light' | 'dark', HTMLCanvasElement>;

const DARK_INK = '#1E1B16';
/** How much what differs from the land stands out from it. */
const CONTRAST = 5;

/** Leaves nothing of a map but its streets, water and names, in white. */
function clearLand({ data }: ImageData): void {
  const brightness = (at: number) =>
    Math.round(((data[at] ?? 0) * 3 + (data[at + 1] ?? 0) * 6 + (data[at + 2] ?? 0)) / 10);
  const counts = new Uint32Array(256);
  for (let at = 0; at < data.length; at += 4) {
    const shade = brightness(at);
    counts[shade] = (counts[shade] ?? 0) + 1;
  }
  const land = counts.indexOf(Math.max(...counts));
  for (let at = 0; at < data.length; at += 4) {
    data[at + 3] = Math.abs(brightness(at) - land) * CONTRAST;
    data[at] = data[at + 1] = data[at + 2] = 255;
  }
}

/** Each design draws a map with its own ink. Towards the edges the streets fade. */
export function streetsOf(map: HTMLImageElement): Streets {
  const side = map.width;
  const [light, pen] = makeCanvas(side, side);
  pen.drawImage(map, 0, 0);
  const picture = pen.getImageData(0, 0, side, side);
  clearLand(picture);
  pen.putImageData(picture, 0, 0);
  const fade = pen.createRadialGradient(side / 2, side / 2, side / 4, side / 2, side / 2, side / 2);
  fade.addColorStop(0, '#000');
  fade.addColorStop(1, '#0000');
  pen.globalCompositeOperation = 'destination-in';
  pen.fillStyle = fade;
  pen.fillRect(0, 0, side, side);

  const [dark, brush] = makeCanvas(side, side);
  brush.drawImage(light, 0, 0);
  brush.globalCompositeOperation = 'source-in';
  brush.fillStyle = DARK_INK;
  brush.fillRect(0, 0, side, side);
  return { light, dark };
}
