/*
 * Paints a night sky with two glows and 130 seeded stars, and lays out the column with a glowing
 * way. A scene without a route gets a crescent moon as well. The stars share one run of chance
 * numbers, so one more call of next would move all that follow.
 */
import { gridBlock, heroBlock, recordsBlock, titleBlock } from '../draw/blocks';
import { drawColumn } from '../draw/column';
import { chance, fade, fill, shine } from '../draw/ground';
import { type Design, HEIGHT, WIDTH } from '../draw/scene';

/** The route shines under a night sky. */
export const midnight: Design = {
  ground: '#070B1C',
  ink: '#F5F7FF',
  quiet: '#A7B1D8',
  backdrop(scene) {
    const { pen, accent, seed } = scene;
    fill(
      scene,
      fade(scene, [
        [0, '#0A1030'],
        [0.5, '#151B45'],
        [1, '#060917'],
      ]),
    );
    shine(scene, 880, 380, 900, accent, 0.2);
    shine(scene, 100, 1450, 950, '#6A4BFF', 0.32);
    const next = chance(seed);
    for (let star = 0; star < 130; star += 1) {
      pen.globalAlpha = 0.15 + next() * 0.6;
      pen.fillStyle = '#FFFFFF';
      pen.beginPath();
      // The power crowds the stars towards the top: 0.5 becomes 0.33, so about half of them lie
      // above 429.
      pen.arc(next() * WIDTH, next() ** 1.6 * 1300, 1 + next() * 2.2, 0, 7);
      pen.fill();
    }
    pen.globalAlpha = 1;
    if (scene.route) return;
    shine(scene, 540, 720, 420, '#DDE3FF', 0.3);
    // The moon, without the part in shadow.
    pen.save();
    pen.beginPath();
    pen.rect(0, 0, WIDTH, HEIGHT);
    pen.arc(600, 680, 138, 0, 7);
    // Inside the circle a point is covered twice, by the rectangle and by the arc, and evenodd
    // leaves it out, so the disc below loses its upper right.
    pen.clip('evenodd');
    pen.fillStyle = '#EEF1FF';
    pen.beginPath();
    pen.arc(540, 720, 150, 0, 7);
    pen.fill();
    pen.restore();
  },
  draw(scene) {
    drawColumn(scene, {
      title: titleBlock(scene, { size: 84 }),
      records: recordsBlock(scene, { size: 34 }),
      hero: heroBlock(scene, { size: 236 }),
      grid: gridBlock(scene, { size: 66, columns: 3, rule: '#FFFFFF2E' }),
      way: { colour: '#FFFFFF', glow: scene.accent, width: 9 },
      gap: 54,
      room: [40, 50],
    });
  },
};
