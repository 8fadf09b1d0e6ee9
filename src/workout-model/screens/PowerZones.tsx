import type { Navigator } from '#/app/navigation/navigate';
import { TrainingZoneScreen } from './TrainingZoneScreen';

export const PowerZones = ({ navigation }: { navigation: Navigator }) => (
  <TrainingZoneScreen kind="power" navigation={navigation} />
);
