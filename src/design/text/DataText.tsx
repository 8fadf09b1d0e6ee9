import {
  Children,
  type ComponentProps,
  createContext,
  isValidElement,
  type PropsWithChildren,
  type ReactNode,
  use,
} from 'react';
import {
  PixelRatio,
  Platform,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
} from 'react-native';
import { asciiDataDigits, isCalendarLabel, persianDateDigits } from '#/locale/digits';
import { getLocale, isRtlLocale, localeValue, usesJalali } from '#/locale/translate';
import type { TextPiece } from '#/platform/drawnOrder';
import { ThemeContext, XeltoThemeProvider } from '../theme/provider';
import { numberFontFamily } from '../theme/tokens';
import {
  beginsLatin,
  cutProse,
  cutRuns,
  isArabicDate,
  isDataText,
  isIconText,
  isLatinOrder,
  isRightToLeft,
  isSignText,
  keepDashedDates,
  withoutOverrides,
} from './dataRuns';
import { FittedText } from './FittedText';
import { keptSize } from './keptSize';
import { lookStyle, type TextLook } from './kinds';
import { type Liveness, LiveText } from './LiveText';

export interface DataTextProps extends ComponentProps<typeof Text>, TextLook {
  /** A date or a part of one: Persian writes it with Persian digits. */
  calendar?: boolean;
  /** Whole sentences: a date among them makes no date of the rest. */
  prose?: boolean;
  /** Said by screen readers without being looked for, as alerts always are. */
  live?: Liveness;
}

const isBodyFont = (family: string | undefined): family is string =>
  family?.startsWith('IRANSansX-') ?? false;

/** The given family where it is one of the app's text fonts, else the regular one. */
export const bodyFontFamily = (family?: string): string =>
  isBodyFont(family) ? family : 'IRANSansX-Medium';

const [LEFT_TO_RIGHT_MARK, RIGHT_TO_LEFT_MARK] = ['\u200E', '\u200F'];

/** "data" is measured; dates have Persian digits in Persian and stay as written elsewhere. */
type DataKind = 'data' | 'persianDate' | 'date' | 'persianProse';

interface ShownText {
  /** The whole text is drawn in the number font. */
  whole: boolean;
  content: string | TextPiece[];
}

function showText(written: string, kind: DataKind, alone: boolean): ShownText {
  const text = withoutOverrides(written);
  const ascii = asciiDataDigits(text);
  if (alone && kind === 'data' && !isArabicDate(text) && (isDataText(ascii) || isSignText(ascii))) {
    return { whole: true, content: ascii };
  }
  const body = (content: ShownText['content']) => ({ whole: false, content });
  if (kind === 'persianProse') return body(cutProse(ascii));
  if (ascii === '—') return body(ascii);
  if (!/[A-Za-z\d]/.test(ascii)) return body(text);
  const hasWords = /[A-Za-z]/.test(text);
  if (kind === 'persianDate') {
    const date = keepDashedDates(persianDateDigits(text));
    return body(hasWords ? cutRuns(date) : date);
  }
  return body(kind === 'data' || hasWords ? cutRuns(ascii) : keepDashedDates(text));
}

const CACHE_SIZE = 2000;
const cache = new Map<string, ShownText>();

/** The same labels are drawn over and over. */
function cachedText(text: string, kind: DataKind, alone: boolean): ShownText {
  const key = `${getLocale()}${kind}${alone ? 1 : 0}${text}`;
  const known = cache.get(key);
  if (known) return known;
  if (cache.size >= CACHE_SIZE) cache.clear();
  const shown = showText(text, kind, alone);
  cache.set(key, shown);
  return shown;
}

const isPlain = (part: unknown): part is string | number =>
  typeof part === 'string' || typeof part === 'number';

function drawPieces(content: ShownText['content']): ReactNode {
  if (typeof content === 'string') return content;
  return content.map(({ at, text, run }) =>
    run ? (
      <Text key={at} style={styles.run}>
        {text}
      </Text>
    ) : (
      text
    ),
  );
}

/** Neighbouring texts as one, so that a number stays beside the unit that follows it. */
function joinTexts(children: ReactNode): ReactNode[] {
  const parts: ReactNode[] = [];
  for (const child of Children.toArray(children)) {
    const before = parts.at(-1);
    if (!isPlain(child)) parts.push(child);
    else {
      const text = asciiDataDigits(child) === '—' ? '—' : String(child);
      if (typeof before === 'string') parts[parts.length - 1] = before + text;
      else parts.push(text);
    }
  }
  return parts;
}

/** All that is read in a text, also in the texts inside it. */
function wordsOf(node: ReactNode): string {
  if (isPlain(node)) return String(node);
  if (Array.isArray(node)) return node.map(wordsOf).join('');
  return isValidElement<PropsWithChildren>(node) ? wordsOf(node.props.children) : '';
}

const LATIN_LETTERS = /[a-z]/gi;
const OTHER_LETTERS = /(?![a-z])\p{L}/giu;
const countOf = (text: string, letters: RegExp): number => text.match(letters)?.length ?? 0;

