import { StyleSheet, View } from 'react-native';
import type { Athlete } from '#/backend/types';
import { HomeFrostCard } from '#/design/surfaces/frosted';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { athleteName } from '#/shell/chrome/athleteName';
import { ProfilePhoto } from '#/shell/chrome/ProfilePhoto';
import { ReadinessThresholds } from '../cards/ReadinessThresholds';

interface AthleteProfileHeaderProps {
  athlete: Athlete;
  /** Of the athlete's home. */
  refreshKey: number;
}

/** Who the page is about. */
export function AthleteProfileHeader({ athlete, refreshKey }: AthleteProfileHeaderProps) {
  const isDark = useXeltoTheme().name === 'dark';
  return (
    <HomeFrostCard isDark={isDark} style={styles.card}>
      <View style={styles.column}>
        <ProfilePhoto user={athlete} size={88} isDark={isDark} />
        <Heading ofScreen numberOfLines={3} style={styles.name}>
          {athleteName(athlete)}
        </Heading>
      </View>
      <ReadinessThresholds
        variant="profile"
        athleteId={athlete.id}
        athleteSnapshot={athlete}
        refreshKey={refreshKey}
      />
    </HomeFrostCard>
  );
}

const styles = StyleSheet.create({
  card: { marginHorizontal: 16, borderRadius: 24 },
  column: { alignItems: 'center', gap: 12, padding: 20 },
  name: { fontSize: 20, lineHeight: 32, textAlign: 'center' },
});
