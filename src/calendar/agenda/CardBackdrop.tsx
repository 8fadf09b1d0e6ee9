/*
 * Paints the background of a card: a plain colour, a picture at the end of the lines and a
 * gradient over the picture. The view measures itself first, since the picture's place depends on
 * the card's height and width. Picture and gradient share one box, so the fade covers exactly the
 * picture. The whole is hidden from screen readers and lets touches through.
 */
import { useState } from 'react';
import { Image, type ImageSourcePropType, StyleSheet, View } from 'react-native';
import restPicture from '#/assets/Images/calendar-events/rest-v3.jpg';
import { useLocale } from '#/locale/useLocale';
import { Gradient } from '#/platform/Gradient';

/** The picture's width for each point of its height. */
export const CALENDAR_CARD_ART_ASPECT_RATIO = 3;
export const CALENDAR_CARD_ART_BLUR_RADIUS = 0;

/**
 * The tint ends in an alpha value and lets the picture show through. The background is opaque and
 * also colours the whole view, so the picture's inner edge disappears into it.
 */
const looks = {
  dark: { background: '#151D26', tint: '#17272066', opacity: 0.64 },
  light: { background: '#EDF2F4', tint: '#E8F2ED26', opacity: 0.5 },
} as const;

interface CardBackdropProps {
  source?: ImageSourcePropType;
  dark: boolean;
  opacity?: number;
  blurRadius?: number;
}

/** Fills a card: a picture at the end of its lines, fading towards their beginning. */
export function CalendarCardBackdrop({
  source,
  dark,
  opacity,
  blurRadius = CALENDAR_CARD_ART_BLUR_RADIUS,
}: CardBackdropProps) {
  const { isRtl } = useLocale();
  // Zero until the first layout, and the picture waits for a real size.
  const [size, setSize] = useState({ width: 0, height: 0 });
  const look = looks[dark ? 'dark' : 'light'];
  // A card 350 wide and 108 high gets a picture 324 wide, at left 26, or at 0 from right to left.
  // On a card narrower than 324 the left becomes negative and the overflow is cut off.
  const artWidth = size.height * CALENDAR_CARD_ART_ASPECT_RATIO;
  const place = {
    height: size.height,
    width: artWidth,
    left: isRtl ? 0 : size.width - artWidth,
  };
  // In the order for right to left: the tint lies at the left edge, where the picture ends the
  // line. For left to right it is turned round, so the opaque end is again next to the text.
  const fade = [look.tint, look.background];
  // An unchanged size returns the old object, which spares a render after a layout that moved
  // nothing.
  return (
    <View
      aria-hidden
      onLayout={({ nativeEvent: { layout } }) =>
        setSize((before) =>
          before.width === layout.width && before.height === layout.height
            ? before
            : { width: layout.width, height: layout.height },
        )
      }
      style={[styles.backdrop, { backgroundColor: look.background }]}
    >
      {source && size.width > 0 && size.height > 0 && (
        <Image
          source={source}
          resizeMode="stretch"
          fadeDuration={0}
          blurRadius={Math.max(0, blurRadius)}
          style={[
            styles.art,
            place,
            { opacity: opacity ?? look.opacity },
            // The pictures look towards the right: in both directions they face the text.
            !isRtl && styles.mirrored,
          ]}
        />
      )}
      <Gradient
        direction="right"
        colors={isRtl ? fade : [...fade].reverse()}
        style={[styles.art, place]}
      />
    </View>
  );
}

export const CalendarRestBackdrop = ({ dark }: { dark: boolean }) => (
  <CalendarCardBackdrop source={restPicture} dark={dark} />
);

const styles = StyleSheet.create({
  backdrop: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  art: { position: 'absolute', top: 0 },
  mirrored: { transform: [{ scaleX: -1 }] },
});
