/*
 * Puts together one tall SVG from a table of three crystals when the module loads. Each crystal is
 * worked out in its own box from 0 0, painted as flat polygons and then moved and turned as a
 * group. The gradients are written once at the front and reached through fixed ids, so the ids and
 * the url constants must change together.
 */
import { type Picture, svg } from './draw.ts';

const stops = (...list: [offset: number, colour: string, opacity?: number][]): string =>
  list
    .map(
      ([at, colour, opacity = 1]) =>
        `<stop offset="${at}" stop-color="${colour}" stop-opacity="${opacity}"/>`,
    )
    .join('');

/**
 * A gradient without units runs over the bounding box of the shape it fills, so each polygon gets
 * the full run from its upper left to its lower right.
 */
const gradients = `<defs>
  <linearGradient id="silver" x1="0" y1="0" x2="1" y2="1">${stops([0, '#F3F3F3'], [0.45, '#777777'], [0.7, '#B6B6B6'], [1, '#454545'])}</linearGradient>
  <linearGradient id="light" x1="0" y1="0" x2="1" y2="1">${stops([0, '#F4F4F4'], [0.5, '#AEAEAE'], [1, '#BBBBBB', 0.3])}</linearGradient>
</defs>`;

type Face = [fill: string, opacity: number];

interface Crystal {
  box: [width: number, height: number];
  angle: number;
  offset: [x: number, y: number];
  body: string;
  top: Face;
  right: Face;
  edges?: boolean;
}

const silver = 'url(#silver)';
const light = 'url(#light)';

/** Hexagonal prisms seen from above one corner. */
const crystals: Crystal[] = [
  {
    box: [180, 200],
    angle: 14,
    offset: [325, 115],
    body: silver,
    top: [light, 0.6],
    right: ['#202020', 0.45],
    edges: true,
  },
  {
    box: [260, 300],
    angle: -20,
    offset: [-160, 410],
    body: '#121212',
    top: [silver, 0.5],
    right: [light, 0.22],
  },
  {
    box: [260, 300],
    angle: 23,
    offset: [345, 740],
    body: silver,
    top: [light, 0.6],
    right: ['#202020', 0.5],
  },
];

function drawCrystal({ box: [w, h], angle, offset, body, top, right, edges }: Crystal): string {
  // Joining the outer array with spaces leaves a comma inside each pair: "90,0 180,50".
  const face = (points: number[][], [fill, opacity]: Face) =>
    `<polygon points="${points.join(' ')}" fill="${fill}" fill-opacity="${opacity}"/>`;
  const peak = [w / 2, 0];
  const middle = [w / 2, h / 2];
  const foot = [w / 2, h];
  const [upRight, downRight] = [
    [w, h / 4],
    [w, (3 * h) / 4],
  ] as const;
  const [upLeft, downLeft] = [
    [0, h / 4],
    [0, (3 * h) / 4],
  ] as const;
  // The path holds the corners of a box of 180 by 200 as plain numbers: 0 50 is upLeft, 90 100 the
  // middle, 90 200 the foot. A crystal of another size needs other numbers here.
  const lines = edges
    ? `${face([[...upLeft], middle, foot, [...downLeft]], [silver, 1])}
       <path d="M0 50L90 100L180 50M90 100V200" fill="none" stroke="#F8F8F8" stroke-opacity="0.4"/>`
    : '';
  // The body covers the whole hexagon first, and the translucent faces tint it; the left face
  // stays bare unless there are edges. The turn is applied before the move, so the offset counts
  // from the unturned box.
  return `<g transform="translate(${offset.join(' ')}) rotate(${angle} ${middle.join(' ')})">
    ${face([peak, [...upRight], [...downRight], foot, [...downLeft], [...upLeft]], [body, 1])}
    ${face([peak, [...upRight], middle, [...upLeft]], top)}
    ${face([middle, [...upRight], [...downRight], foot], right)}${lines}</g>`;
}

export const crystalPicture: Picture = {
  name: 'crystals.webp',
  width: 720,
  quality: 0.6,
  drawing: svg(
    [480, 980],
    `${gradients}<g opacity="0.3">${crystals.map(drawCrystal).join('')}</g>`,
  ),
};
