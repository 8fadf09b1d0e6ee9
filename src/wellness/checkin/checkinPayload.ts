import { ofEach } from '#/platform/ofEach';
import { randomUuid } from '#/platform/uuid';
import type { DailyCheckinPayload } from './checkinApi';
import { makeDraft, manualNumber } from './checkinModel';
import { metricKeys } from './readings';
import type { DailyCheckinDraft } from './types';

/** What the server is sent of a draft. */
export const payloadOf = (
  owner: number,
  draft: DailyCheckinDraft,
  completedAt: string,
): DailyCheckinPayload => ({
  owner_id: owner,
  request_id: randomUuid(),
  expected_revision: draft.revision,
  timezone: draft.timezone,
  completed_at: completedAt,
  answers: { ...draft.answers },
  manual_metrics: {
    ...ofEach(metricKeys, (key) => manualNumber(draft[key])),
    measurement_type: draft.method,
    device: draft.device || undefined,
    observed_at: draft.observedAt || null,
  },
});

/** The draft that such a payload was made of. */
export const draftOf = (date: string, payload: DailyCheckinPayload): DailyCheckinDraft =>
  makeDraft({
    local_date: date,
    timezone: payload.timezone,
    checkin: { ...payload, revision: payload.expected_revision },
  });