/** A sentence may begin with a word of the other direction, which alone would turn all of it round. */
function directionMark(text: string): string | undefined {
  if (!isRightToLeft(text)) return undefined;
  const latin = beginsLatin(text);
  if (isRtlLocale()) return latin ? RIGHT_TO_LEFT_MARK : undefined;
  const isLatin = isLatinOrder(text) || countOf(text, LATIN_LETTERS) > countOf(text, OTHER_LETTERS);
  return !latin && isLatin ? LEFT_TO_RIGHT_MARK : undefined;
}

function kindOf(date: boolean, prose: boolean): DataKind {
  if (!date || (prose && !usesJalali())) return 'data';
  if (prose) return 'persianProse';
  return usesJalali() ? 'persianDate' : 'date';
}

/** A text inside another follows the alignment of that one. */
const InsideText = createContext(false);

/**
 * The app's text. Numbers and Latin words are set left to right in the number font, with ASCII
 * digits; everything around them keeps the text font and its own direction. It begins at the side
 * where reading begins, whatever it says, unless its style aligns it otherwise.
 */
export function DataText(props: DataTextProps) {
  const {
    kind,
    tone,
    bold,
    calendar = false,
    prose = false,
    live = false,
    style: ownStyle,
    children,
    ...text
  } = props;
  const hasLook = kind || tone || bold;
  // Texts that bring their colour along would be drawn more slowly if they asked too.
  const theme = hasLook && use(ThemeContext);
  // Above the screens nothing hands the theme down.
  if (hasLook && !theme) {
    return (
      <XeltoThemeProvider>
        <DataText {...props} />
      </XeltoThemeProvider>
    );
  }
  const style = theme ? [lookStyle(theme, { kind, tone, bold }), ownStyle] : ownStyle;
  const parts = isPlain(children) ? [String(children)] : joinTexts(children);
  const joined = parts.filter(isPlain).join('');
  const dataKind = kindOf(calendar || isCalendarLabel(joined), prose);
  const alone = parts.length === 1;
  const whole = alone && cachedText(joined, dataKind, alone).whole;
  const align = use(InsideText) ? undefined : localeValue(styles.right, styles.left);
  const Drawn = Platform.OS === 'web' && text.adjustsFontSizeToFit ? FittedText : Text;
  const drawn = parts.map((part) =>
    typeof part === 'string' ? drawPieces(cachedText(part, dataKind, alone).content) : part,
  );
  const words = wordsOf(parts);
  const shown = {
    ...text,
    style: [
      align,
      whole ? [style, styles.run] : bodyStyle(style, joined),
      Platform.OS === 'android' && text.adjustsFontSizeToFit && fittedSize(style, text),
    ],
    children: [
      directionMark(words),
      parts.every(isPlain) ? (
        drawn
      ) : (
        <InsideText key="parts" value>
          {drawn}
        </InsideText>
      ),
    ],
  };
  const isLive = live || text.accessibilityRole === 'alert';
  return isLive ? (
    <LiveText {...shown} live={isLive} words={words} as={Drawn} />
  ) : (
    <Drawn {...shown} />
  );
}

function fittedSize(
  style: StyleProp<TextStyle>,
  { allowFontScaling = true, maxFontSizeMultiplier }: DataTextProps,
) {
  const { fontSize = 14 } = StyleSheet.flatten(style) ?? {};
  const largest = maxFontSizeMultiplier || Number.POSITIVE_INFINITY;
  const growth = allowFontScaling ? Math.min(PixelRatio.getFontScale(), largest) : 1;
  return { fontSize: keptSize(fontSize, PixelRatio.get(), growth) };
}

/** From the top of أ and گ to the bottom of their line, as a share of the font size. */
const WORD_HEIGHT = 1.426;

/** iPhones keep the bottom of a low line and cut off what stands out at its top. */
function lineOfWords({ fontSize = 14, lineHeight = Number.POSITIVE_INFINITY }: TextStyle) {
  const needed = WORD_HEIGHT * fontSize;
  return lineHeight < needed && { lineHeight: needed };
}

function bodyStyle(style: StyleProp<TextStyle>, joined: string): StyleProp<TextStyle> {
  const own = StyleSheet.flatten(style);
  if (own?.fontFamily && isIconText(joined)) return style;
  const words = isRightToLeft(joined);
  return [
    style,
    { fontFamily: bodyFontFamily(own?.fontFamily) },
    // Each weight is a family of its own, and Android would thicken it again.
    Platform.OS === 'android' && styles.plain,
    // Spacing would tear the joined letters apart.
    own?.letterSpacing && words ? styles.joined : undefined,
    Platform.OS === 'ios' && words && own && lineOfWords(own),
  ];
}

const styles = StyleSheet.create({
  left: { textAlign: 'left' },
  right: { textAlign: 'right' },
  plain: { fontWeight: 'normal', fontStyle: 'normal' },
  joined: { letterSpacing: 0 },
  run: {
    fontFamily: numberFontFamily(),
    fontWeight: 'normal',
    fontStyle: 'normal',
    writingDirection: 'ltr',
  },
});
