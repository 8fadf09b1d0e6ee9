import { accountCalls } from './accountCalls';
import { analysisCalls } from './analysisCalls';
import { appCalls } from './appCalls';
import { calendarCalls } from './calendarCalls';
import { coachingCalls } from './coachingCalls';
import { integrationCalls } from './integrationCalls';
import { notificationCalls } from './notificationCalls';
import { planCalls } from './planCalls';
import { workoutCalls } from './workoutCalls';

/** Every call the app makes to its server, by name. Each resolves with the server's body. */
export const ApiService = {
  ...appCalls,
  ...accountCalls,
  ...coachingCalls,
  ...notificationCalls,
  ...calendarCalls,
  ...workoutCalls,
  ...analysisCalls,
  ...planCalls,
  ...integrationCalls,
};
