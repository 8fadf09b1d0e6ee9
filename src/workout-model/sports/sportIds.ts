/** The server's ids of the sports that have rules of their own. */
export const RUN = 1;
export const BIKE = 2;
export const SWIM = 3;
export const CROSSTRAIN = 5;
export const REST_DAY = 7;
export const STRENGTH = 9;

/** The numbers by which recorded files tell their sport. */
export const RUN_FILE = 1;
export const RIDE_FILE = 2;
