/**
 * The server's records as they arrive: what an answer may leave out is optional, and what it may
 * send empty is null as well.
 */
export type * from './api/records/answer';
export type * from './api/records/assistant';
export type * from './api/records/calendar';
export type * from './api/records/charts';
export type * from './api/records/home';
export type * from './api/records/notifications';
export type * from './api/records/people';
export type * from './api/records/plans';
export type * from './api/records/structure';
export type * from './api/records/workouts';
export type * from './api/records/zones';
