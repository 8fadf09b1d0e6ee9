import { dsColors } from '#/design/theme/designTokens';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { SeasonEvent } from '../model/events';
import { ATP_PRIORITY_A } from '../model/phases';

export interface RacePriority {
  code: 'A' | 'B' | 'C';
  value: number;
  color: string;
  label: string;
}

const priority = (
  code: RacePriority['code'],
  value: number,
  color: string,
  labelKey: TextKey,
): RacePriority => ({
  code,
  value,
  color,
  get label() {
    return t(labelKey);
  },
});

const LEAST = priority('C', 3, dsColors.fg4, 'display.s1d358bdc753a');

/** How much of a season turns on a race; the colours are the same in both themes. */
export const RACE_PRIORITY_OPTIONS: readonly RacePriority[] = [
  priority('A', ATP_PRIORITY_A, dsColors.pink500, 'display.s6c517972de45'),
  priority('B', 2, '#F5B740', 'display.see2fa452a53a'),
  LEAST,
];

/** A race that nobody gave a priority is one for practice. */
export const racePriority = ({ atp_priority }: Pick<SeasonEvent, 'atp_priority'>): RacePriority =>
  RACE_PRIORITY_OPTIONS.find(({ value }) => value === Number(atp_priority)) ?? LEAST;
