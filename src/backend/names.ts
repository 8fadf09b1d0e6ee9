/** Second names; the code goes by the first ones. */
export { notifyAthleteDataChanged as invalidateAthleteZones } from './services/changeBus';
export { displayRemoteMessageNotification as handleBackgroundRemoteMessage } from './services/push';
export { invalidateReadFreshness as invalidateOfflineFreshness } from './storage/offlineReads';
export {
  PROFILE_ERROR as ATHLETE_ERROR,
  PROFILE_USER_ERROR as ATHLETE_USER_ERROR,
} from './store/actions';
