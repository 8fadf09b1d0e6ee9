/*
 * Finds out from which country the phone seems to connect and refuses the Garmin linking where
 * that rules it out or can't be told. One inner abort controller ends the lookup for both the time
 * limit and the caller's signal; afterwards the caller's signal tells the two apart.
 */
import { COUNTRY_SERVICE } from '#/backend/config';
import { after } from '#/platform/after';

type BlockReason = 'iran' | 'unavailable';

/** Garmin's page can't be reached from here, or nobody knows whether it can. */
export class GarminConnectionPreflightError extends Error {
  override readonly name = 'GarminConnectionPreflightError';
  readonly reason: BlockReason;

  constructor(reason: BlockReason) {
    super(`Garmin connection IP check: ${reason}`);
    this.reason = reason;
  }
}

/**
 * Callers recognise a cancellation by the name AbortError, so it must differ from the preflight
 * error.
 */
export function throwIfGarminCancelled(signal?: AbortSignal): void {
  if (!signal?.aborted) return;
  throw Object.assign(new Error('Garmin connection cancelled'), { name: 'AbortError' });
}

const PATIENCE_MS = 6000;

let lookups = 0;

/** The two letters of the country from which the phone's requests seem to come. */
async function networkCountry(signal: AbortSignal): Promise<string> {
  lookups += 1;
  // Time and counter make each address new, even for two lookups in the same millisecond (one
  // ending in -1, the next in -2), so no cached country is returned.
  const answer = await fetch(`${COUNTRY_SERVICE}/?_xelto=${Date.now()}-${lookups}`, {
    signal,
    cache: 'no-store',
    credentials: 'omit',
    referrerPolicy: 'no-referrer',
  });
  if (!answer.ok) throw new Error('Country lookup failed');
  const body = (await answer.json()) as { country?: unknown } | null;
  const country = body?.country;
  if (typeof country !== 'string' || !/^[A-Z]{2}$/.test(country)) {
    throw new Error('Country lookup missing');
  }
  // The body may have been read just as the limit struck; such a late answer counts as none.
  if (signal.aborted) throw new Error('Country lookup timed out');
  return country;
}

/** Fails when Garmin's approval can't be reached from the phone's network. */
export async function assertGarminConnectionAllowed(signal?: AbortSignal): Promise<void> {
  throwIfGarminCancelled(signal);
  const lookup = new AbortController();
  const stop = () => lookup.abort();
  signal?.addEventListener('abort', stop, { once: true });
  const stopTimer = after(PATIENCE_MS, stop);
  try {
    // Any failure becomes null. The check after it must come first, or a cancelled attempt would
    // be reported as unavailable.
    const country = await networkCountry(lookup.signal).catch(() => null);
    throwIfGarminCancelled(signal);
    if (country === null) throw new GarminConnectionPreflightError('unavailable');
    if (country === 'IR') throw new GarminConnectionPreflightError('iran');
  } finally {
    // Runs on every way out, so neither the timer nor the listener outlives the lookup.
    stopTimer();
    signal?.removeEventListener('abort', stop);
  }
}
