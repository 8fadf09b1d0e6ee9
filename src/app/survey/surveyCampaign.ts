import type { Id } from '#/backend/types';
import type { AsyncStore } from '#/platform/kv';

/** An invitation to a survey, as the server describes it. */
export interface SurveyCampaign {
  id: number;
  revision: number;
  max_views: number;
  cooldown_hours: number;
  storage_key: string;
  content: {
    title: string;
    body: string;
    cta_label: string;
    dismiss_label: string;
    cta_url: string;
    poster_url?: string | null;
    hint?: string | null;
    privacy?: string | null;
  };
  design: {
    layout: 'poster' | 'plain';
    image_fit: 'cover' | 'contain';
    image_height: number;
    radius: number;
    delay_seconds: number;
    button_color: string;
    button_text_color: string;
    surface_color?: string | null;
    text_color?: string | null;
  };
}

type Rule = (value: unknown) => boolean;
type Rules<Fields> = { [Name in keyof Required<Fields>]: Rule };

const whole =
  (least: number, most: number): Rule =>
  (value) =>
    Number.isInteger(value) && Number(value) >= least && Number(value) <= most;
const matching =
  (pattern: RegExp): Rule =>
  (value) =>
    typeof value === 'string' && pattern.test(value);
const oneOf =
  (...choices: string[]): Rule =>
  (value) =>
    choices.includes(value as string);
const optional =
  (rule: Rule): Rule =>
  (value) =>
    value === undefined || value === null || rule(value);

const text: Rule = (value) => typeof value === 'string';
const filled = matching(/\S/);
const secureAddress = matching(/^https:\/\/[^\s/]+(\/\S*)?$/i);
const colour = matching(/^#[\da-f]{6}$/i);

const contentRules: Rules<SurveyCampaign['content']> = {
  title: filled,
  body: filled,
  cta_label: filled,
  dismiss_label: filled,
  cta_url: secureAddress,
  poster_url: optional(secureAddress),
  hint: optional(text),
  privacy: optional(text),
};
const designRules: Rules<SurveyCampaign['design']> = {
  layout: oneOf('poster', 'plain'),
  image_fit: oneOf('cover', 'contain'),
  image_height: whole(100, 320),
  radius: whole(0, 32),
  delay_seconds: whole(0, 60),
  button_color: colour,
  button_text_color: colour,
  surface_color: optional(colour),
  text_color: optional(colour),
};
const campaignRules: Rules<SurveyCampaign> = {
  id: whole(1, Number.MAX_SAFE_INTEGER),
  revision: whole(1, Number.MAX_SAFE_INTEGER),
  max_views: whole(1, 100),
  cooldown_hours: whole(1, 87_600),
  storage_key: matching(/^[a-z\d-]+$/i),
  content: (value) => keeps(contentRules, value),
  design: (value) => keeps(designRules, value),
};

function keeps(rules: Record<string, Rule>, value: unknown): boolean {
  const fields = (value ?? {}) as Record<string, unknown>;
  return Object.entries(rules).every(([name, rule]) => rule(fields[name]));
}

/** The campaign as received, or null when any part of it breaks a rule. */
export const parseSurveyCampaign = (campaign: unknown): SurveyCampaign | null =>
  keeps(campaignRules, campaign) ? (campaign as SurveyCampaign) : null;

export const surveyStorageKey = (userId: Id, campaign: Partial<SurveyCampaign>): string =>
  `xelto:survey:${campaign.storage_key || 'pebpq8'}:shown:${userId}`;

const HOUR_MS = 3_600_000;
/** When each campaign was shown, should the store fail. */
const shownAt = new Map<string, number>();

/** `once`: a campaign that was ever shown stays away, whenever that was. */
export async function hasSeenSurvey(
  store: Pick<AsyncStore, 'get'>,
  key: string,
  once: boolean,
  cooldownHours: number,
): Promise<boolean> {
  const isRecent = (time: number) => Date.now() - time < cooldownHours * HOUR_MS;
  const remembered = shownAt.get(key);
  if (remembered !== undefined && (once || isRecent(remembered))) return true;
  const stored = await store.get(key).catch(() => null);
  return stored !== null && (once || isRecent(Number(stored)));
}

export async function markSurveyShown(
  store: Pick<AsyncStore, 'set'>,
  key: string,
  once: boolean,
): Promise<void> {
  const now = Date.now();
  shownAt.set(key, now);
  await store.set(key, once ? '1' : String(now)).catch(() => undefined);
}
