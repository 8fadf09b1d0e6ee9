/*
 * Lists a coach's athletes, with today's state beside each and a search field once the roster is
 * long. The athletes come from the store and their state from a separate read, and the two meet by
 * id when a row is drawn. The roster is first put in an order that holds still between refreshes,
 * then filtered, then handed to the list. Opening an athlete goes through goOnWithAthlete, which
 * gets the navigation as a callback instead of having it happen at once.
 */
import { useIsFocused } from '@react-navigation/native';
import { useCallback, useMemo, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { useAppSelector } from '#/backend/store/store';
import type { Athlete } from '#/backend/types';
import { contentColumn } from '#/design/layout';
import { EnterOnce, useIsKept } from '#/design/motion/cardEntrance';
import { RefreshableScrollView } from '#/design/sheets/RefreshableScrollView';
import { DSGlassToneProvider } from '#/design/surfaces/DSGlassSurface';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { DataText } from '#/design/text/DataText';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { goOnWithAthlete } from '#/shell/chrome/athleteRecord';
import { useScreen } from '#/shell/navigation/useScreen';
import { useRead } from '#/shell/requests/useRead';
import { AddAthleteModal } from './AddAthleteModal';
import { athletesOn, todayOf } from './athleteToday';
import { NoAthletes } from './NoAthletes';
import { RosterHeader } from './RosterHeader';
import { RosterRow } from './RosterRow';
import { findAthletes, inOrder, LONGEST_UNSEARCHED, orderOf } from './rosterOrder';

interface CoachHomeGlassProps {
  /** Rises whenever the state of the athletes has to be read again. */
  refreshToken: number;
  /**
   * Also decides when the rows may be sorted again: both the start and the end of a refresh take a
   * new order.
   */
  refreshing: boolean;
  onRefresh: () => void;
}

/**
 * One array for all renders. A fresh one each time would look like a changed roster and make the
 * memos below run again.
 */
const none: Athlete[] = [];

/** A coach's athletes. */
export const CoachHomeGlass = (props: CoachHomeGlassProps) => (
  <DSGlassToneProvider tone="smoke">
    <CoachHome {...props} />
  </DSGlassToneProvider>
);

function CoachHome({ refreshToken, refreshing, onRefresh }: CoachHomeGlassProps) {
  useLocale();
  const theme = useXeltoTheme();
  const { open } = useScreen<'homeDashboard'>();
  const roster = useAppSelector(({ header }) => header?.athletes) ?? none;
  const { data: today, error, retry } = useRead(athletesOn(useToday()), refreshToken);
  const [search, setSearch] = useState('');
  const [adding, setAdding] = useState(false);
  const isKept = useIsKept();

  // Ordered before it is filtered, so hits keep the places they have relative to each other in the
  // full list.
  const athletes = useSteadyOrder(roster, refreshing);
  // Goes by the whole roster, not by the hits, so the field doesn't vanish while typing. If the
  // roster becomes short, the text is ignored too, and no hidden filter remains.
  const searched = roster.length > LONGEST_UNSEARCHED;
  const shown = useMemo(
    () => (searched ? findAthletes(athletes, search) : athletes),
    [athletes, searched, search],
  );

  const openDetails = useCallback(
    (athlete: Athlete) => {
      // An athlete without an id can't be opened, so the press does nothing.
      if (athlete.id)
        goOnWithAthlete(athlete.id, athlete, () => open('athleteDetails', { athlete }));
    },
    [open],
  );
  const openCalendar = useCallback(
    (athlete: Athlete) =>
      goOnWithAthlete(athlete.id, athlete, () => open('calendar', undefined, 'calendarStack')),
    [open],
  );
  const add = () => setAdding(true);

  // A boundary round each row keeps one broken record from taking down the list. The state of
  // today is read by the rows but isn't part of data, hence extraData. Retry is offered when a
  // read failed and there is nothing from before to show. An empty list has two meanings: no
  // athletes at all, or a search without hits.
  return (
    <>
      <FlatList
        data={shown}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item }) => (
          <EnterOnce id={item.id} kept={isKept}>
            <RecordBoundary>
              <RosterRow
                athlete={item}
                {...todayOf(today, item.id)}
                onOpen={openDetails}
                onCalendar={openCalendar}
              />
            </RecordBoundary>
          </EnterOnce>
        )}
        extraData={today}
        initialNumToRender={8}
        maxToRenderPerBatch={6}
        windowSize={5}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        showsVerticalScrollIndicator={false}
        renderScrollComponent={(scroll) => (
          <RefreshableScrollView {...scroll} refreshing={refreshing} onRefresh={onRefresh} />
        )}
        ListHeaderComponent={
          <RosterHeader
            count={roster.length}
            search={searched ? { text: search, onChange: setSearch } : undefined}
            onAdd={add}
            onRetry={error && !today ? retry : undefined}
          />
        }
        ListEmptyComponent={
          roster.length === 0 ? (
            <NoAthletes onAdd={add} />
          ) : (
            <DataText live style={[styles.noHit, { color: HOME_THEME[theme.name].t4 }]}>
              {t('native.ncd14ee9cdc71')}
            </DataText>
          )
        }
        contentContainerStyle={styles.list}
      />
      <AddAthleteModal visible={adding} onClose={() => setAdding(false)} />
    </>
  );
}

/**
 * The athletes who trained last first, as it was when the coach came or pulled the list down: news
 * don't move a row from under the thumb.
 */
function useSteadyOrder(athletes: readonly Athlete[], refreshing: boolean): Athlete[] {
  // Changes when the screen gains or loses focus and when a refresh starts or ends. A pull goes
  // from "true false" to "true true" and back, which takes the order twice, the second time with
  // the athletes known by then.
  const occasion = `${useIsFocused()} ${refreshing}`;
  const [held, hold] = useState(() => ({ occasion, order: orderOf(athletes) }));
  // Setting state during render makes React render again at once, before the rows are drawn in the
  // old order. The comparison is what keeps this from looping.
  if (held.occasion !== occasion) hold({ occasion, order: orderOf(athletes) });
  // Just the order is held. The athletes are the current ones, so a row's contents change while
  // its place stays.
  return useMemo(() => inOrder(athletes, held.order), [athletes, held.order]);
}

const styles = StyleSheet.create({
  list: {
    ...contentColumn,
    gap: 8,
    paddingHorizontal: 16,
    paddingBottom: 24,
  },
  noHit: { padding: 24, fontSize: 14, lineHeight: 22, textAlign: 'center' },
});
