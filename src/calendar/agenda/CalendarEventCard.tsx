/*
 * Draws a race as a card with a picture, its name and a status line, and offers further actions
 * beside it. The status is worked out by statusOf from the reported participation and, where none
 * is reported, from whether the day is still ahead. The card reads no clock: the caller passes
 * future and untilEvent and has to render it again when the day changes. A press and a long press
 * are handed back to the caller unchanged.
 */
import { StyleSheet, View } from 'react-native';
import type { CalendarEvent } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { ControlsOf, PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { CalendarCardBackdrop } from './CardBackdrop';
import { CalendarAgendaSurface } from './CardSurface';
import { calendarEventArtKind } from './eventArt';
import { calendarEventArtSources } from './eventPictures';
import { MoreActions } from './MoreActions';

interface CalendarEventCardProps {
  event: CalendarEvent;
  /** The event's day is still to come. */
  future: boolean;
  /** What stands in place of a report until then. */
  untilEvent: string;
  themeMode: ThemeName;
  onPress?: () => void;
  /**
   * Serves both the long press on the card and the separate button for more actions, so the two
   * lead to the same place. Callers leave it out for users who may not change the event.
   */
  onLongPress?: () => void;
}

/** A race of the day: what became of it, or how long it is until then. */
export function CalendarEventCard({
  event,
  future,
  untilEvent,
  themeMode,
  onPress,
  onLongPress,
}: CalendarEventCardProps) {
  const theme = useXeltoTheme(themeMode);
  const { row } = useAppLayout();
  // The colours are passed in because statusOf is a plain function and cannot use the theme hook.
  // The resulting colour goes to the icon; the words beside it stay muted in all cases.
  const { text, icon, color } = statusOf(event, future, untilEvent, {
    done: brandAction.background,
    failed: theme.errorText,
    open: theme.textMuted,
  });
  // The button for more actions lies next to the press target and not inside it, so it can be
  // reached as a control of its own. The card is announced as one phrase, such as "Event: Race: 1
  // day to go"; a missing name is dropped from it without leaving a stray colon.
  return (
    <View style={styles.event}>
      <PressTarget
        accessibilityLabel={[t('fab.event'), event.name, text].filter(Boolean).join(': ')}
        onPress={onPress}
        onLongPress={onLongPress}
        style={({ pressed }) => [styles.target, pressed && styles.pressed]}
      >
        <CalendarAgendaSurface
          testID="calendar-agenda-event-card"
          theme={themeMode}
          style={styles.card}
          decoration={
            <CalendarCardBackdrop
              source={calendarEventArtSources[calendarEventArtKind(event)]}
              dark={theme.name === 'dark'}
            />
          }
        >
          <View style={[styles.row, row]}>
            <View style={[styles.badge, row, { backgroundColor: theme.control }]}>
              <Icon name="ion/calendar-outline" size={14} color={theme.textMuted} />
              <DataText
                style={{ fontFamily: theme.fontBold, fontSize: 11, color: theme.textMuted }}
              >
                {t('fab.event')}
              </DataText>
            </View>
          </View>
          <DataText
            numberOfLines={1}
            style={[styles.name, { fontFamily: theme.fontBold, color: theme.text }]}
          >
            {event.name ?? ''}
          </DataText>
          <View style={[styles.row, row]}>
            <Icon name={icon} size={14} color={color} />
            <DataText
              style={{ fontFamily: theme.fontRegular, fontSize: 12, color: theme.textMuted }}
            >
              {text}
            </DataText>
          </View>
        </CalendarAgendaSurface>
      </PressTarget>
      <ControlsOf value={event.name ?? ''}>
        <MoreActions themeMode={themeMode} onPress={onLongPress} />
      </ControlsOf>
    </View>
  );
}

interface Status {
  text: string;
  icon: IconName;
  /**
   * Applies to the icon, not to the text.
   */
  color: string;
}

/**
 * A report takes precedence over the date: future and untilEvent matter just when the
 * participation is neither of the two known values.
 */
function statusOf(
  { participation_status: status }: CalendarEvent,
  future: boolean,
  untilEvent: string,
  colors: { done: string; failed: string; open: string },
): Status {
  switch (status) {
    case 'participated':
      return {
        text: t('eventOutcome.participated'),
        icon: 'ion/checkmark-circle-outline',
        color: colors.done,
      };
    case 'did_not_participate':
      return {
        text: t('eventOutcome.did_not_participate'),
        icon: 'ion/close-circle-outline',
        color: colors.failed,
      };
    // Also catches a missing status and values not known here. A race today comes with future set
    // and shows untilEvent; from the next day on the same race shows that nothing was reported.
    default:
      return future
        ? { text: untilEvent, icon: 'ion/time-outline', color: colors.open }
        : { text: t('eventOutcome.unknown'), icon: 'ion/help-circle-outline', color: colors.open };
  }
}

/**
 * The space of 8 below the card equals the gap in the stack of workouts, and the margins of the
 * list around the cards count on it. A change here has to be made there as well.
 */
const styles = StyleSheet.create({
  event: { marginBottom: 8 },
  target: { alignItems: 'stretch', borderRadius: 20 },
  pressed: { opacity: 0.88 },
  card: { padding: 8, justifyContent: 'space-between' },
  row: { alignItems: 'center', gap: 6 },
  badge: {
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 8,
  },
  name: { fontSize: 15 },
});
