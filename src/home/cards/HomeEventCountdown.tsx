/*
 * Picks the next event out of the given ones and shows its name, its date and the days left as one
 * pressable row, with an optional button below that leads to the whole list. nextHomeEvent does
 * the choosing, and where it finds nothing the card leaves no trace. The parent supplies the
 * events and the day to count from, and both presses go back to it through callbacks.
 */
import { StyleSheet, View } from 'react-native';
import type { CalendarEvent } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { formatDay, type ServerDay, serverDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { HomeOverviewSurface } from '../HomeOverviewSurface';
import { nextHomeEvent } from './nextHomeEvent';

interface HomeEventCountdownProps {
  events: readonly CalendarEvent[];
  /**
   * The day that the countdown starts from. It is passed in rather than read from the clock here,
   * so the count agrees with the day that the parent works with.
   */
  today: ServerDay;
  /**
   * Gets the whole event that is shown, not just its id.
   */
  onOpen: (event: CalendarEvent) => void;
  /** Leads to all events ahead, where there are more of them. */
  onList?: () => void;
}

/** How many days are left to the next event. */
export function HomeEventCountdown({ events, today, onOpen, onList }: HomeEventCountdownProps) {
  const theme = useXeltoTheme();
  const { row, textAlign } = useAppLayout();
  // Yields the event together with its distance in days, so the number and the event can't come
  // from different choices.
  const next = nextHomeEvent(events, today);
  // The hooks stand above this return because React needs them to run in the same order on every
  // render. With no event the list button goes too, even when onList is given.
  if (!next) return null;
  const { event, days } = next;
  // An empty name falls through to the title, and with neither the text is empty; the spoken label
  // then leaves it out, so it doesn't begin with a stray comma.
  const name = event.name || event.title || '';
  const small = [styles.small, { color: theme.textMuted, fontFamily: theme.fontRegular }];
  const date = formatDay(serverDay(event.event_date));
  // The spoken form of what the right-hand column shows. With 5 days left it is the sentence for
  // 5; on the day itself it says today, while the large figure still reads 0 with today beneath
  // it.
  const left =
    days === 0 ? t('calendar.today') : t('home.countdown.days', { count: days, countLabel: days });
  return (
    <HomeOverviewSurface testID="home-event-countdown">
      <PressTarget
        accessibilityLabel={[name, left].filter(Boolean).join(', ')}
        value={date}
        onPress={() => onOpen(event)}
        style={({ pressed }) => [row, styles.row, pressed && styles.pressed]}
      >
        <Icon name="ion/flag-outline" size={24} color={theme.accentText} />
        <View style={styles.words}>
          <DataText style={[small, { textAlign }]}>{t('home.countdown.title')}</DataText>
          <DataText
            numberOfLines={3}
            style={[styles.name, { color: theme.text, fontFamily: theme.fontBold, textAlign }]}
          >
            {name}
          </DataText>
          <DataText calendar style={[small, { textAlign }]}>
            {date}
          </DataText>
        </View>
        <View style={styles.left}>
          <DataText style={[styles.days, { color: theme.accentText }]}>{days}</DataText>
          <DataText style={small}>
            {t(days === 0 ? 'calendar.today' : 'home.countdown.remaining')}
          </DataText>
        </View>
      </PressTarget>
      {onList && (
        <DSButton
          variant="ghost"
          size="sm"
          label={t('native.nfe716882f28b')}
          onPress={onList}
          style={styles.list}
        />
      )}
    </HomeOverviewSurface>
  );
}

/**
 * The column with the number keeps at least 64, so the name doesn't shift much between one and two
 * digits; the words shrink and wrap in what remains.
 */
const styles = StyleSheet.create({
  row: { alignItems: 'center', justifyContent: 'flex-start', gap: 12, borderRadius: 12 },
  pressed: { opacity: 0.7 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  name: { fontSize: 16, lineHeight: 26 },
  small: { fontSize: 12, lineHeight: 20 },
  list: { alignSelf: 'center' },
  left: { alignItems: 'center', minWidth: 64 },
  days: { fontFamily: xeltoFonts.numberBold, fontSize: 32, lineHeight: 40 },
});
