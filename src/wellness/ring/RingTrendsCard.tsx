/*
 * Shows a week of ring readings as swipeable chart pages, or leads to the first readings where
 * there are none. The connection comes from context, its history is turned into trends, and those
 * decide which of the views appears. Within the charts one pager holds the current page: the tabs,
 * the scroller and the metric that the sheet opens on all follow it. Sync progress and its outcome
 * stand above the charts.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { usePager } from '#/design/controls/usePager';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { RingSyncProgress } from '#/devices/connections/ring/RingSyncProgress';
import { ringSyncTime } from '#/devices/connections/ring/ringSyncTime';
import type { RingHistory } from '#/devices/protocols/ring/history';
import type { RingTrends } from '#/devices/protocols/ring/trends';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { inertProps } from '#/platform/inert';
import { type RingConnectionState, useAccountRing } from '#/shell/chrome/deviceConnections';
import { hasReadings, RING_CARD_PAGES } from './cardPages';
import { RingAnalyticsSheet } from './RingAnalyticsSheet';
import { RingConnectView } from './RingConnectView';
import { RingPage } from './RingPage';
import { useRingMonth } from './useRingMonth';

interface RingTrendsCardProps {
  /** Leads to where a ring is connected. */
  onConnect?: () => void;
}

/** The last week of the account's smart ring, or the way to its first readings. */
export function RingTrendsCard({ onConnect }: RingTrendsCardProps) {
  const theme = useXeltoTheme();
  const ring = useAccountRing();
  // Null stands both for no ring state and for a ring without history, so the hook below can be
  // called in either case.
  const history = ring?.history ?? null;
  const trends = useRingMonth(history);
  // This return has to stay below the hooks, which React needs in the same order on each render.
  if (!ring) return null;
  // Readings come first, even while the phone is still looking for a remembered ring. Without them
  // an empty space holds the place until `recalled` is set, so that the invitation doesn't flash
  // up for someone who has a ring. Readings older than the card's week don't count, so a long
  // unused ring leads back to the connect view.
  return (
    <DSGlassSurface style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <View style={styles.content}>
        {history && trends && hasReadings(trends) ? (
          <TrendsView ring={ring} history={history} trends={trends} />
        ) : !ring.recalled ? (
          <View style={styles.room} />
        ) : (
          <RingConnectView ring={ring} onConnect={onConnect} />
        )}
      </View>
    </DSGlassSurface>
  );
}

/**
 * The card mounts the view only once history and trends exist, so neither needs a null check in
 * here.
 */
interface TrendsViewProps {
  ring: RingConnectionState;
  history: RingHistory;
  trends: RingTrends;
}

function TrendsView({ ring, history, trends }: TrendsViewProps) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  const pager = usePager(RING_CARD_PAGES.length, isRtl);
  // Kept here rather than in the page, so the choice between today and the week outlasts a swipe
  // to another metric and back.
  const [range, setRange] = useState<'today' | 'week'>('today');
  // Set by a chart while a finger moves along it. The scroller is locked meanwhile, or the same
  // sideways drag would also turn the page.
  const [scrubbing, setScrubbing] = useState(false);
  const [open, setOpen] = useState(false);
  // The fallback covers an index outside the list, for which the lookup gives undefined.
  const selected = RING_CARD_PAGES[pager.current]?.key ?? 'pulse';
  // Each page keeps a container of full width, so that scroll positions match page indexes, but
  // only the current page and its neighbours draw a chart: on page 3 those are 2, 3 and 4. The
  // others are empty until the pager comes near. This array has to be built anew in each render,
  // because the right-to-left branch below reverses it in place; a kept one would flip back and
  // forth.
  const pages = RING_CARD_PAGES.map(({ key }, at) => (
    <View key={key} {...inertProps(at !== pager.current)} style={{ width: pager.width }}>
      {Math.abs(at - pager.current) <= 1 && (
        <RingPage
          page={key}
          width={pager.width}
          today={key === 'pulse' && range === 'today'}
          onScrub={setScrubbing}
          trends={trends}
          history={history}
        />
      )}
    </View>
  ));
  // The sheet is mounted only while `open` is set, so its own state starts afresh at each opening,
  // on the metric of the current page.
  return (
    <>
      <Row style={styles.title}>
        <Icon name="ion/fitness-outline" size={22} color={theme.accentText} />
        <Heading style={styles.heading}>{t('ring.title')}</Heading>
      </Row>
      <RingSyncProgress connection={ring} />
      <SyncState ring={ring} history={history} />
      <DSSegmented
        scrollable
        size="sm"
        accessibilityLabel={t('ring.title')}
        options={RING_CARD_PAGES.map(({ key, icon }) => ({
          value: key,
          label: t(`ring.${key}`),
          icon: (color) => <Icon name={icon} size={14} color={color} />,
        }))}
        value={selected}
        onChange={(next) =>
          pager.goTo(
            RING_CARD_PAGES.findIndex(({ key }) => key === next),
            false,
          )
        }
      />
      {selected === 'pulse' && (
        <DSSegmented
          size="sm"
          accessibilityLabel={t('ring.pulse')}
          options={[
            { value: 'today', label: t('ring.today') },
            { value: 'week', label: t('ring.week') },
          ]}
          value={range}
          onChange={setRange}
        />
      )}
      <ScrollView
        {...pager.scrollProps}
        horizontal
        pagingEnabled
        directionalLockEnabled
        scrollEnabled={!scrubbing}
        showsHorizontalScrollIndicator={false}
      >
        {isRtl ? pages.reverse() : pages}
      </ScrollView>
      <DSButton
        variant="secondary"
        size="sm"
        label={t('ringHistory.open')}
        onPress={() => setOpen(true)}
      />
      {open && <RingAnalyticsSheet ring={ring} metric={selected} onClose={() => setOpen(false)} />}
    </>
  );
}

/** When the ring was last synced, and what went wrong then. */
function SyncState({ ring, history }: Omit<TrendsViewProps, 'trends'>) {
  const theme = useXeltoTheme();
  const { syncing, connecting, syncFailed } = ring;
  // There is no setter, so this keeps the sync time from when the view was mounted. The text
  // becomes a live region only after a later sync changes that time, and the old time isn't
  // announced on opening.
  const [known] = useState(history.syncedAt);
  const muted = [styles.text, { color: theme.textMuted }];
  // At most one of the two problem texts shows: a failed sync hides the note on partial readings.
  // While a sync runs all three lines give way, and while the ring connects only the time does.
  return (
    <>
      {!syncing && !connecting && (
        <DataText live={history.syncedAt !== known} style={muted}>
          {[t('ring.latest'), ringSyncTime(history.syncedAt)].join(' · ')}
        </DataText>
      )}
      {!syncing && syncFailed && (
        <DataText accessibilityRole="alert" style={[styles.text, { color: theme.errorText }]}>
          {t('ring.failed')}
        </DataText>
      )}
      {!syncing && !syncFailed && history.failures.length > 0 && (
        <DataText style={muted}>{t('ring.partial')}</DataText>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  card: { padding: 16, borderRadius: 20 },
  content: { gap: 12 },
  // Between what an invitation takes and what readings do.
  room: { height: 420 },
  title: { gap: 8, justifyContent: 'flex-start' },
  heading: { flexShrink: 1, fontSize: 17, lineHeight: 28 },
  text: { fontSize: 13, lineHeight: 22 },
});
