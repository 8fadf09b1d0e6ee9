import { TrainingZoneScreen } from './TrainingZoneScreen';

export const SpeedZones = () => <TrainingZoneScreen kind="speed" />;
