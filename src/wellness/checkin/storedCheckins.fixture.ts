/**
 * Builds the JSON text of a stored queue with two check-ins. One helper makes a day's draft and
 * the other derives the queue entry from that same draft, so both agree on date, zone and answers.
 * Readings are texts in a draft, but numbers or null in a payload.
 */
const draftOf = (date: string, energy: number, ill: boolean, hrv: string, rhr: string) => ({
  date,
  timezone: 'Asia/Tehran',
  revision: 0,
  answers: {
    sleep_quality: 4,
    energy,
    muscle_soreness: 2,
    mental_stress: 1,
    illness_or_unusual_pain: ill,
  },
  hrv,
  rhr,
  method: 'unknown',
  device: '',
  observedAt: '',
});

/**
 * Number('') is 0, so an empty hrv is turned into null first. The rhr is converted directly and
 * has to be filled in.
 */
const entryOf = (
  request_id: string,
  { date, timezone, answers, hrv, rhr }: ReturnType<typeof draftOf>,
) => ({
  date,
  payload: {
    owner_id: 7,
    request_id,
    expected_revision: 0,
    timezone,
    completed_at: `${date}T05:00:00.000Z`,
    answers,
    manual_metrics: {
      hrv: hrv ? Number(hrv) : null,
      rhr: Number(rhr),
      measurement_type: 'unknown',
      observed_at: null,
    },
  },
});

/**
 * What phones have kept since a queue held everything behind a refused check-in: that of 4 May 2024
 * was refused, and the one of 5 May waits behind it.
 */
export function storedQueue(blockedStatus: number): string {
  const refused = draftOf('2024-05-04', 1, true, '600', '48');
  const waiting = draftOf('2024-05-05', 2, false, '', '50');
  // Both days stand in drafts, pending and prompted, but only the first entry carries a
  // blockedStatus.
  return JSON.stringify({
    version: 1,
    owner: 7,
    drafts: { [refused.date]: refused, [waiting.date]: waiting },
    pending: [
      {
        ...entryOf('824724fe-5f86-4d03-8dcc-211ee812dbe0', refused),
        attempts: 1,
        nextAttempt: 1714798802000,
        blockedStatus,
      },
      entryOf('4ab73780-6741-452d-9603-148361498d45', waiting),
    ],
    prompted: [refused.date, waiting.date],
    today: {
      local_date: waiting.date,
      timezone: 'Asia/Tehran',
      prompt_due: true,
      prompt_hour: 6,
      checkin: null,
      metrics: {},
    },
  });
}
