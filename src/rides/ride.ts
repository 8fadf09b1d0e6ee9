import type { SyncedFitFile } from '#/backend/types';

/**
 * On the phone, on its way, at the server, in the calendar, or refused by the server, which is asked
 * again now and then.
 */
type RideStage = 'waiting' | 'sending' | 'processing' | 'saved' | 'refused';

/** Why a ride got no further, in the order of its way. */
export type RideProblem =
  | 'offline'
  /** Nobody knows whether the server got it. */
  | 'unanswered'
  | 'failed'
  | 'refused'
  /** The server has it, and could make no workout of it. */
  | 'unprocessed'
  /** The server has been working on it for long. */
  | 'late';

/** A recorded workout on its way into the calendar. */
export interface Ride {
  id: string;
  athleteId: number;
  stage: RideStage;
  problem?: RideProblem;
  /** What the server says about it, in its words and by its status. */
  message?: string;
  status?: number;
  /** It may have reached the server by another road. */
  mayBeThere?: boolean;
  /** How often it was sent without becoming a workout, and how often the server said no. */
  tries?: number;
  refusals?: number;
  /** When it had its last turn. */
  triedAt?: number;
  /** Since when nobody knows whether the server has got it; during an upload that is still to come. */
  lostAt?: number;
  /** When it is sent again without being asked for, in milliseconds as dates count them. */
  retryAt?: number;
  /** By what the server's import of it is found. */
  importId?: SyncedFitFile['id'];
  importName?: string;
  /** Imports that failed before it was sent again. */
  failedImports?: SyncedFitFile['id'][];
  workoutId?: number;
  /** When the workout began, as the server says it. */
  startTime?: number | null;
}

/** The server has looked at a ride, and says why it doesn't take it. */
export class RefusedRide extends Error {}

/** Ever longer, from an hour to a week: the server may be at fault after all. */
export const refusalPause = (earlier: number): number => Math.min(4 ** earlier, 7 * 24) * 3_600_000;

/** What the server says of a ride that it has taken; nothing where it can't be followed. */
export type SentRide = Pick<Ride, 'importId' | 'importName' | 'workoutId' | 'startTime'>;

/** Where the phone keeps rides of one kind, and how they are sent. */
export interface RideKind {
  /** Somebody has just finished the newest, and looks on: it goes before all others. */
  isAwaited?: true;
  /** Those that are on their way, as they were last noted. */
  open(): Promise<Ride[]>;
  /** Any that the phone knows. */
  read(id: string): Ride | null;
  /** Keeps how far a ride is. */
  note(ride: Ride): void;
  /** The import of a ride that was sent before, where only the answer was lost. */
  find(ride: Ride, imports: readonly SyncedFitFile[]): SyncedFitFile | undefined;
  send(ride: Ride): Promise<SentRide>;
}
