import icons from '#/assets/fonts/icons.woff2';
import numbers from '#/assets/fonts/Oxanium-ExtraBold.woff2';
import bold from '#/assets/fonts/Vazirmatn-Bold.woff2';
import light from '#/assets/fonts/Vazirmatn-Light.woff2';
import medium from '#/assets/fonts/Vazirmatn-Medium.woff2';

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
