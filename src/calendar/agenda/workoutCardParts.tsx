/*
 * Holds the pieces from which workout cards are put together: the tint behind them, the sport tile
 * with its badge, the lines of the comparison and the two actions. The pieces keep no state of
 * their own and draw what the item says. Badge and spoken label come from one table, looked up by
 * the item's status, so what is seen and what is heard agree.
 */
import { cloneElement, isValidElement, type ReactElement, type ReactNode } from 'react';
import { Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import playPicture from '#/assets/Images/workout-play-outlined.png';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import type { XeltoTheme } from '#/design/theme/tokens';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Gradient } from '#/platform/Gradient';
import {
  type CalendarCardItem,
  type CalendarWorkoutStatus,
  statusOf,
  workoutSessionTint,
} from './workoutCardItem';

interface PartProps {
  item: CalendarCardItem;
  theme: XeltoTheme;
}

/** Falls from the corner where the lines begin. */
export function StatusTint({ item }: Pick<PartProps, 'item'>) {
  const { isRtl } = useLocale();
  // Only done workouts get the completed tint; missed, pending and future ones share the other.
  const tint = workoutSessionTint[statusOf(item) === 'done' ? 'completed' : 'planned'];
  return (
    <Gradient
      aria-hidden
      colors={[tint, 'transparent']}
      style={[styles.tint, isRtl && styles.mirrored]}
    />
  );
}

/**
 * Icon, the theme's key for its colour, and text key, in this order; the readers below pick them
 * by position. The Record type makes the compiler ask for a row when a status is added.
 */
const badges: Record<CalendarWorkoutStatus, [IconName, keyof XeltoTheme, TextKey]> = {
  done: ['ion/checkmark-circle-outline', 'successText', 'calendarStatusParity.done'],
  missed: ['ion/close-circle-outline', 'errorText', 'calendarStatusParity.missed'],
  pending: ['ion/help-circle-outline', 'textMuted', 'workoutOutcome.pending'],
  future: ['ion/time-outline', 'textMuted', 'calendarStatusParity.future'],
};

/** "Done", "Missed" and the like, which the card's badge shows. */
export const statusLabel = (item: CalendarCardItem): string => t(badges[statusOf(item)][2]);

interface SportTileProps extends PartProps {
  /** Without one the icon keeps its own. */
  iconColor?: string;
  /**
   * Whether the status stands on the tile's corner.
   */
  badge: boolean;
  /**
   * Gives the tile its size and surface, since the tile's own style only centres the icon.
   */
  style: StyleProp<ViewStyle>;
}

export function SportTile({ item, theme, iconColor, badge, style }: SportTileProps) {
  // The colour is a key of the theme and not a colour yet; it is looked up where the badge is
  // drawn.
  const [icon, color] = badges[statusOf(item)];
  return (
    <View style={[styles.tile, style]}>
      {recoloured(item.icon, iconColor)}
      {badge && (
        <View style={[styles.badge, { backgroundColor: theme.surfaceRaised }]}>
          <Icon name={icon} size={12} color={theme[color]} />
        </View>
      )}
    </View>
  );
}

/**
 * Elements can't be changed in place, so a copy gets the colour. Anything that is not an element,
 * such as a string or null, comes back as it is, and so does every icon when no colour is given.
 */
const recoloured = (icon: ReactNode, color: string | undefined): ReactNode =>
  color && isValidElement(icon)
    ? cloneElement(icon as ReactElement<{ color?: string }>, { color })
    : icon;

/** The plan beside the result, and what the athlete reported. */
export function ComparisonLines({ item, theme }: PartProps) {
  // The first line is the plan and is muted; what follows is the result and stands out in the full
  // text colour.
  return item.resultComparison?.map((line, at) => (
    <DataText
      key={line}
      numberOfLines={1}
      style={[styles.small, { color: at === 0 ? theme.textMuted : theme.text }]}
    >
      {line}
    </DataText>
  ));
}

/**
 * Without a handler the box is disabled but still shows whether the workout is ticked. While a
 * tick is being stored it is faded and reported as busy.
 */
export function CompletionBox({ item, theme }: PartProps) {
  // The defaults give the checkbox a definite state when the item leaves these out.
  const { onComplete, completing = false, completionChecked = false } = item;
  // The dark theme ticks in the brand's colour, the others in that for success.
  const ticked = theme.name === 'dark' ? brandAction.background : theme.successText;
  return (
    <PressTarget
      accessibilityRole="checkbox"
      accessibilityLabel={t('workoutOutcome.quick')}
      checked={completionChecked}
      busy={completing}
      disabled={!onComplete}
      onPress={onComplete}
      style={({ pressed }) => [styles.action, (pressed || completing) && styles.faded]}
    >
      <Icon
        name={completionChecked ? 'ion/checkbox' : 'ion/square-outline'}
        size={21}
        color={completionChecked ? ticked : theme.text}
      />
    </PressTarget>
  );
}

interface PlayButtonProps extends PartProps {
  /** On a disc of its own. */
  disc?: boolean;
}

/**
 * One button in two forms: a bare picture the size of the other actions, or a filled disc. The
 * form also decides the spoken label, the picture's tint and how far a press fades it.
 */
export function PlayButton({ item, theme, disc = false }: PlayButtonProps) {
  return (
    <PressTarget
      accessibilityLabel={t(disc ? 'structuredWorkout.play' : 'calendar.agenda.start')}
      onPress={item.onPlay}
      style={({ pressed }) => [
        disc ? [styles.disc, { backgroundColor: theme.accent }] : styles.action,
        pressed && { opacity: disc ? 0.7 : 0.65 },
      ]}
    >
      <Image
        source={playPicture}
        tintColor={disc ? theme.onAccent : theme.text}
        style={styles.play}
      />
    </PressTarget>
  );
}

/** What every action on a card takes of its width. */
export const ACTION_SIZE = 44;

/**
 * The tint ignores touches, so that it doesn't take presses meant for the card. Minimum sizes
 * repeat the sizes, which keeps a narrow row from squeezing an action. The badge hangs 3 over the
 * tile's edge and, at 14, leaves 1 around its icon of 12.
 */
const styles = StyleSheet.create({
  tint: { ...StyleSheet.absoluteFill, borderRadius: 20, pointerEvents: 'none' },
  mirrored: { transform: [{ scaleX: -1 }] },
  tile: { alignItems: 'center', justifyContent: 'center' },
  badge: {
    position: 'absolute',
    left: -3,
    bottom: -3,
    width: 14,
    height: 14,
    borderRadius: 7,
    alignItems: 'center',
    justifyContent: 'center',
  },
  small: { fontSize: 11 },
  action: {
    width: ACTION_SIZE,
    minWidth: ACTION_SIZE,
    height: ACTION_SIZE,
    minHeight: ACTION_SIZE,
  },
  faded: { opacity: 0.55 },
  disc: { width: 46, minWidth: 46, height: 46, minHeight: 46, borderRadius: 23 },
  play: { width: 32, height: 32 },
});
