/**
 * Writes the fonts of src/assets/fonts: the text fonts as browsers take them, and one small font
 * of the icons that the code names. An icon is named by its set and its glyph, as in "ion/close";
 * name a new one anywhere in src as a text of its own, then run `npx node scripts/buildFonts.ts`.
 */
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import opentype from 'opentype.js';
import subsetFont from 'subset-font';
import { compress } from 'wawoff2';

const { Font, Glyph, Path, parse } = opentype;

const root = resolve(import.meta.dirname, '..');
const assets = join(root, 'src/assets');
const read = (path: string): Uint8Array => readFileSync(join(root, 'node_modules', path));

const iconFiles = '@expo/vector-icons/build/vendor/react-native-vector-icons';
/** The font file and the glyph list of each set. */
const iconSets: Record<string, [font: string, glyphs: string]> = {
  ion: ['Ionicons', 'Ionicons'],
  mci: ['MaterialCommunityIcons', 'MaterialCommunityIcons'],
  feather: ['Feather', 'Feather'],
  entypo: ['Entypo', 'Entypo'],
  fa6: ['FontAwesome6_Solid', 'FontAwesome6Free'],
  material: ['MaterialIcons', 'MaterialIcons'],
};

function iconsInCode(): string[] {
  const pattern = new RegExp(`(['"\`])((?:${Object.keys(iconSets).join('|')})/[a-z0-9-]+)\\1`, 'g');
  const names = readdirSync(join(root, 'src'), { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.tsx?$/.test(file))
    .flatMap((file) => [...readFileSync(join(root, 'src', file), 'utf8').matchAll(pattern)])
    .map((match) => match[2] ?? '');
  return [...new Set(names)].sort();
}

const EM = 1000;
const BASELINE = 200;

const opened = new Map<string, { font: opentype.Font; glyphs: Record<string, number> }>();

function openSet(set: string) {
  const known = opened.get(set);
  if (known) return known;
  const [file = '', list = ''] = iconSets[set] ?? [];
  const font = parse(Uint8Array.from(read(`${iconFiles}/Fonts/${file}.ttf`)).buffer);
  const glyphs = JSON.parse(Buffer.from(read(`${iconFiles}/glyphmaps/${list}.json`)).toString());
  const entry = { font, glyphs };
  opened.set(set, entry);
  return entry;
}

/** The glyph scaled and centred in a square of its own, since each set has other measures. */
function drawIcon(name: string, unicode: number): opentype.Glyph {
  const [set = '', glyphName = ''] = name.split('/');
  const { font, glyphs } = openSet(set);
  const code = glyphs[glyphName];
  if (code === undefined) throw new Error(`No icon is called ${name}`);
  const source = font.charToGlyph(String.fromCodePoint(code));
  const scale = EM / Math.max(font.unitsPerEm, source.advanceWidth);
  const left = (EM - source.advanceWidth * scale) / 2;
  const middle = ((font.ascender + font.descender) / 2) * scale;
  const path = new Path();
  path.commands = source.path.commands.map((command) =>
    Object.fromEntries(
      Object.entries(command).map(([key, value]) => {
        if (typeof value !== 'number') return [key, value];
        const moved = key.startsWith('x')
          ? value * scale + left
          : value * scale - middle + EM / 2 - BASELINE;
        return [key, Math.round(moved)];
      }),
    ),
  ) as typeof path.commands;
  return new Glyph({ name, unicode, advanceWidth: EM, path });
}

function write(name: string, font: Uint8Array): void {
  writeFileSync(join(assets, 'fonts', name), font);
  console.log(`${name}: ${font.length} bytes`);
}

/** After a merge the font may be older than the list beside it. */
function isFontOf(codes: Record<string, number>): boolean {
  const font = parse(Uint8Array.from(readFileSync(join(assets, 'fonts/icons.otf'))).buffer);
  return Object.entries(codes).every(
    ([name, code]) => font.charToGlyph(String.fromCodePoint(code)).name === name,
  );
}

async function writeIcons(): Promise<void> {
  const codes = Object.fromEntries(iconsInCode().map((name, index) => [name, 0xe000 + index]));
  const list = `${JSON.stringify(codes, null, 2)}\n`;
  const listFile = join(assets, 'icons.json');
  // A font carries the time it was made: as long as the icons are the same, so is the file.
  if (existsSync(listFile) && readFileSync(listFile, 'utf8') === list && isFontOf(codes)) return;
  const blank = new Glyph({ name: '.notdef', advanceWidth: EM, path: new Path() });
  const font = new Font({
    familyName: 'Xelto-Icons',
    styleName: 'Regular',
    unitsPerEm: EM,
    ascender: EM - BASELINE,
    descender: -BASELINE,
    glyphs: [blank, ...Object.entries(codes).map(([name, code]) => drawIcon(name, code))],
  });
  const data = new Uint8Array(font.toArrayBuffer());
  write('icons.otf', data);
  write('icons.woff2', await compress(data));
  writeFileSync(listFile, list);
}

const characters = (from: number, to: number): string =>
  String.fromCodePoint(...Array.from({ length: to - from + 1 }, (_, index) => from + index));

const text = `${characters(0x20, 0x7e)}${characters(0xa0, 0xff)}${characters(0x2000, 0x203f)}−€™←→↑↓`;
const arabic = characters(0x600, 0x6ff);
const smallFont = async (path: string, letters: string) =>
  subsetFont(read(path), letters, { targetFormat: 'woff2' });

await writeIcons();
for (const weight of ['Light', 'Medium', 'Bold']) {
  const body = await smallFont(`vazirmatn/fonts/ttf/Vazirmatn-${weight}.ttf`, text + arabic);
  write(`Vazirmatn-${weight}.woff2`, body);
}
const numbers = '@expo-google-fonts/oxanium/800ExtraBold/Oxanium_800ExtraBold.ttf';
write('Oxanium-ExtraBold.woff2', await smallFont(numbers, text));
