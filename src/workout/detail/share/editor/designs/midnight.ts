import { gridBlock, heroBlock, recordsBlock, stackUp, titleBlock } from '../draw/blocks';
import { drawTopLine } from '../draw/brand';
import { chance, fade, fill, shine } from '../draw/ground';
import { BOTTOM, type Design, HEIGHT, INNER, MARGIN, WIDTH } from '../draw/scene';
import { drawWay } from '../draw/way';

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
    pen.clip('evenodd');
    pen.fillStyle = '#EEF1FF';
    pen.beginPath();
    pen.arc(540, 720, 150, 0, 7);
    pen.fill();
    pen.restore();
  },
  draw(scene) {
    const { accent } = scene;
    const title = titleBlock(scene, { size: 84 });
    const records = recordsBlock(scene, { size: 34 });
    const hero = heroBlock(scene, { size: 236 });
    const grid = gridBlock(scene, { size: 66, columns: 3, rule: '#FFFFFF2E' });
    const [heroTop = 0, gridTop = 0] = stackUp(BOTTOM, 54, hero, grid);
    const top = 226 + title.height + records.height;
    drawWay(
      scene,
      { x: MARGIN, y: top + 40, width: INNER, height: heroTop - top - 90 },
      { colour: '#FFFFFF', glow: accent, width: 9 },
    );
    drawTopLine(scene);
    title.draw(226);
    records.draw(226 + title.height);
    hero.draw(heroTop);
    grid.draw(gridTop);
  },
};
