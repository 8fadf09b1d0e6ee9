/*
 * Draws a fixed vector picture with no props or state: a tilted band with a case and pulse line,
 * and a ring in front of it. The scene makes three gradients through one helper, under ids of its
 * own, and its shapes refer to them by those ids. Later shapes cover earlier ones, so the order of
 * the elements is the depth of the picture.
 */
import { useId } from 'react';
import Svg, { Defs, Ellipse, G, Line, LinearGradient, Path, Rect, Stop } from 'react-native-svg';

/**
 * Gradient colours from the top left corner to the bottom right. Within one list each colour must
 * differ, since it is also the React key of its stop.
 */
const METAL = ['#EFF3F8', '#8D99A3', '#2A3238', '#C4CED6', '#59656E', '#DCE5EA'];
const INNER = ['#10191D', '#52616B', '#0B151A'];
const STRAP = ['#5C716A', '#1E3730', '#0F2520'];
const LIME = '#D6FF5C';

/** Where the strap has its holes, beside the case. */
const CROSSINGS = [96, 104, 112, 120, 204, 212, 220, 228];

/**
 * Spreads the colours evenly: the six of METAL stop at 0, 0.2, 0.4, 0.6, 0.8 and 1, the three of
 * INNER at 0, 0.5 and 1. A list needs at least two colours, as a single one would divide 0 by 0.
 */
function Shades({ id, colours }: { id: string; colours: readonly string[] }) {
  return (
    <LinearGradient id={id} x1="0" y1="0" x2="1" y2="1">
      {colours.map((colour, at) => (
        <Stop key={colour} offset={at / (colours.length - 1)} stopColor={colour} />
      ))}
    </LinearGradient>
  );
}

/** A smart ring in front of a wrist band; it fills what it stands in. */
export function ConnectionScene() {
  // Keeps two scenes on one page from sharing gradient ids. Only letters and digits stay, because
  // useId adds punctuation that can break a url(#…) reference: ":r1:" becomes "r1".
  const own = useId().replace(/[^a-z\d]/gi, '');
  const fill = (name: string) => `url(#${own}${name})`;
  return (
    <Svg aria-hidden width="100%" height="100%" viewBox="65 20 235 190">
      <Defs>
        <Shades id={`${own}metal`} colours={METAL} />
        <Shades id={`${own}inner`} colours={INNER} />
        <Shades id={`${own}strap`} colours={STRAP} />
      </Defs>
      <Ellipse cx={184} cy={190} rx={92} ry={11} fill="#05100C" opacity={0.25} />
      <G transform="rotate(22 162 96)">
        <Rect x={84} y={70} width={156} height={52} rx={24} fill={fill('strap')} />
        {CROSSINGS.map((x) => (
          <Line key={x} x1={x} y1={78} x2={x} y2={114} stroke="#FFFFFF" strokeOpacity={0.12} />
        ))}
        <Rect x={128} y={60} width={68} height={72} rx={18} fill="#D5DCE0" />
        <Rect x={133} y={65} width={58} height={62} rx={14} fill="#0C1614" />
        <Path
          d="M140 98h10l5-13 8 25 7-18 4 6h11"
          fill="none"
          stroke={LIME}
          strokeWidth={3}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      </G>
      <G transform="rotate(-30 214 142)">
        <Ellipse cx={214} cy={142} rx={54} ry={46} fill={fill('metal')} />
        <Ellipse cx={218} cy={144} rx={43} ry={36} fill={fill('inner')} />
        <Ellipse cx={221} cy={146} rx={35} ry={29} fill="#153329" />
        <Path
          d="M168 126a50 42 0 0 1 58-26"
          fill="none"
          stroke="#FFFFFF"
          strokeOpacity={0.75}
          strokeWidth={3}
          strokeLinecap="round"
        />
        <Path
          d="M180 172a50 42 0 0 0 52 10"
          fill="none"
          stroke="#FFFFFF"
          strokeOpacity={0.3}
          strokeWidth={2}
          strokeLinecap="round"
        />
        <Ellipse cx={180} cy={141} rx={3.4} ry={3.4} fill={LIME} />
        <Ellipse cx={180} cy={151} rx={2.2} ry={2.2} fill="#3CC67D" />
        <Line x1={180} y1={126} x2={180} y2={133} stroke="#0B151A" strokeWidth={2.4} />
      </G>
    </Svg>
  );
}
