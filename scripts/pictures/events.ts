import { type Athlete, athlete } from './athletes.ts';
import { LIME, WHITE } from './brand.ts';
import {
  curve,
  disc,
  gradient,
  line,
  type Picture,
  type Point,
  panel,
  random,
  stroke,
  svg,
} from './draw.ts';
import { heightAt, land, type Mood, ridgeLine, sky } from './landscape.ts';

/** Three times as wide as high. The calendar fades them from the left to the right, or mirrors them. */
const SIZE: Point = [1200, 400];
const [WIDTH, HEIGHT] = SIZE;

const day: Mood = {
  sky: ['#2F4A52', '#7FA0A0', '#E3D3B0'],
  sun: [210, 130],
  light: '#FFF1CF',
  ridges: ['#8CA39E', '#5E7872', '#3D544E'],
  mist: '#9FB3AB',
  seed: 5,
};
const evening: Mood = {
  ...day,
  sky: ['#2A2F45', '#8A6A78', '#F0B98A'],
  light: '#FFE0B8',
  ridges: ['#8C7480', '#5E5567', '#3B3B50'],
  mist: '#A08A90',
  seed: 23,
};
const winter: Mood = {
  ...day,
  sky: ['#3C5C78', '#9DBBD0', '#E8EEF0'],
  light: '#FFFFFF',
  ridges: ['#C3D3DE', '#A4BACA', '#86A2B6'],
  mist: '#E4ECF0',
  seed: 41,
};
const forest: Mood = {
  ...day,
  sky: ['#23403A', '#6C9080', '#D4D8A8'],
  ridges: ['#6D8F7B', '#456855', '#2C4A3C'],
  mist: '#8CA68F',
  seed: 61,
};

const DARK = '#121B1A';
const SNOW = '#F1F5F7';

const scene = (mood: Mood, level = 120): string =>
  sky(mood) +
  mood.ridges
    .map((colour, index) =>
      land(
        ridgeLine(mood.seed + index * 13, level + index * 55, 130 - index * 25),
        colour,
        mood.mist,
      ),
    )
    .join('');

/** Somebody on a piece of ground: the place across the picture, the height, the colour. */
type Someone = [kind: Athlete, x: number, height: number, colour?: string];

function ground(top: Point[], colour: string, foot: string, ...people: Someone[]): string {
  const figures = people.map(([kind, x, height, shade = DARK]) =>
    athlete(kind, [x, heightAt(top, x + height / 2) + height * 0.06], height, shade),
  );
  return land(top, colour, foot) + figures.join('');
}

const slope = (from: number, to: number): Point[] => [
  [0, from],
  ...Array.from({ length: 24 }, (_, index): Point => {
    const part = (index + 1) / 24;
    return [part * WIDTH, from + (to - from) * part + Math.sin(part * 9) * 5];
  }),
];

const hills = (seed: number, level = 330, relief = 36): Point[] => ridgeLine(seed, level, relief);

const water = (top: number, colour: string, deep: string): string => {
  const next = random(top);
  const glints = Array.from({ length: 26 }, () => {
    const [x, y] = [next() * WIDTH, top + 10 + next() * (HEIGHT - top)];
    return stroke(`M${x.toFixed(0)} ${y.toFixed(0)}h${(20 + next() * 90).toFixed(0)}`, WHITE, {
      width: 2.5,
      opacity: 0.12 + next() * 0.25,
    });
  });
  return (
    gradient(
      [
        [0, colour],
        [1, deep],
      ],
      (fill) => panel([0, top], [WIDTH, HEIGHT - top], 0, `fill="${fill}"`),
    ) + glints.join('')
  );
};

const lake = (top = 250): string => water(top, '#7FA3A8', '#27464F');

/** Lines that run away to the left, as the lanes of a track or a pool do. */
const lanes = (colour: string, count: number, top: number, opacity = 0.75): string =>
  Array.from({ length: count }, (_, index) => {
    const part = index / (count - 1);
    return stroke(
      `M-20 ${top + part * 40}L${WIDTH + 20} ${top + part * (HEIGHT - top + 60)}`,
      colour,
      {
        width: 2 + part * 5,
        opacity,
      },
    );
  }).join('');

