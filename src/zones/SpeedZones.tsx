import type { Navigator } from '#/shell/navigation/navigate';
import { TrainingZoneScreen } from './TrainingZoneScreen';

export const SpeedZones = ({ navigation }: { navigation: Navigator }) => (
  <TrainingZoneScreen kind="speed" navigation={navigation} />
);
