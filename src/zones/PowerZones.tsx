import { TrainingZoneScreen } from './TrainingZoneScreen';

export const PowerZones = () => <TrainingZoneScreen kind="power" />;