const firs = (top: Point[], seed: number, colour: string): string => {
  const next = random(seed);
  return Array.from({ length: 22 }, (_, index) => {
    const [x, height] = [index * 56 + next() * 40, 50 + next() * 70];
    const foot = heightAt(top, x) + 8;
    return `<path d="M${x} ${foot - height}l${height * 0.24} ${height}h${-height * 0.48}Z" fill="${colour}"/>`;
  }).join('');
};

const gate = (x: number, foot: number, colour: string): string =>
  stroke(`M${x} ${foot}v-74M${x + 46} ${foot + 4}v-74`, colour, { width: 5 }) +
  panel([x, foot - 74], [46, 26], 0, `fill="${colour}" fill-opacity="0.8"`);

const town = (foot: number): string => {
  const next = random(9);
  return Array.from({ length: 26 }, (_, index) => {
    const height = 40 + next() * 110;
    return panel(
      [index * 48, foot - height],
      [44, height + 20],
      0,
      'fill="#4A5568" fill-opacity="0.75"',
    );
  }).join('');
};

const road = (top: Point[]): string =>
  stroke(line(top.map(([x, y]) => [x, y + 34])), WHITE, { width: 5, opacity: 0.7, dash: '46 34' });

const tilted = (degrees: number, [x, y]: Point, body: string): string =>
  `<g transform="rotate(${degrees} ${x} ${y})">${body}</g>`;

const ASPHALT = ['#39434A', '#242C31'] as const;
const EARTH = ['#6A5340', '#3A2E26'] as const;
const GRASS = ['#3F5B3E', '#24382A'] as const;
const DRIFT = [SNOW, '#B9CBD6'] as const;
const BRICK = ['#B8583F', '#8A3B2C'] as const;

