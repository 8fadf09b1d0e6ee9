/*
 * Turns shadow records into React Native styles: the four shadow properties elsewhere, only an
 * elevation on Android. The neu helpers send fixed records through that switch, and the raised and
 * coloured ones weaken or drop the shadow while pressed. neumorphicShadow goes its own way: it
 * takes its colours from a theme and returns shadow properties and elevation together, without
 * asking for the platform.
 */
import { Platform, StyleSheet, type ViewStyle } from 'react-native';
import { dsColors } from './designTokens';
import type { XeltoTheme } from './tokens';

interface ShadowRecord {
  color: string;
  x: number;
  y: number;
  opacity: number;
  radius: number;
  /** Depth on Android, which casts one shadow of its own; without it none is cast there. */
  elevation?: number;
}

/**
 * Ignores the elevation; callers that want one add it themselves.
 */
const castShadow = ({ color, x, y, opacity, radius }: ShadowRecord): ViewStyle => ({
  shadowColor: color,
  shadowOffset: { width: x, height: y },
  shadowOpacity: opacity,
  shadowRadius: radius,
});

/**
 * The platform is read at each call, not at load. A record without an elevation gives an empty
 * style on Android, which leaves an elevation from an earlier style in place, whereas 0 would
 * override it.
 */
export function shadow(record: ShadowRecord): ViewStyle {
  if (Platform.OS !== 'android') return castShadow(record);
  return record.elevation === undefined ? {} : { elevation: record.elevation };
}

/** A shadow that goes while its control is pressed. */
const liftedShadow = (pressed: boolean, record: ShadowRecord): ViewStyle =>
  pressed ? (Platform.OS === 'android' ? { elevation: 0 } : {}) : shadow(record);

export const NEO_RAISED = ['#FFFFFF', '#EEF1F6', '#DDE2EB'] as const;
/**
 * Starts with the darkest tone, where the raised list starts with the lightest, so the light seems
 * to fall into the surface.
 */
export const NEO_PRESSED = ['#DDE2EB', '#EEF1F6', '#F3F5F9'] as const;
/**
 * One position for each of the three colours in the lists above; the lengths have to stay equal.
 */
export const NEO_LOCS = [0, 0.45, 1] as const;
export const NEO_INSET_BG = dsColors.surface0;

export const BRAND_SHADOW_COLORS = {
  primary: 'rgba(120,170,0,0.40)',
  secondary: 'rgba(120,170,0,0.40)',
  fab: 'rgba(120,170,0,0.40)',
  danger: 'rgba(200,65,30,0.38)',
} as const;

/**
 * Pressed, it gives elevation 0 on Android and an empty style elsewhere, so no part of the record
 * is used.
 */
export const neuColoredShadow = (color: string, pressed = false) =>
  liftedShadow(pressed, { color, x: 0, y: 6, opacity: 0.45, radius: 12, elevation: 8 });

/**
 * Unlike the coloured shadow, this one shrinks when pressed instead of going: the offset falls
 * from 5 to 1 and the opacity from 0.55 to 0.18.
 */
export const neuRaisedShadow = (pressed = false) =>
  shadow(
    pressed
      ? { color: '#A3B1C6', x: 1, y: 1, opacity: 0.18, radius: 2, elevation: 0 }
      : { color: '#A3B1C6', x: 5, y: 5, opacity: 0.55, radius: 12, elevation: 5 },
  );

/**
 * The same grey as #A3B1C6 (163, 177, 198) with its opacity inside the colour. Records that use it
 * therefore set opacity 1, since the two are multiplied.
 */
const SOFT_GREY = 'rgba(163,177,198,0.55)';

export const neuRaisedSmShadow = (pressed = false) =>
  shadow(
    pressed
      ? { color: SOFT_GREY, x: 1, y: 1, opacity: 1, radius: 1, elevation: 0 }
      : { color: SOFT_GREY, x: 2, y: 2, opacity: 1, radius: 2, elevation: 3 },
  );

/** An inset well is two nested views: the outer one takes the highlight, the inner one the shade. */
export const neuInsetHighlight = (_active?: boolean) =>
  shadow({ color: 'rgba(255,255,255,0.95)', x: -3, y: -3, opacity: 1, radius: 3 });

/**
 * Offset to the lower right, opposite to the highlight. Neither record has an elevation, so
 * Android gets an empty style from both.
 */
export const neuInsetShadow = (_active?: boolean) =>
  shadow({ color: SOFT_GREY, x: 3, y: 3, opacity: 1, radius: 3 });

export type NeumorphicKind = 'raised' | 'raisedSm' | 'raisedLg' | 'flat' | 'inset' | 'insetSm';

export function neumorphicShadow(theme: XeltoTheme, kind: NeumorphicKind = 'raised'): ViewStyle {
  if (kind === 'inset' || kind === 'insetSm') {
    // Insets are shown by a darker fill and a thin line instead of a shadow; the explicit 0 also
    // cancels an elevation from an earlier style.
    return {
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: theme.hairline,
      backgroundColor: theme.surfaceSunken,
      elevation: 0,
    };
  }
  // Colour and offset shared by the dark and light branches below, which add opacity and radius to
  // complete the record.
  const at = {
    color: theme.depthShadow,
    ...(kind === 'raisedSm' ? { x: 3, y: 3 } : { x: 6, y: 6 }),
  };
  // A black shadow hardly shows on a dark ground, so the border has to mark the edge here.
  if (theme.name === 'dark') {
    return {
      ...castShadow({ ...at, opacity: 0.15, radius: 12 }),
      elevation: 0,
      borderWidth: 1,
      borderColor: theme.glassBorder,
    };
  }
  return kind === 'raisedSm'
    ? { ...castShadow({ ...at, opacity: 0.28, radius: 7 }), elevation: 4 }
    : { ...castShadow({ ...at, opacity: 0.32, radius: 14 }), elevation: 7 };
}
