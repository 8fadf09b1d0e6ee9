/*
 * Draws a section's decorative picture as a band across the top of its parent, fading into the
 * page below. A section id picks the picture, its anchor and its faintness from one table; the
 * picture's size and the measured band then give its place. The band's width comes from layout and
 * is 0 at first, so the picture is placed again once that is known. Native platforms lay a
 * gradient of the page colour over the picture, while browsers mask the band itself; both follow
 * the same fade.
 */
import { useState } from 'react';
import {
  Image,
  type ImageSourcePropType,
  Platform,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import connections from '#/assets/Images/connections-devices-v2.webp';
import dashboard from '#/assets/Images/home/dashboard-v1.webp';
import aiAssistant from '#/assets/Images/section-heroes/ai-assistant-v1.webp';
import annualPlan from '#/assets/Images/section-heroes/annual-plan-v1.webp';
import charts from '#/assets/Images/section-heroes/charts-v1.webp';
import comparison from '#/assets/Images/section-heroes/comparison-v1.webp';
import library from '#/assets/Images/section-heroes/library-v1.webp';
import notifications from '#/assets/Images/section-heroes/notifications-v1.webp';
import workoutBuilder from '#/assets/Images/section-heroes/workout-builder-v1.webp';
import { Gradient } from '#/platform/Gradient';
import { useXeltoTheme } from '../theme/provider';
import type { ThemeName } from '../theme/tokens';
import { withOpacity } from '../theme/withAlpha';
import { OtaImage } from './OtaImage';

interface Artwork {
  picture: ImageSourcePropType;
  otaPath?: string;
  /** Which part of a picture taller than its band is seen: 0 keeps its top, 1 its bottom. */
  anchor?: number;
  faint?: boolean;
}

const artworks = {
  connections: {
    picture: connections,
    otaPath: 'drawable-mdpi/src_assets_images_connectionsdevicesv2.png',
  },
  dashboard: { picture: dashboard },
  charts: { picture: charts },
  comparison: { picture: comparison },
  'annual-plan': { picture: annualPlan, anchor: 0.45 },
  library: { picture: library },
  'workout-builder': { picture: workoutBuilder },
  'ai-assistant': { picture: aiAssistant, anchor: 0.4, faint: true },
  notifications: { picture: notifications },
} satisfies Record<string, Artwork>;

export type SectionId = keyof typeof artworks;

interface SectionArtworkProps {
  section: SectionId;
  /** Shown in place of the section's own picture. */
  source?: ImageSourcePropType;
  imagePosition?: 'center' | 'top';
  mirrored?: boolean;
  height: number;
  /** The page colour that the picture fades into. */
  backgroundColor?: string;
  themeMode?: ThemeName;
}

/** What a picture reports about itself; browsers and broken pictures may not know. */
function pictureSize(source: ImageSourcePropType): { width: number; height: number } {
  // A number stands for a bundled picture and has to be looked up first; of a list, the first
  // entry counts.
  const size = typeof source === 'number' ? Image.resolveAssetSource?.(source) : source;
  const { width, height } = (Array.isArray(size) ? size[0] : size) ?? {};
  // A zero counts as unknown too, since coverBand divides by both numbers.
  return width && height ? { width, height } : { width: 1672, height: 941 };
}

/** The size at which a picture covers its band, and where it lies in it. */
export function coverBand(
  band: { width: number; height: number },
  picture: { width: number; height: number },
  anchor: number,
) {
  // The larger ratio fills both directions and the excess is cut off: 1672 by 941 in a band of 390
  // by 200 takes 390 / 1672, about 0.233, and becomes 390 by about 219. With an anchor of 0.4
  // about 8 of the spare 19 lie above the band.
  const factor = Math.max(band.width / picture.width, band.height / picture.height);
  const width = picture.width * factor;
  const height = picture.height * factor;
  return { width, height, left: (band.width - width) / 2, top: (band.height - height) * anchor };
}

/** How far the page covers the artwork, from its top to its bottom. */
interface Fade {
  cover: number[];
  stops: number[];
}

/** The page colour laid over the artwork; only a plain colour can fade. */
export function fadeColors(page: string, { cover, stops }: Fade) {
  // One part that withOpacity has no answer for drops the whole gradient, and the picture is then
  // drawn without a veil.
  const colors = cover.map((part) => withOpacity(page, part));
  return colors.every((colour) => colour !== undefined) ? { colors, stops } : undefined;
}

/** Browsers fade the artwork itself, whatever lies behind it. */
const fadeMask = ({ cover, stops }: Fade) => {
  // A mask keeps what is opaque, so the cover is turned round: 0.12 at stop 0 becomes an alpha of
  // 0.88 at 0%, and 1 at stop 1 becomes 0 at 100%.
  const steps = cover.map((part, index) => `rgba(0,0,0,${1 - part}) ${(stops[index] ?? 1) * 100}%`);
  return { maskImage: `linear-gradient(${steps.join(', ')})` } as ViewStyle;
};

export function SectionArtwork({
  section,
  source,
  imagePosition = 'center',
  mirrored = false,
  height,
  backgroundColor,
  themeMode,
}: SectionArtworkProps) {
  const theme = useXeltoTheme(themeMode);
  const [width, setWidth] = useState(0);
  const artwork: Artwork = artworks[section];
  const picture = source ?? artwork.picture;
  // The position counts only for a picture handed in; the section's own one goes by its anchor.
  const top = Boolean(source) && imagePosition === 'top';
  // A handed-in picture that isn't set to the top just fills the band's box, so neither its size
  // nor the measured width is needed.
  const place =
    source && !top
      ? { width: '100%' as const, height, left: 0, top: 0 }
      : coverBand({ width, height }, pictureSize(picture), artwork.anchor ?? 0);
  const fade = artwork.faint
    ? { cover: [0, 1], stops: [0, 1] }
    : { cover: [0.12, 0, 1], stops: [0, top ? 0.65 : 0.4, 1] };
  const web = Platform.OS === 'web';
  const veil = web ? undefined : fadeColors(backgroundColor ?? theme.surface, fade);
  return (
    <View
      aria-hidden
      testID={`section-artwork-${section}`}
      onLayout={(event) => setWidth(event.nativeEvent.layout.width)}
      style={[styles.band, { height, opacity: artwork.faint ? 0.32 : 1 }, web && fadeMask(fade)]}
    >
      <OtaImage
        source={picture}
        otaAssetPath={artwork.otaPath}
        fadeDuration={0}
        style={[styles.picture, place, mirrored && styles.mirrored]}
      />
      {veil && <Gradient {...veil} direction="down" style={StyleSheet.absoluteFill} />}
    </View>
  );
}

const styles = StyleSheet.create({
  band: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    overflow: 'hidden',
    pointerEvents: 'none',
  },
  picture: { position: 'absolute' },
  mirrored: { transform: [{ scaleX: -1 }] },
});
