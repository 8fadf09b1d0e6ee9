/*
 * Provides the raised surface that the agenda's cards are built on. The general surface puts a
 * clipped decoration behind the children; the agenda's own adds padding, a minimum height that
 * follows the font scale, and the picture for rest or metric cards. Styles given by a card reach
 * the room inside, while its other view props go to the outermost view.
 */
import type { ReactNode } from 'react';
import {
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native';
import metricPicture from '#/assets/Images/calendar-events/metrics-v3.jpg';
import { NmView } from '#/design/surfaces/NmView';
import type { ThemeName } from '#/design/theme/tokens';
import { useLocale } from '#/locale/useLocale';
import { CalendarCardBackdrop, CalendarRestBackdrop } from './CardBackdrop';

/**
 * The height at font scale 1. A scale of 1.3 gives 140.4, rounded up to 141; a scale of 0.85, 0 or
 * none leaves it at 108.
 */
export const CALENDAR_CARD_HEIGHT = 108;

/** Cards begin higher for large text, and never lower for small text. */
export const calendarCardHeight = (fontScale?: number): number =>
  Math.ceil(CALENDAR_CARD_HEIGHT * Math.max(1, fontScale || 1));

/**
 * Shared by the surface, its face and the decoration, so that a picture is cut along the same
 * corners.
 */
const RADIUS = 20;

/** Where the lines of a card end, for what lies over it there. */
export const useCardEnd = () => (useLocale().isRtl ? styles.leftEnd : styles.rightEnd);

interface ActivityCardSurfaceProps extends ViewProps {
  theme: ThemeName;
  /** Drawn behind the children. */
  decoration?: ReactNode;
  entrance?: boolean;
  softEdges?: boolean;
  /** Of the room for the children. */
  style?: StyleProp<ViewStyle>;
}

/**
 * The face comes after the caller's style and therefore wins: a card can set padding and height,
 * but not the radius, border, background or position of the inner view. The decoration is rendered
 * before the children, so they are drawn over it.
 */
export function ActivityCardSurface({
  theme,
  children,
  style,
  decoration,
  entrance = false,
  softEdges = false,
  ...outer
}: ActivityCardSurfaceProps) {
  return (
    <View {...outer} style={styles.wide}>
      <NmView
        variant="raised"
        theme={theme}
        borderRadius={RADIUS}
        entrance={entrance}
        softEdges={softEdges}
        innerStyle={[style, styles.face]}
      >
        {decoration && (
          <View aria-hidden style={styles.decoration}>
            {decoration}
          </View>
        )}
        {children}
      </NmView>
    </View>
  );
}

interface AgendaSurfaceProps extends Omit<ActivityCardSurfaceProps, 'softEdges' | 'entrance'> {
  rest?: boolean;
  metric?: boolean;
}

/** A card of the agenda: all are equally high, but for those that have more to say. */
export function CalendarAgendaSurface({
  theme,
  style,
  decoration,
  rest = false,
  metric = false,
  ...card
}: AgendaSurfaceProps) {
  // Read through the hook, so cards grow as soon as the font scale of the window changes.
  const { fontScale } = useWindowDimensions();
  const dark = theme === 'dark';
  // The caller's style comes last and can replace padding and minimum height. With both rest and
  // metric set, the rest picture is chosen. Without a decoration or either flag a false value is
  // passed on, and the surface leaves out the decoration's view.
  return (
    <ActivityCardSurface
      {...card}
      theme={theme}
      softEdges
      style={[styles.agendaCard, { minHeight: calendarCardHeight(fontScale) }, style]}
      decoration={
        (decoration || rest || metric) && (
          <>
            {decoration}
            {rest && <CalendarRestBackdrop dark={dark} />}
            {metric && !rest && <CalendarCardBackdrop source={metricPicture} dark={dark} />}
          </>
        )
      }
    />
  );
}

/**
 * The decoration takes no touches, so it can fill the card without catching a press meant for the
 * children.
 */
const styles = StyleSheet.create({
  wide: { width: '100%' },
  face: {
    position: 'relative',
    borderRadius: RADIUS,
    borderWidth: 0,
    backgroundColor: 'transparent',
  },
  decoration: {
    ...StyleSheet.absoluteFill,
    borderRadius: RADIUS,
    overflow: 'hidden',
    pointerEvents: 'none',
  },
  leftEnd: { position: 'absolute', left: 8 },
  rightEnd: { position: 'absolute', right: 8 },
  agendaCard: { width: '100%', paddingVertical: 7, paddingHorizontal: 8 },
});