const pictures: Record<string, () => string> = {
  cycling: () => {
    const top = hills(12, 326, 30);
    return (
      scene(day) + ground(top, ...ASPHALT, ['cyclist', 330, 150], ['cyclist', 130, 165]) + road(top)
    );
  },
  running: () => scene(forest) + ground(hills(31, 320, 70), ...GRASS, ['runner', 240, 175]),
  swimming: () =>
    water(0, '#58BBCB', '#1C7890') +
    lanes('#E8573F', 5, 60) +
    athlete('swimmer', [210, 250], 190, '#143845') +
    athlete('swimmer', [520, 170], 120, '#1A4A58'),
  triathlon: () =>
    scene(evening) +
    lake(232) +
    athlete('swimmer', [60, 300], 120, DARK) +
    ground(hills(17, 345, 20), ...ASPHALT, ['cyclist', 215, 140], ['runner', 430, 130]),
  rowing: () => scene(day, 90) + lake(220) + athlete('rower', [180, 330], 170, DARK),
  snow: () =>
    scene(winter) + ground(hills(45, 322, 34), ...DRIFT, ['strider', 230, 170, '#26394A']),
  general: () => {
    const flags = [150, 320, 490].map(
      (x, index) =>
        stroke(`M${x} 352V${150 + index * 26}`, WHITE, { width: 6 }) +
        `<path d="M${x} ${152 + index * 26}l84 26l-84 26Z" fill="${index === 1 ? WHITE : LIME}"/>`,
    );
    return scene(evening) + flags.join('') + ground(hills(52, 340, 30), ...GRASS);
  },
  mountain_bike: () => {
    const top = slope(220, 420);
    const rider = athlete('cyclist', [180, heightAt(top, 270) + 4], 165, DARK);
    return (
      scene(forest, 90) +
      firs(top, 4, '#28443A') +
      land(top, ...EARTH) +
      tilted(10, [260, 260], rider)
    );
  },
  track_cycling: () =>
    panel([0, 0], SIZE, 0, 'fill="#2A3140"') +
    panel([0, 90], [WIDTH, 320], 0, 'fill="#B98A55"') +
    lanes(WHITE, 3, 190, 0.8) +
    stroke('M-20 330L1220 420', '#2D6FB0', { width: 26 }) +
    athlete('cyclist', [200, 318], 180, '#1C1713') +
    athlete('cyclist', [470, 300], 140, '#3C2E22'),
  cyclocross: () => {
    const top = hills(77, 328, 30);
    const bars = [430, 500].map((x) =>
      panel([x, heightAt(top, x) - 44], [44, 50], 4, `fill="${WHITE}"`),
    );
    return scene(evening) + bars.join('') + ground(top, ...EARTH, ['cyclist', 190, 165]);
  },
  road_running: () => {
    const top = slope(330, 338);
    return (
      sky(evening) +
      town(330) +
      ground(
        top,
        ...ASPHALT,
        ['runner', 380, 140, '#2B3038'],
        ['runner', 250, 155],
        ['runner', 90, 170],
      ) +
      road(top)
    );
  },
  track_running: () =>
    sky(day) +
    panel([0, 170], [WIDTH, 60], 0, 'fill="#3F6B46"') +
    gradient(
      [
        [0, BRICK[0]],
        [1, BRICK[1]],
      ],
      (fill) => panel([0, 216], [WIDTH, 200], 0, `fill="${fill}"`),
    ) +
    lanes(WHITE, 5, 226, 0.8) +
    athlete('runner', [230, 340], 200, DARK),
  open_water: () =>
    sky(evening) +
    water(190, '#C79A8A', '#2A3F58') +
    `<path d="M470 250l34 -84l34 84Z" fill="#F08A3C"/>` +
    athlete('swimmer', [160, 330], 190, '#17222E'),
  xterra: () => {
    const top = hills(83, 320, 60);
    return (
      scene(forest, 80) +
      firs(top, 8, '#22392F') +
      ground(top, ...EARTH, ['cyclist', 130, 150], ['runner', 370, 140])
    );
  },
  duathlon: () => {
    const top = hills(19, 330, 22);
    return (
      scene(evening) +
      ground(top, ...ASPHALT, ['runner', 120, 160], ['cyclist', 320, 150]) +
      road(top)
    );
  },
  aquabike: () =>
    scene(day, 90) +
    lake(220) +
    athlete('swimmer', [380, 290], 120, DARK) +
    ground(slope(318, 372), ...ASPHALT, ['cyclist', 130, 160]),
  aquathlon: () =>
    scene(day, 90) +
    lake(220) +
    athlete('swimmer', [380, 290], 120, DARK) +
    ground(slope(322, 372), '#D9C08C', '#A98E5E', ['runner', 150, 170]),
  alpine_skiing: () => {
    const top = slope(150, 430);
    const skier = athlete('skier', [200, heightAt(top, 290) + 14], 170, '#1F3040');
    return (
      scene(winter, 80) +
      land(top, ...DRIFT) +
      gate(450, heightAt(top, 450) + 30, '#D8453C') +
      gate(70, heightAt(top, 70) + 40, '#2D6FB0') +
      tilted(14, [285, 220], skier)
    );
  },
  ski_mountaineering: () => {
    const top = slope(390, 60);
    const people = [
      tilted(-14, [200, 330], athlete('strider', [150, heightAt(top, 225) + 12], 150, '#26394A')),
      tilted(-14, [430, 260], athlete('strider', [390, heightAt(top, 450) + 8], 115, '#3B5166')),
    ];
    return scene(winter, 60) + land(top, ...DRIFT) + people.join('');
  },
  snowshoeing: () => {
    const top = hills(92, 325, 30);
    return (
      scene(winter, 100) +
      firs(top, 6, '#4F6F80') +
      ground(top, ...DRIFT, ['hiker', 230, 175, '#26394A'])
    );
  },
  adventure: () => {
    const top = hills(37, 318, 80);
    return (
      scene(evening, 80) +
      ground(top, ...EARTH, ['hiker', 170, 165], ['hiker', 340, 140, '#2B2622'])
    );
  },
  ocr: () => {
    const wall = panel([300, 130], [150, 230], 4, 'fill="#7A5A3C"');
    const planks = [160, 200, 240, 280, 320].map((y) =>
      stroke(`M302 ${y}h146`, '#4E3824', { width: 4 }),
    );
    return (
      scene(forest) +
      wall +
      planks.join('') +
      athlete('climber', [212, 318], 170, DARK) +
      ground(hills(14, 348, 18), ...EARTH, ['runner', 60, 130])
    );
  },
  speed_skating: () =>
    panel([0, 0], SIZE, 0, 'fill="#27435C"') +
    gradient(
      [
        [0, '#CFE2EC'],
        [1, '#8FB4C8'],
      ],
      (fill) => panel([0, 130], [WIDTH, 280], 0, `fill="${fill}"`),
    ) +
    lanes('#2D6FB0', 3, 210, 0.6) +
    athlete('skater', [220, 338], 210, '#1B2D3D'),
  rest: () => {
    const tree = (x: number) =>
      stroke(`M${x} 372V110`, DARK, { width: 14 }) +
      disc([x, 96], 74, '#1F332E') +
      disc([x + 44, 130], 48, '#1F332E');
    const hammock = `<path d="M156 212Q300 356 444 212Q300 300 156 212Z" fill="${LIME}" fill-opacity="0.85"/>`;
    return (
      scene(evening, 110) +
      lake(262) +
      land(hills(28, 352, 12), ...GRASS) +
      tree(140) +
      tree(460) +
      hammock
    );
  },
  metrics: () => {
    const next = random(3);
    const trend = Array.from(
      { length: 13 },
      (_, index): Point => [index * 100, 270 - index * 8 - next() * 70],
    );
    const pulse: Point[] = [
      [40, 200],
      [150, 200],
      [180, 110],
      [225, 300],
      [262, 170],
      [284, 200],
      [420, 200],
    ];
    return (
      gradient(
        [
          [0, '#24403F'],
          [1, '#12201F'],
        ],
        (fill) => panel([0, 0], SIZE, 0, `fill="${fill}"`),
      ) +
      [90, 170, 250, 330]
        .map((y) => stroke(`M0 ${y}H${WIDTH}`, WHITE, { width: 1.5, opacity: 0.16 }))
        .join('') +
      stroke(curve(trend), WHITE, { width: 5, opacity: 0.35 }) +
      stroke(line(pulse), LIME, { width: 26, opacity: 0.16 }) +
      stroke(line(pulse), LIME, { width: 8 })
    );
  },
};

