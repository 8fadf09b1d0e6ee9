/*
 * Chooses the words of a check-in card from its state. The tests run from the most urgent down and
 * the first match wins, so a refusal hides a pending or saved check-in.
 */
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { CheckinEntryProps } from './entryParts';

type Name = KeyBelow<'dailyCheckin'>;

type EntryState = Pick<CheckinEntryProps, 'record' | 'pending' | 'refusal' | 'unavailable'>;

/** What the home's card says in each state. */
export function entryTexts({ record, pending, refusal, unavailable }: EntryState, energy = 0) {
  const say = (headline: Name, line: Name, action: Name, note?: Name) => ({
    headline: t(`dailyCheckin.${headline}`),
    line: t(`dailyCheckin.${line}`),
    action: t(`dailyCheckin.${action}`),
    note: note && t(`dailyCheckin.${note}`),
  });
  const hint = 'entry.pendingHint';
  if (refusal) return say('entry.refusedToday', `errors.${refusal}`, 'edit');
  if (pending) return say('experience.pendingTitle', hint, 'entry.pendingAction', hint);
  // A record without a status falls back to the text for 'saved'.
  if (record) return say('entry.doneTitle', record.status ?? 'saved', 'edit', 'entry.recorded');
  if (unavailable) return say('unavailable', 'entry.retryHint', 'retry', 'entry.retryHint');
  // An energy of 0 means none was picked: 3 gives 'entry.continue', 0 gives 'entry.start'.
  return say('entry.headline', 'entry.invitation', energy ? 'entry.continue' : 'entry.start');
}
