import { registerSignOutStep } from '#/backend/session/signOutSteps';
import type { ChartEntry } from '#/backend/types';
import type { ServerDay } from '#/locale/serverDay';
import type { ChosenRange } from '../range/ranges';

/** What was chosen for a new calculation of the training load. */
export interface PmcRecalculateDraft {
  startDate: ServerDay;
  endDate: ServerDay;
  fullHistory: boolean;
}

/** Waits while the user edits the FTP on another screen. */
export interface PmcFtpReturnState {
  entry: ChartEntry;
  draft: PmcRecalculateDraft;
  chosen: ChosenRange;
}

const parked = new Map<string, PmcFtpReturnState>();

registerSignOutStep('store', () => parked.clear());

export const rememberPmcFtpReturn = (screen: string, state: PmcFtpReturnState): void =>
  void parked.set(screen, state);

export function takePmcFtpReturn(screen: string): PmcFtpReturnState | undefined {
  const state = parked.get(screen);
  parked.delete(screen);
  return state;
}
