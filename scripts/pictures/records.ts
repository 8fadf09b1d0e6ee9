/*
 * Draws three progress pictures when the module loads, each on mountains in one evening mood. Two
 * set a figure on a ridge that also bounds the land in front; the third lays a pulse line across
 * the view.
 */
import { standing } from './athletes.ts';
import { LIME } from './brand.ts';
import { line, type Picture, type Point, stroke, svg } from './draw.ts';
import { land, type Mood, mountains, ridgeLine } from './landscape.ts';

/**
 * Narrower than the 1200 that the landscape is drawn for, so the right 188 are cut off and figures
 * need an x below 1012.
 */
const SIZE: Point = [1012, 675];

const evening: Mood = {
  sky: ['#263234', '#5C726C', '#D3BE9A'],
  sun: [700, 230],
  light: '#FFE9C2',
  ridges: ['#71867F', '#4C5F5A', '#34423F', '#1E2725'],
  mist: '#86978F',
  seed: 12,
};

function cycling(): string {
  const road = ridgeLine(63, 470, 40);
  return (
    mountains(evening, 300) +
    land(road, '#1B2321', '#2A3532') +
    standing('cyclist', road, 653, 230, '#111716')
  );
}

function running(): string {
  const track = ridgeLine(88, 480, 50);
  return (
    mountains({ ...evening, seed: 27, sun: [330, 240] }, 320) +
    land(track, '#1B2321', '#2A3532') +
    standing('runner', track, 718, 240, '#111716')
  );
}

function heartRate(): string {
  // One beat, 300 wide, with negative values going up. It starts and ends at zero so that copies
  // join.
  const beat: Point[] = [
    [0, 0],
    [70, 0],
    [92, -26],
    [114, 0],
    [138, 20],
    [162, -170],
    [190, 88],
    [212, 0],
    [262, -34],
    [300, 0],
  ];
  // Four beats from -60 to 1140 cover both edges; the end of one, such as 240 330, is the start of
  // the next.
  const beats = [0, 1, 2, 3].flatMap((at) =>
    beat.map(([x, y]): Point => [x + at * 300 - 60, y + 330]),
  );
  const path = line(beats);
  return (
    mountains({ ...evening, seed: 41, sky: ['#1F2729', '#3F4E4C', '#8E8B78'] }, 390) +
    stroke(path, LIME, { width: 20, opacity: 0.1 }) +
    stroke(path, LIME, { width: 5, opacity: 0.6 })
  );
}

const picture = (name: string, body: string): Picture => ({
  name: `records/${name}-progress.webp`,
  width: 1000,
  quality: 0.7,
  drawing: svg(SIZE, body),
});

export const recordPictures: Picture[] = [
  picture('cycling', cycling()),
  picture('running', running()),
  picture('heart-rate', heartRate()),
];
