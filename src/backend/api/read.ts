import { isAccepted, type Verdict } from '#/backend/http/acceptedBody';
import { missingInAnswer } from '#/backend/http/failureTexts';
import type { Answer, Id } from '#/backend/types';
import type { CallOptions } from './calls';

/** Something that the app reads of the server, described once for all who need it. */
export interface Read<Body, Found = Body> {
  /** No other read has it. */
  name: string;
  /** Whose saves make it stale; without it, anybody's. */
  athleteId?: Id;
  /** Its call in the catalogue, which has the address and says how long an answer is fresh. */
  ask: (options: CallOptions<Body>) => Promise<Answer<Body>>;
  /** The copy that the phone keeps of the answer. */
  kept?: () => Answer<Body> | undefined;
  /** What the app makes of an answer; nothing of one that lacks what was asked for. */
  find: (answer: Answer<Body>) => Found | undefined;
}

/** An answer without what was asked for fails here. With `force` only the server may answer. */
export async function read<Body, Found>(
  { ask, find }: Read<Body, Found>,
  options?: Pick<CallOptions, 'force' | 'signal'>,
): Promise<Found> {
  const accepts: Verdict = (body) => isAccepted(body) && find(body as Answer<Body>) !== undefined;
  const found = find(await ask({ ...options, accepts }));
  if (found === undefined) throw missingInAnswer();
  return found;
}

/** What the phone knows of it, without waiting. */
export function keptOf<Body, Found>({ kept, find }: Read<Body, Found>): Found | undefined {
  const copy = kept?.();
  return copy && find(copy);
}
