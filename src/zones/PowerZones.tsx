import type { Navigator } from '#/shell/navigation/navigate';
import { TrainingZoneScreen } from './TrainingZoneScreen';

export const PowerZones = ({ navigation }: { navigation: Navigator }) => (
  <TrainingZoneScreen kind="power" navigation={navigation} />
);
