/**
 * Packs the page that designs pictures of workouts, src/workout/detail/share/editor, with its fonts
 * into src/assets/share-editor.json. Run `npx node scripts/buildShareEditor.ts` after a change there.
 */
import { createHash } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { Script } from 'node:vm';
import { rolldown } from 'rolldown';
import subsetFont from 'subset-font';

const root = resolve(import.meta.dirname, '..');
const editor = join(root, 'src/workout/detail/share/editor');

/** In a page these texts would end the script, or hide its end. */
export const inScriptElement = (script: string): string =>
  script.replace(/<\/(?=script)/gi, '<\\/').replaceAll('<!--', '<\\!--');

/**
 * Bundles the editor into one script that can stand inside a page's script element.
 */
async function script(): Promise<string> {
  const bundle = await rolldown({
    input: join(editor, 'main.ts'),
    platform: 'browser',
    resolve: { alias: { '#': join(root, 'src') } },
    transform: { target: 'es2022' },
  });
  // As a function that calls itself, the code needs no module loader and leaves no import or
  // export, which couldn't stand inside the `try` below.
  const { output } = await bundle.generate({ format: 'iife', minify: true });
  await bundle.close();
  // The chunk of the entry comes first.
  const [{ code }] = output;
  // The way out is the page's to offer: one that can't even begin must not stay.
  const leave = `ReactNativeWebView.postMessage('{"type":"close"}')`;
  // The escaping comes last, so that it covers the bundle and the way out alike.
  const js = inScriptElement(`try{${code.trim()}}catch{${leave}}`);
  // Compiles the script without running it. A syntax error stops the packing here; in the page,
  // the `catch` couldn't help, as a script that doesn't parse never starts.
  new Script(js);
  return js;
}

/**
 * `letters` is a function declaration, so it can be called above the place where it stands.
 */
const LATIN = `${letters(0x20, 0x7e)}${letters(0xa0, 0xff)}${letters(0x2010, 0x2026)}−`;
const ARABIC = `${letters(0x60c, 0x60c)}${letters(0x61b, 0x61f)}${letters(0x621, 0x63a)}${letters(0x640, 0x652)}\
${letters(0x660, 0x66c)}ٰپچژکگۀیە۰۱۲۳۴۵۶۷۸۹«»\u200c\u200d`;
/**
 * The last entry of each row is all the text that its font can still draw: a character missing
 * there falls back to another font. The styles ask for Vazirmatn by weight 800, though its file is
 * the bold one.
 */
const FONTS: [family: string, weight: number, file: string, letters: string][] = [
  ['Oxanium', 500, '@expo-google-fonts/oxanium/500Medium/Oxanium_500Medium.ttf', LATIN],
  ['Oxanium', 800, '@expo-google-fonts/oxanium/800ExtraBold/Oxanium_800ExtraBold.ttf', LATIN],
  ['Vazirmatn', 500, 'vazirmatn/fonts/ttf/Vazirmatn-Medium.ttf', ARABIC],
  ['Vazirmatn', 800, 'vazirmatn/fonts/ttf/Vazirmatn-Bold.ttf', ARABIC],
];

/**
 * Both ends count: 0x20 to 0x7e makes 95 characters, and 0x60c to 0x60c makes one.
 */
function letters(from: number, to: number): string {
  return String.fromCodePoint(...Array.from({ length: to - from + 1 }, (_, at) => from + at));
}

async function fonts(): Promise<string> {
  const rules = FONTS.map(async ([family, weight, file, shown]) => {
    const font = await subsetFont(readFileSync(join(root, 'node_modules', file)), shown, {
      targetFormat: 'woff2',
    });
    // Within the styles themselves, the font needs no file or request of its own.
    const source = `url(data:font/woff2;base64,${Buffer.from(font).toString('base64')})`;
    return `@font-face{font-family:${family};font-weight:${weight};src:${source}}`;
  });
  // `Promise.all` keeps the order of `FONTS` whichever font is ready first, so the same input
  // gives the same styles and revision.
  return (await Promise.all(rules)).join('');
}

export async function packShareEditor() {
  // The order matters, as later rules win over equal ones before them. Comments go first, then
  // each run of white space shrinks to one space, so that the last step has at most one to remove
  // on either side. Colons keep theirs: `a :hover` and `a:hover` mean different things.
  const styles = ['base', 'layout', 'choices', 'fields']
    .map((name) => readFileSync(join(editor, `styles/${name}.css`), 'utf8'))
    .join('')
    .replace(/\/\*.*?\*\//gs, '')
    .replace(/\s+/g, ' ')
    .replace(/ ?([{};,]) ?/g, '$1');
  const js = await script();
  const css = (await fonts()) + styles.trim();
  // Taken over script and styles, fonts included, so the revision changes as soon as one of them
  // does.
  return { revision: createHash('sha256').update(js).update(css).digest('hex'), css, js };
}

// Importing `packShareEditor` elsewhere writes nothing; only a direct run does.
if (import.meta.main) {
  const packed = await packShareEditor();
  const text = `${JSON.stringify(packed)}\n`;
  writeFileSync(join(root, 'src/assets/share-editor.json'), text);
  console.log(
    `share-editor.json: ${text.length} characters, of them ${packed.js.length} of script`,
  );
}
