import { Oxanium_800ExtraBold } from '@expo-google-fonts/oxanium/800ExtraBold';
import { loadAsync } from 'expo-font';
import bold from 'vazirmatn/fonts/ttf/Vazirmatn-Bold.ttf';
import light from 'vazirmatn/fonts/ttf/Vazirmatn-Light.ttf';
import medium from 'vazirmatn/fonts/ttf/Vazirmatn-Medium.ttf';
import icons from '#/assets/fonts/icons.otf';

/** The family of digits and Latin words. */
export const NUMBER_FONT: string = 'Oxanium-ExtraBold';
export const ICON_FONT = 'Xelto-Icons';

/** Completes when texts can be drawn in the app's fonts. */
export async function loadFonts(): Promise<void> {
  await loadAsync({
    'IRANSansX-Light': light,
    'IRANSansX-Medium': medium,
    'IRANSansX-Bold': bold,
    [NUMBER_FONT]: Oxanium_800ExtraBold,
    [ICON_FONT]: icons,
  });
}

/** Pages inside the app draw texts with the phone's own fonts. */
export const webViewFontCss = async (): Promise<string> => '';
