/*
 * Lays the form orb over a picture that fades into the colour of the page, with the date in an
 * upper corner. The figures pass through serverNumber on their way to the orb and its spoken
 * value, and a press on the orb is handed to the parent. All sizes follow from the window's width,
 * held between fixed bounds, and the layers are stacked by their order: picture, lower fade, date,
 * orb.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import artwork from '#/assets/Images/home/dashboard-v1.webp';
import type { Numeric } from '#/backend/types';
import { FormOrb, formOrbFigures } from '#/charts/render/orb/FormOrb';
import { besideContent, useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { OtaImage } from '#/design/surfaces/OtaImage';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { Gradient } from '#/platform/Gradient';
import { serverNumber } from '#/workout-model/numbers';

/**
 * Used three times, for the frame of the artwork, for the picture in it and for the top of the
 * lower fade. They must stay equal, or a seam shows where the picture ends.
 */
const ARTWORK_HEIGHT = 280;

interface HomeFormHeroProps {
  /**
   * May be missing or null and is converted before use, while ctl goes on as it came; the orb and
   * the text that describes it get the same pair.
   */
  tsb?: Numeric | null;
  ctl?: Numeric | null;
  /** The day that the figures are of, as it is shown. */
  date: string;
  /** The home is seen. */
  active?: boolean;
  onPress: () => void;
}

/** The top of an athlete's home: what today's body has to give. */
export function HomeFormHero({ tsb, ctl, date, active = true, onPress }: HomeFormHeroProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  const { width } = useWindowDimensions();
  // 48 is kept free of the window's width. At 390 the share is 187, raised to 248; at 700 it is
  // 336, cut to 280; at 280 the outer limit wins and gives 232.
  const size = Math.min(width - 48, clamp(0.48 * width, 248, 280));
  // The picture goes on beside the column of the cards.
  const beside = -besideContent(width);
  // Negative offsets, so the picture and the lower fade reach past both sides of the column by the
  // same amount.
  const across = { left: beside, right: beside };
  // Must stay a six-digit hex colour, because two digits of opacity are appended to it in the
  // gradient. The same holds for theme.surface, which gets 00 appended in the lower fade.
  const haze = theme.name === 'dark' ? '#2B2B2B' : '#E8ECF2';
  // The height stays between 304 and 340, so it exceeds the 280 of the picture on any width: at
  // 390 it is 304, at 560 about 325.
  return (
    <View testID="home-form-hero" style={[styles.hero, { height: clamp(0.58 * width, 304, 340) }]}>
      <View aria-hidden style={[styles.artwork, across]}>
        <OtaImage
          source={artwork}
          otaAssetPath="drawable-mdpi/src_assets_images_home_dashboardv1.webp"
          resizeMode="cover"
          style={styles.picture}
        />
        <Gradient
          direction="down"
          colors={[`${haze}22`, `${haze}00`, theme.surface]}
          stops={[0, 0.3, 1]}
          style={StyleSheet.absoluteFill}
        />
      </View>
      <Gradient
        aria-hidden
        direction="down"
        colors={[theme.surface, `${theme.surface}00`]}
        style={[styles.edge, across]}
      />
      <DataText
        calendar
        style={[
          styles.date,
          textAlign === 'right' ? styles.atRight : styles.atLeft,
          {
            color: theme.text,
            backgroundColor: theme.surfaceRaised,
            fontFamily: theme.fontRegular,
          },
        ]}
      >
        {date}
      </DataText>
      <PressTarget
        accessibilityLabel={t('home.formHero.capacityDetails')}
        value={formOrbFigures(serverNumber(tsb), ctl)}
        onPress={onPress}
        style={({ pressed }) => pressed && styles.pressed}
      >
        <FormOrb aria-hidden value={serverNumber(tsb)} fitness={ctl} size={size} active={active} />
      </PressTarget>
    </View>
  );
}

/**
 * The lower fade runs from 280 to 376, which is 36 to 72 beyond the foot of the hero. It starts in
 * the solid surface colour in which the gradient over the picture ends, so the two meet without an
 * edge.
 */
const styles = StyleSheet.create({
  // From one edge of the screen to the other.
  hero: { marginHorizontal: -16, alignItems: 'center', justifyContent: 'flex-end' },
  artwork: { position: 'absolute', top: 0, height: ARTWORK_HEIGHT },
  // Behind the first card, so that the picture ends nowhere.
  edge: { position: 'absolute', top: ARTWORK_HEIGHT, height: 96 },
  picture: { width: '100%', height: ARTWORK_HEIGHT },
  date: {
    position: 'absolute',
    top: 12,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 8,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 20,
  },
  atLeft: { left: 12 },
  atRight: { right: 12 },
  pressed: { opacity: 0.88 },
});
