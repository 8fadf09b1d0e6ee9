import type { ReactNode } from 'react';
import {
  type ImageSourcePropType,
  type StyleProp,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { besideContent } from '../layout';
import { dsSpacing } from '../theme/designTokens';
import type { ThemeName } from '../theme/tokens';
import { SectionArtwork, type SectionId } from './SectionArtwork';

/** How high the artwork is, and how far the content reaches up into it. */
export const sectionHeroLayout = {
  regular: { height: 200, overlap: dsSpacing[12] },
  compact: { height: 128, overlap: dsSpacing[12] },
  annual: { height: 96, overlap: dsSpacing[10] },
} as const;

type HeroSize = keyof typeof sectionHeroLayout;

interface SectionHeroProps {
  section?: SectionId;
  artworkSource?: ImageSourcePropType;
  artworkPosition?: 'center' | 'top';
  /** Turns the picture round, so that its subject stands clear of the words. */
  artworkMirrored?: boolean;
  size?: HeroSize;
  /** The page colour that the artwork fades into: # and six digits, or it doesn't fade. */
  backgroundColor?: string;
  themeMode?: ThemeName;
  /** Reaches to the sides of the screen, while the content keeps its place. */
  wide?: boolean;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
}

/** What a page leaves free beside its content. */
const PAGE_SIDE = dsSpacing[4];

const usualSize: Partial<Record<SectionId, HeroSize>> = {
  'annual-plan': 'annual',
  'workout-builder': 'compact',
  'ai-assistant': 'compact',
};

/** A band of artwork that fades into the page, with the section's first content over its edge. */
export function SectionHero({
  section,
  artworkSource,
  artworkPosition,
  artworkMirrored,
  size,
  backgroundColor,
  themeMode,
  wide = false,
  children,
  style,
  contentStyle,
}: SectionHeroProps) {
  const side = PAGE_SIDE + besideContent(useWindowDimensions().width);
  if (!section) return children;
  const { height, overlap } = sectionHeroLayout[size ?? usualSize[section] ?? 'regular'];
  return (
    <View
      testID={`section-hero-${section}`}
      style={[
        { flexShrink: 0, paddingTop: height - overlap },
        wide && { marginHorizontal: -side },
        style,
      ]}
    >
      <SectionArtwork
        section={section}
        source={artworkSource}
        imagePosition={artworkPosition}
        mirrored={artworkMirrored}
        height={height}
        backgroundColor={backgroundColor}
        themeMode={themeMode}
      />
      <View style={[wide && { paddingHorizontal: side }, contentStyle]}>{children}</View>
    </View>
  );
}
