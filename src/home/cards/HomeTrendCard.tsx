/*
 * Shows the home's trend cards as pages that are swiped sideways, with dots telling which one is
 * in view. The outer component decides whether there is anything to show and makes one card per
 * kind of trend. The pager measures its own width, derives the page width from it, and turns
 * scroll offsets into page numbers and back. For right-to-left reading it lays the pages out in
 * reverse and mirrors the numbers to match.
 */
import { type ReactElement, useRef, useState } from 'react';
import { Platform, ScrollView, type ScrollViewInstance, StyleSheet, View } from 'react-native';
import type { Id, TrendDay } from '#/backend/types';
import { Row } from '#/design/Row';
import { spokenAs } from '#/design/SpokenRow';
import { useXeltoTheme } from '#/design/theme/provider';
import { useLocale } from '#/locale/useLocale';
import { clamp } from '#/platform/clamp';
import { HomeMetricCard } from './HomeMetricCard';
import { HOME_TRENDS } from './homeTrend';

/**
 * The strip reaches this far beyond its parent on both sides and is padded by as much inside, so
 * pages line up with the other content but slide to the edge.
 */
const MARGIN = 16;
/** Between the pages: the next one shows at the side. */
const GAP = 8;

interface HomeTrendCardProps {
  athleteId?: Id | null;
  refreshKey: number;
  /** The days whose readiness is known; only whether there are any matters. */
  history?: readonly unknown[] | null;
  daily?: readonly TrendDay[] | null;
  /** The current week's, which are newer. */
  weeklyDaily?: readonly TrendDay[] | null;
}

/** Readiness, load, distance and time of the last days, a card each. */
export function HomeTrendCard({
  athleteId,
  refreshKey,
  history,
  daily,
  weeklyDaily,
}: HomeTrendCardProps) {
  const { isRtl } = useLocale();
  // An athlete alone is enough to show the cards; without one, at least one of the three lists
  // must hold something.
  if (!athleteId && !history?.length && !daily?.length && !weeklyDaily?.length) return null;
  // The key mounts the pages anew when the reading direction flips, so the page number and the
  // remembered width start over and the strip is placed again.
  return (
    <Pages key={String(isRtl)} isRtl={isRtl}>
      {HOME_TRENDS.map((kind) => (
        <HomeMetricCard
          key={kind}
          kind={kind}
          athleteId={athleteId}
          refreshKey={refreshKey}
          daily={daily ?? []}
          weeklyDaily={weeklyDaily ?? []}
        />
      ))}
    </Pages>
  );
}

interface PagesProps {
  isRtl: boolean;
  children: ReactElement[];
}

/** Pages that lie in reading order, with a dot for each. */
function Pages({ isRtl, children }: PagesProps) {
  // 320 serves until the first layout tells the real width. A layout that reports 0 keeps the
  // width known so far.
  const [width, setWidth] = useState(320);
  const [page, setPage] = useState(0);
  const scroll = useRef<ScrollViewInstance>(null);
  // The content width for which the strip was last scrolled into place.
  const placed = useRef(0);
  const last = children.length - 1;
  // Page width and snap distance in one: 390 gives 390 - 32 = 358, of which 8 are gap and 350
  // card. The next page then begins at 16 + 358 = 374 and shows 16 at the side. At least 1,
  // because scroll offsets are divided by it.
  const room = Math.max(1, width - 2 * MARGIN);
  // Turns a page number into its position from the left and back, as it is its own inverse. With
  // four pages read from the right, page 0 lies at position 3, and position 3 is page 0.
  const place = (at: number) => (isRtl ? last - at : at);
  return (
    <View
      testID="home-trends"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width || width)}
      style={styles.pages}
    >
      <ScrollView
        ref={scroll}
        horizontal
        nestedScrollEnabled
        directionalLockEnabled
        showsHorizontalScrollIndicator={false}
        snapToInterval={room}
        decelerationRate="fast"
        disableIntervalMomentum
        scrollEventThrottle={64}
        onScroll={({ nativeEvent }) =>
          setPage(place(clamp(Math.round(nativeEvent.contentOffset.x / room), 0, last)))
        }
        onContentSizeChange={(contentWidth) => {
          // A change of height alone must not move the strip while someone is swiping.
          if (contentWidth === placed.current) return;
          placed.current = contentWidth;
          // Read from the right, page 0 lies at the far end, so the strip has to be moved there
          // once its content has a width. After a change of width the same call returns to the
          // page that was in view.
          scroll.current?.scrollTo({ x: place(page) * room, animated: false });
        }}
        style={snapping.strip}
        contentContainerStyle={[styles.strip, isRtl && styles.fromRight]}
      >
        {children.map((child) => (
          <View
            key={child.key}
            style={[
              snapping.page,
              { width: room },
              isRtl ? { paddingLeft: GAP } : { paddingRight: GAP },
            ]}
          >
            {child}
          </View>
        ))}
      </ScrollView>
      <Dots count={children.length} current={page} />
    </View>
  );
}

const LIME = '#98D93F';

/**
 * The dots are read out as one text, such as "2 / 4" for the second of four. Their number comes
 * from the cards, which are made from HOME_TRENDS, so the kinds can serve as keys.
 */
function Dots({ count, current }: { count: number; current: number }) {
  const dark = useXeltoTheme().name === 'dark';
  // The last two digits are the opacity: 44 of FF, about a quarter.
  const rest = dark ? '#FFFFFF44' : '#1F4D3344';
  return (
    <View {...spokenAs(`${current + 1} / ${count}`)}>
      <Row style={styles.dots}>
        {Array.from({ length: count }, (_, at) => (
          <View
            key={HOME_TRENDS[at]}
            style={[
              styles.dot,
              { backgroundColor: at === current ? LIME : rest },
              at === current && styles.current,
            ]}
          />
        ))}
      </Row>
    </View>
  );
}

/** Browsers know no interval: there each page says where it wants to rest. */
const snapping =
  Platform.OS === 'web'
    ? ({
        strip: { scrollSnapType: 'x mandatory', scrollPaddingLeft: MARGIN },
        page: { scrollSnapAlign: 'start' },
      } as object as Record<'strip' | 'page', object>)
    : { strip: {}, page: {} };

/**
 * fromRight and the mirroring in place belong together: if only one of them changed, the dots
 * would run against the pages.
 */
const styles = StyleSheet.create({
  // From one edge of the screen to the other.
  pages: { marginHorizontal: -MARGIN, gap: 10 },
  strip: { paddingHorizontal: MARGIN, alignItems: 'stretch' },
  fromRight: { flexDirection: 'row-reverse' },
  dots: { justifyContent: 'center', gap: 6 },
  dot: { width: 5, height: 5, borderRadius: 3 },
  current: { width: 18 },
});