export const eventPictures: Picture[] = Object.entries(pictures).map(([name, draw]) => ({
  name: `calendar-events/${name}-v3.jpg`,
  width: 972,
  quality: 0.72,
  drawing: svg(SIZE, draw()),
}));

/** Half a scene, for the tile of a sport and for the questions about its day. */
const sportPicture = (name: string, from: number, draw = pictures[name]): Picture => ({
  name: `daily-checkin/${name}.jpg`,
  width: 600,
  quality: 0.72,
  drawing: svg([600, HEIGHT], `<g transform="translate(${-from})">${draw?.()}</g>`),
});

const climb = (): string => {
  const top = slope(400, 190);
  const rider = athlete('cyclist', [560, heightAt(top, 650) + 8], 160, DARK);
  return scene(evening, 90) + land(top, ...ASPHALT) + tilted(-10, [640, heightAt(top, 650)], rider);
};

const descent = (): string => {
  const top = slope(230, 400);
  const rider = athlete('cyclist', [420, heightAt(top, 500) + 4], 150, DARK);
  return (
    scene(winter, 90) + firs(top, 8, '#3D5C6E') + land(top, ...DRIFT) + tilted(8, [500, 300], rider)
  );
};

const restByTheLake = (): string =>
  scene(evening, 100) +
  lake(240) +
  ground(hills(28, 350, 12), ...GRASS, ['hiker', 330, 120], ['cyclist', 470, 130]);

export const sportPictures = [
  sportPicture('running', 200),
  sportPicture('cycling', 300),
  sportPicture('swimming', 200),
  sportPicture('cycling-energy', 340, climb),
  sportPicture('cycling-soreness', 240, descent),
  sportPicture('cycling-calm', 200, restByTheLake),
  sportPicture('multisport', 40, pictures.triathlon),
];
