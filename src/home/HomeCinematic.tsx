import { Suspense } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Athlete, Id } from '#/backend/types';
import { DailyCheckinCard } from '#/wellness/checkin/cards/DailyCheckinCard';
import { HomeOverviewContext } from './HomeOverviewSurface';
import { lazyCard } from './lazyCard';
import { Near } from './nearby';
import type { HomeSnapshot } from './snapshot';

const PeakPreview = lazyCard(
  async () =>
    (await import('#/charts/dashboard/preview/ProfilePeakPreviewCard')).ProfilePeakPreviewCard,
);

interface HomeCinematicProps {
  data: HomeSnapshot | undefined;
  refreshKey: number;
  athleteId?: Id;
  athleteSnapshot?: Athlete;
}

/** An athlete's day as a column of cards. */
export function HomeCinematic({ data, athleteId, athleteSnapshot }: HomeCinematicProps) {
  return (
    <HomeOverviewContext value={false}>
      <View style={styles.column}>
        <DailyCheckinCard />
        {athleteId !== undefined && (
          <Near height={420}>
            <Suspense>
              <PeakPreview
                athleteId={athleteId}
                athleteSnapshot={athleteSnapshot}
                homeData={data}
              />
            </Suspense>
          </Near>
        )}
      </View>
    </HomeOverviewContext>
  );
}

const styles = StyleSheet.create({
  column: { direction: 'ltr', gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
});
