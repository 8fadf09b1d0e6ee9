/**
 * Draws the app's pictures into src/assets/Images with the browser of the tests. Arguments limit
 * it to the pictures whose names contain one of them: `npx node scripts/buildPictures.ts icon`.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { chromium } from '@playwright/test';
import { chromiumPath } from './chromium.ts';
import { brandPictures } from './pictures/brand.ts';
import { checkinPictures } from './pictures/checkins.ts';
import { crystalPicture } from './pictures/crystals.ts';
import { devicePictures } from './pictures/devices.ts';
import type { Picture } from './pictures/draw.ts';
import { eventPictures } from './pictures/events.ts';
import { heroPictures } from './pictures/heroes.ts';
import { recordPictures } from './pictures/records.ts';
import { signInPictures } from './pictures/signIn.ts';
import { signUpPictures } from './pictures/signUp.ts';
import { wearablePictures } from './pictures/wearables.ts';

const folder = resolve(import.meta.dirname, '../src/assets/Images');
/**
 * The ending of a picture's name picks its type here. An ending that isn't listed gives an empty
 * type in `build`, and a canvas then falls back to PNG.
 */
const types: Record<string, string> = { webp: 'image/webp', png: 'image/png', jpg: 'image/jpeg' };

/**
 * The match is on part of the name and minds upper and lower case: `icon` draws icon.png and
 * icon-foreground.png, `checkin` all below daily-checkin/.
 */
const wanted = process.argv.slice(2);
const pictures = [
  ...brandPictures,
  crystalPicture,
  ...heroPictures,
  ...recordPictures,
  ...signInPictures,
  ...signUpPictures,
  ...devicePictures,
  ...eventPictures,
  ...checkinPictures,
  ...wearablePictures,
].filter(({ name }) => wanted.length === 0 || wanted.some((part) => name.includes(part)));

const browser = await chromium.launch({ executablePath: chromiumPath() });
const page = await browser.newPage();

interface Encoding {
  drawing: string;
  width: number;
  type: string;
  quality: number;
}

/** Runs in the page. */
async function encode({ drawing, width, type, quality }: Encoding): Promise<string> {
  // Playwright sends this function to the page as text, so it can use its argument and what
  // browsers offer, but no import or constant of this module.
  const image = new Image();
  image.src = `data:image/svg+xml,${encodeURIComponent(drawing)}`;
  // An image that hasn't loaded yet would be drawn as nothing.
  await image.decode();
  const canvas = document.createElement('canvas');
  canvas.width = width;
  // Keeps the proportions of the drawing: 600 by 400 at a width of 300 gives a height of 200.
  canvas.height = Math.round((width * image.height) / image.width);
  canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height);
  // Drops the `data:…;base64,` in front, as `build` decodes the rest alone. PNG has no loss and
  // ignores the quality.
  return canvas.toDataURL(type, quality).split(',')[1] ?? '';
}

async function build({ name, width, drawing, quality = 0.8 }: Picture): Promise<void> {
  const type = types[name.split('.').pop() ?? ''] ?? '';
  const encoded = await page.evaluate(encode, { drawing, width, type, quality });
  const data = Buffer.from(encoded, 'base64');
  const path = join(folder, name);
  // Names may hold a folder, like daily-checkin/running.jpg.
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, data);
  console.log(`${name}: ${data.length} bytes`);
}

// One after the other, since all share a single page.
for (const picture of pictures) await build(picture);
await browser.close();
