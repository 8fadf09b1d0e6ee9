import {
  RECORDING_UPDATE_PAIRED,
  RECORDING_UPDATE_STATE,
  type StoreAction,
} from '#/backend/store/actions';
import type { PairedSensor } from './pairedSensors';

/** Tells the other screens of the latest snapshot; null when there is none any more. */
export const updateRecordingState = (payload: object | null): StoreAction => ({
  type: RECORDING_UPDATE_STATE,
  payload,
});

export const updatePairedSensors = (payload: readonly PairedSensor[]): StoreAction => ({
  type: RECORDING_UPDATE_PAIRED,
  payload,
});
