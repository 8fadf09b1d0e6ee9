/*
 * Draws the notifications screen. One hook brings the notices in groups, which are flattened into
 * a single list of day headings and cards, and a second hook sends the answers to coach requests
 * and is handed the first one's load function. Pressing a card marks its notice as read and then
 * opens the screen that noticeRoute finds for it. The athlete filter is state of this screen and
 * narrows the rows for coaches only. Refreshing, paging and reading all share the flags of the
 * first hook, so that a control can be disabled while another one works.
 */
import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { NotificationPermissionSheet } from '#/accounts/NotificationPermissionSheet';
import { useToday } from '#/backend/services/appReturn';
import { useAppSelector } from '#/backend/store/store';
import type { Athlete, Id, NotificationItem } from '#/backend/types';
import { Action } from '#/design/feature/Action';
import { EnterOnce } from '#/design/motion/cardEntrance';
import { Row } from '#/design/Row';
import { RefreshableScrollView } from '#/design/sheets/RefreshableScrollView';
import { NmView } from '#/design/surfaces/NmView';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { pageContent } from '#/shell/page/pageContent';
import { AthleteFilterSheet } from './AthleteFilterSheet';
import { AthleteNotificationFilter } from './AthleteNotificationFilter';
import { NotificationCard } from './cards/NotificationCard';
import { formatDateLabel, formatWorkoutDateLabel } from './dayLabels';
import { NotificationReadAllButton } from './NotificationReadAllButton';
import { noticeRoute } from './noticeRoute';
import { allNotices, type NoticeRow, noticeRows } from './rows';
import { useNotices } from './useNotices';
import { useRequestAnswers } from './useRequestAnswers';

/**
 * One shared array stands in for a missing roster. A literal [] in the component would be a new
 * athletes prop for the memoised cards at each render.
 */
const nobody: Athlete[] = [];
const BELL = '🔔';

/** All that the server tells the user, newest day first. */
export function Notification() {
  // The id is undefined while no user is in the store. When it arrives or changes, the key changes
  // too, so Notices is mounted anew and its filter and open sheet start from nothing.
  const userId = useAppSelector(({ Me }) => Me?.user?.id);
  // A choice of athletes is nothing to another user.
  return <Notices key={userId} userId={userId} />;
}

