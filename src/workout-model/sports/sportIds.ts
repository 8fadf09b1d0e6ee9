/** The server's ids of the sports that have rules of their own. */
export const RUN = 1;
export const BIKE = 2;
export const REST_DAY = 7;
