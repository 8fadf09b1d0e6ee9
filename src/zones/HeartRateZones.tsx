import { TrainingZoneScreen } from './TrainingZoneScreen';

export const HeartRateZones = () => <TrainingZoneScreen kind="heart_rate" />;
