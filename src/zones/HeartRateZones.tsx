import type { Navigator } from '#/shell/navigation/navigate';
import { TrainingZoneScreen } from './TrainingZoneScreen';

export const HeartRateZones = ({ navigation }: { navigation: Navigator }) => (
  <TrainingZoneScreen kind="heart_rate" navigation={navigation} />
);
