import icons from '#/assets/fonts/icons.woff2';
import numbers from '#/assets/fonts/Oxanium-ExtraBold.woff2';
import bold from '#/assets/fonts/Vazirmatn-Bold.woff2';
import light from '#/assets/fonts/Vazirmatn-Light.woff2';
import medium from '#/assets/fonts/Vazirmatn-Medium.woff2';
import { toBase64 } from './base64';

export const NUMBER_FONT: string = 'Oxanium';
export const ICON_FONT = 'Xelto-Icons';

/** One file serves every weight that a style names, so that none is thickened by the browser. */
function addFont(family: string, file: string, display: FontDisplay): FontFace {
  const font = new FontFace(family, `url(${file})`, { weight: '1 1000', display });
  document.fonts.add(font);
  return font;
}

/** Texts don't wait for their fonts: they are drawn at once and change over when these arrive. */
export async function loadFonts(): Promise<void> {
  addFont('IRANSansX-Light', light, 'swap');
  const early = [
    addFont('IRANSansX-Medium', medium, 'swap'),
    addFont('IRANSansX-Bold', bold, 'swap'),
    addFont(NUMBER_FONT, numbers, 'swap'),
    addFont(ICON_FONT, icons, 'block'),
  ];
  for (const font of early) font.load().catch(() => undefined);
}

async function asData(file: string): Promise<string> {
  const bytes = new Uint8Array(await (await fetch(file)).arrayBuffer());
  return `url(data:font/woff2;base64,${toBase64(bytes)})`;
}

let faces: Promise<string> | undefined;

/**
 * The fonts as a style sheet for pages inside the app, which may load none themselves. Numbers and
 * Latin letters have a family of their own: it stands before the other one.
 */
export function webViewFontCss(): Promise<string> {
  faces ??= Promise.all([numbers, medium, bold].map(asData)).then(
    ([number, text, strong]) =>
      `@font-face{font-family:"XELTO Numbers";font-weight:100 900;src:${number};unicode-range:${NUMBER_LETTERS}}` +
      `@font-face{font-family:IRANSansX;font-weight:100 599;src:${text}}` +
      `@font-face{font-family:IRANSansX;font-weight:600 900;src:${strong}}`,
  );
  // Without a line the next page tries again.
  faces.catch(() => (faces = undefined));
  return faces;
}

const NUMBER_LETTERS = 'U+0-7F,U+B0-B1,U+D7,U+F7,U+66A-66C,U+2212';