function Notices({ userId }: { userId: Id | undefined }) {
  useLocale();
  const theme = useXeltoTheme();
  const today = useToday();
  const { open, openWorkout } = useScreen<'notification'>();
  const notices = useNotices();
  // A falsy more means that there is no further page. Otherwise it carries the loading and failed
  // flags that choose the label of the button under the list.
  const { isCoach, groups, load, read, more, refreshing, readingAll } = notices;
  const athletes = useAppSelector(({ header }) => header?.athletes) ?? nobody;
  const { acting, accept, decline } = useRequestAnswers(isCoach, load);
  // Holds what was picked in the filter sheet. It stays on this screen and is applied to groups
  // that are already loaded; no request here depends on it.
  const [athleteIds, setAthleteIds] = useState<Id[]>([]);
  const [choosing, setChoosing] = useState(false);
  // Worked out at each render from groups, so the rows can't lag behind a refresh or a new choice.
  // Anyone but a coach passes an empty choice, whatever the state holds.
  const rows = noticeRows(groups, isCoach ? athleteIds : []);

  // Reading isn't awaited, so the way to the next screen doesn't wait for that call. A notice
  // without a route is still marked as read, and the user stays on the list.
  const openNotice = (item: NotificationItem) => {
    void read(item);
    const way = noticeRoute(item, today);
    // Workouts have their own opener, the others go through open. The last branch takes each route
    // that is neither a workout nor an event for a metric, so a new kind of route needs its own
    // branch before it.
    if (way?.screen === 'workout') openWorkout(way.params);
    else if (way?.screen === 'event') open('event', way.params);
    else if (way) open('metric', way.params);
  };

  // A row without an item is the heading of a day, a row with one is a card. The list of requests
  // being answered is reduced to a boolean for each card: while request 12 is being answered,
  // acting is true just for cards whose notifiable has the id 12.
  const drawRow = ({ item: { key, day, item } }: { item: NoticeRow }) =>
    item ? (
      <EnterOnce id={key} kept>
        <RecordBoundary>
          <NotificationCard
            item={item}
            dateLabel={formatWorkoutDateLabel(day)}
            isCoach={isCoach}
            athletes={athletes}
            acting={acting.some((id) => id === item.notifiable?.id)}
            onOpen={openNotice}
            onAccept={accept}
            onDecline={decline}
          />
        </RecordBoundary>
      </EnterOnce>
    ) : (
      <DataText
        calendar
        accessibilityRole="header"
        style={[styles.day, { color: theme.text, fontFamily: theme.fontBold }]}
      >
        {formatDateLabel(day)}
      </DataText>
    );

  // Page doesn't scroll because the FlatList does. Cards also depend on acting and athletes, which
  // aren't part of data, so extraData has to name them or rows could stay as they were. The
  // read-all button counts the unfiltered notices, so a filter that hides them all doesn't disable
  // it. In the footer loading goes before failed: a retry that is under way reads as loading. The
  // filter needs at least two athletes to appear.
  return (
    <Page
      title={t('headerParity.notifications')}
      scroll={false}
      loading={notices.loading}
      error={notices.error}
      tryAgain={() => void notices.refresh()}
    >
      <NotificationPermissionSheet userId={userId} />
      <AthleteFilterSheet
        visible={choosing}
        athletes={athletes}
        selectedIds={athleteIds}
        onChange={setAthleteIds}
        onClose={() => setChoosing(false)}
      />
      <View style={styles.fill}>
        <FlatList
          data={rows}
          extraData={[acting, athletes]}
          keyExtractor={({ key }) => key}
          renderItem={drawRow}
          initialNumToRender={4}
          maxToRenderPerBatch={4}
          windowSize={5}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={pageContent}
          renderScrollComponent={(scroll) => (
            <RefreshableScrollView
              {...scroll}
              refreshing={refreshing}
              onRefresh={() => void notices.refresh()}
            />
          )}
          ListHeaderComponent={
            <View style={styles.head}>
              <SectionHero
                wide
                section="notifications"
                backgroundColor={theme.surface}
                style={styles.hero}
                contentStyle={styles.belowArtwork}
              >
                <DataText kind="mediumLoose" tone="muted">
                  {t(isCoach ? 'notices.coachSubtitle' : 'notices.athleteSubtitle')}
                </DataText>
              </SectionHero>
              <Row style={styles.toolbar}>
                <NotificationReadAllButton
                  label={t('native.ne9410f9fd5b1')}
                  disabled={refreshing || allNotices(groups).length === 0}
                  loading={readingAll}
                  onPress={() => void notices.readAll()}
                />
              </Row>
              {isCoach && athletes.length > 1 && (
                <AthleteNotificationFilter
                  athletes={athletes}
                  selectedIds={athleteIds}
                  onOpen={() => setChoosing(true)}
                />
              )}
              {notices.readAllFailed && (
                <NmView variant="inset" innerStyle={styles.failure}>
                  <DataText accessibilityRole="alert" kind="mediumLoose" tone="error">
                    {t('notices.readAllFailed')}
                  </DataText>
                </NmView>
              )}
            </View>
          }
          ListEmptyComponent={
            // Further pages may have what the filter asks for.
            more ? undefined : (
              <View style={styles.empty}>
                <DataText aria-hidden style={styles.bell}>
                  {BELL}
                </DataText>
                <DataText style={{ color: theme.textMuted }}>{t('notices.empty')}</DataText>
              </View>
            )
          }
          ListFooterComponent={
            more && (
              <Action
                label={t(
                  `notificationPaging.${more.loading ? 'loading' : more.failed ? 'retry' : 'more'}`,
                )}
                disabled={more.loading || refreshing || readingAll}
                onPress={() => void notices.loadMore()}
              />
            )
          }
        />
      </View>
    </Page>
  );
}

/**
 * The hero's negative margin takes back the padding that pageContent gives the list, so it starts
 * at the upper edge of the content. It is derived from the same value and follows when the padding
 * changes.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  head: { gap: 12 },
  hero: { marginTop: -pageContent.padding },
  belowArtwork: { paddingTop: 32 },
  toolbar: { justifyContent: 'flex-start' },
  failure: { padding: 12 },
  day: { fontSize: 14, lineHeight: 24 },
  empty: { alignItems: 'center', gap: 8, paddingVertical: 40 },
  bell: { fontSize: 40, lineHeight: 56, opacity: 0.4 },
});
