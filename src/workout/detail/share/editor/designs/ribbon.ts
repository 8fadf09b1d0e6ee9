/*
 * Paints 64 fine threads as one twisting band, darkens the lower part of the picture and lays the
 * column over it. The seed picks the twist, the bend and the sway, so a scene keeps its band.
 */
import { gridBlock, heroBlock, recordsBlock, titleBlock } from '../draw/blocks';
import { drawColumn } from '../draw/column';
import { chance, fade, fill } from '../draw/ground';
import { type Design, WIDTH } from '../draw/scene';

const THREADS = 64;

/** A band of fine threads that turns on its way through the picture. */
export const ribbon: Design = {
  ground: '#141318',
  ink: '#FFFFFF',
  quiet: '#B6B3C2',
  backdrop(scene) {
    const { pen, accent, seed } = scene;
    fill(
      scene,
      fade(scene, [
        [0, '#1D1B24'],
        [1, '#0D0C11'],
      ]),
    );
    const next = chance(seed + 5);
    const [turn, bend, sway] = [next() * 3, 2 + next(), next() * 3];
    const colours = pen.createLinearGradient(0, 500, WIDTH, 1300);
    colours.addColorStop(0, '#FF4FA3');
    colours.addColorStop(0.45, accent);
    colours.addColorStop(1, '#3FD8FF');
    pen.strokeStyle = colours;
    pen.lineWidth = 2.6;
    for (let thread = 0; thread < THREADS; thread += 1) {
      // Runs from -0.5 to 0.5 across the band. The outer threads get an opacity of 0.85, the two
      // in the middle about 0.26.
      const place = thread / (THREADS - 1) - 0.5;
      pen.globalAlpha = 0.25 + 0.6 * Math.abs(place * 2);
      pen.beginPath();
      for (let x = -20; x <= WIDTH + 20; x += 12) {
        const along = x / WIDTH;
        const middle = 1110 + Math.sin(along * bend + sway) * 130 - along * 150;
        // The cosine sets the spread: 340 from the first thread to the last at 1, none at 0, and
        // the sides swapped below 0, which looks like a turn. Over the width its angle grows by
        // 4.2, more than half a circle, so it passes zero at least once; the last wave still parts
        // the threads there.
        pen.lineTo(
          x,
          middle +
            place * 340 * Math.cos(along * 4.2 + turn) +
            Math.sin(place * 5 + along * 5) * 46,
        );
      }
      pen.stroke();
    }
    pen.globalAlpha = 1;
    fill(
      scene,
      fade(scene, [
        [0.6, '#0D0C1100'],
        [0.78, '#0D0C11E6'],
      ]),
    );
  },
  draw(scene) {
    drawColumn(scene, {
      title: titleBlock(scene, { size: 96 }, 3),
      records: recordsBlock(scene, { size: 34 }),
      hero: heroBlock(scene, { size: 220 }),
      grid: gridBlock(scene, { size: 66, columns: 3 }),
      way: { colour: '#FFFFFF', casing: '#141318', width: 10 },
      top: 230,
      room: [30, 30],
      lowest: 960,
    });
  },
};
