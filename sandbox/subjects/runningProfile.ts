/*
 * Builds the running profile of one athlete from the fastest speed held for each time in
 * REFERENCE. The route hands the person to profileOf, which asks windowOf for the days and
 * effortOf for the efforts in that window, in the one before it and over all days of the store.
 * The efforts of the window and of all days are measured against the reference speeds and against
 * the bests of the runners. Scores are gathered by domain while the profile is mapped, so the
 * summary of strength, opportunity and phenotype has to come after it.
 */
import { addDays, type Day, dayNumber } from '../data/days.ts';
import { peakOf } from '../data/peaks.ts';
import type { Person } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import { dayOf, rounded } from '../data/workouts.ts';
import { demand } from '../http/problem.ts';
import { type App, type Call, ok, subject } from '../http/session.ts';
import { rangeOf } from './calendar.ts';
import { recorded } from './curves.ts';

/** About the speeds, in km/h, that nobody has held longer than each time. */
const REFERENCE: [seconds: number, speed: number, domain: string][] = [
  [30, 34, 'sprint'],
  [60, 28.8, 'sprint'],
  [180, 25.6, 'aerobic_power'],
  [300, 24.6, 'aerobic_power'],
  [600, 23.3, 'aerobic_power'],
  [1200, 22.4, 'threshold'],
  [1800, 22, 'threshold'],
  [3600, 21.3, 'endurance'],
];

/**
 * Multiplies the reference for gender 2: 34 km/h over 30 seconds becomes 30.6.
 */
const WOMEN = 0.9;
const RECORDS = 'https://worldathletics.org/records/by-category/world-records';

/** What it takes to be among others, in percent of the same speeds. */
const COMPETITIONS = [
  { key: 'asian_bronze', edition: '2025', basis: 'Asian Championships', share: 93.1 },
  { key: 'olympic_entry', edition: '2024', basis: 'Entry standard', share: 96.4 },
  { key: 'world_entry', edition: '2025', basis: 'Entry standard', share: 96.7 },
];

/** Nobody races over less than a minute and a half, or over just an hour. */
const isRaced = (seconds: number): boolean => seconds >= 90 && seconds < 3600;

/**
 * Turns each share into a pace: 93.1 percent of 24.6 km/h is about 22.9 km/h, or 157.2 seconds per
 * kilometre. The gap stops at 0 once the score reaches the share; a score of 90 leaves 3.1. Times
 * that are not raced still get these numbers, and only their status differs.
 */
const competitions = (seconds: number, reference: number, score: number) =>
  COMPETITIONS.map(({ share, ...competition }) => ({
    ...competition,
    status: isRaced(seconds) ? 'available' : 'outside_reference_range',
    reference_score: share,
    reference_pace_sec_per_km: rounded(3600 / ((reference * share) / 100), 1),
    meets_reference: score >= share,
    gap_percentage_points: rounded(Math.max(0, share - score), 1),
    source_url: RECORDS,
  }));

/** Runners whose older runs are still being looked through. */
const PENDING = new Map([[105, 4]]);

/**
 * The keys must match the domains in REFERENCE; a domain without an entry gives a phenotype of
 * null.
 */
const PHENOTYPES: Record<string, string> = {
  sprint: 'SPRINTER',
  aerobic_power: 'SPEED',
  threshold: 'ENDURANCE',
  endurance: 'DIESEL',
};

/**
 * Keeps the best so far while it goes through the workouts, and returns null if none has a speed
 * above 0 for that time. Starting at 0 also keeps the pace from being divided by zero. At 18 km/h
 * for 60 seconds the pace is 200 and the distance 300 metres.
 */
function effortOf(store: Store, athleteId: number, seconds: number, from: Day, to: Day) {
  let best = 0;
  let effort = null;
  for (const workout of recorded(store, athleteId, from, to)) {
    if (workout.workout_type_id !== 1) continue;
    const peak = peakOf(workout.recording, 'speed', seconds);
    // On a tie the effort that was found first stays.
    if (!peak || peak.value <= best) continue;
    best = peak.value;
    effort = {
      activity_id: workout.id,
      activity_date: dayOf(workout),
      duration_sec: seconds,
      speed_kmh: rounded(peak.value, 2),
      pace_sec_per_km: rounded(3600 / peak.value, 1),
      distance_m: Math.round((peak.value / 3.6) * seconds),
      start_offset_sec: peak.begin,
      end_offset_sec: peak.begin + seconds,
      quality_score: 0.9,
      confidence: 0.9,
      quality_flags: [],
    };
  }
  return effort;
}

type Effort = ReturnType<typeof effortOf>;

/**
 * A period counts today, so 7d starts 6 days ago. 0d is refused, while no period or one of another
 * form, such as 1000d, leaves the choice to rangeOf.
 */
function windowOf(c: Call) {
  const period = /^(\d{1,3})d$/.exec(c.req.query('period') ?? '')?.[1];
  if (!period) return rangeOf(c);
  demand({ period: Number(period) > 0 || 'بازه معتبر نیست.' });
  return { from: addDays(c.var.store.today, 1 - Number(period)), to: c.var.store.today };
}

function profileOf(c: Call, person: Person) {
  const { store } = c.var;
  const { from, to } = windowOf(c);
  // Both ends count, so the window before has just as many days and ends on the day before this
  // one starts.
  const length = dayNumber(to) - dayNumber(from) + 1;
  const runners = [...store.people.values()].filter(
    (each) => each.role === 'athlete' && each.sport === 'run',
  );
  // The name carries the seconds, since a runner has a separate best for each time.
  const best = (id: number, seconds: number) =>
    store.derived(id, `fastest ${seconds}`, () =>
      effortOf(store, id, seconds, store.firstDay, store.today),
    );
  const scores: Record<string, number[]> = {};
  const profile = REFERENCE.map(([seconds, record, domain]) => {
    const reference = record * (person.gender === 2 ? WOMEN : 1);
    const observed = effortOf(store, person.id, seconds, from, to);
    const before = effortOf(store, person.id, seconds, addDays(from, -length), addDays(from, -1));
    const all_time = best(person.id, seconds);
    // Without an effort or a gender there is no score. 17 km/h over 30 seconds scores 50 against
    // 34, and 55.6 against 30.6.
    const world = (effort: Effort) => {
      if (!effort || !person.gender) return null;
      const score = rounded((effort.speed_kmh / reference) * 100, 1);
      return {
        score,
        effort,
        above_reference: effort.speed_kmh > reference,
        rolling_start: seconds <= 60,
        competition_references: competitions(seconds, reference, score),
      };
    };
    // Compares with all-time bests, even for an effort of the window. A runner without an effort
    // counts as 0 and so as slower, an equal one does not: 3 slower out of 4 give 75.
    const community = (effort: Effort) => {
      if (!effort) return null;
      const slower = runners.filter(
        (each) => (best(each.id, seconds)?.speed_kmh ?? 0) < effort.speed_kmh,
      );
      return { percentile: rounded((slower.length / runners.length) * 100, 1), effort };
    };
    // A missing score adds nothing, so a domain appears only if one of its times was scored.
    const score = world(observed)?.score;
    if (score) scores[domain] = [...(scores[domain] ?? []), score];
    return {
      duration_sec: seconds,
      observed,
      all_time,
      benchmark: community(observed),
      all_time_benchmark: community(all_time),
      world_benchmark: world(observed),
      all_time_world_benchmark: world(all_time),
      change_percent:
        observed && before ? rounded((observed.speed_kmh / before.speed_kmh - 1) * 100, 1) : null,
    };
  });
  const domains = Object.entries(scores).map(
    ([domain, all]) =>
      [domain, rounded(all.reduce((sum, score) => sum + score, 0) / all.length, 1)] as const,
  );
  // Sorts a copy, so that domains keeps the order of REFERENCE. With a single domain, strength and
  // opportunity are the same.
  const ranked = [...domains].sort((a, b) => b[1] - a[1]);
  // Averages of 71 and 68.5 lie 2.5 apart and are balanced; a single domain never is.
  const isBalanced = ranked.length > 1 && (ranked[0]?.[1] ?? 0) - (ranked.at(-1)?.[1] ?? 0) < 4;
  // A count above 0 makes the status pending, even when runs were found.
  const pending = PENDING.get(person.id) ?? 0;
  const summary = {
    domain_scores: Object.fromEntries(domains),
    domain_coverage: Object.fromEntries(domains.map(([domain]) => [domain, 1])),
    strength: ranked[0]?.[0] ?? null,
    opportunity: ranked.at(-1)?.[0] ?? null,
    phenotype: isBalanced ? 'BALANCED' : (PHENOTYPES[ranked[0]?.[0] ?? ''] ?? null),
  };
  const runs = recorded(store, person.id, from, to).filter((run) => run.workout_type_id === 1);
  return {
    athlete_id: person.id,
    start_date: from,
    end_date: to,
    status: pending ? 'pending' : runs.length ? 'ready' : 'no_data',
    profile,
    classes: [],
    processing: { ready: runs.length, pending },
    benchmark: { status: 'available', minimum_population: 3 },
    ...summary,
    world_benchmark: {
      status: person.gender ? 'available' : 'missing_sex',
      source_url: RECORDS,
      ...summary,
    },
  };
}

export function runningProfileRoutes(app: App) {
  app.get('/api/v1/mobile/athletes/:id/running-profile', (c) =>
    ok(c, profileOf(c, subject(c, c.req.param('id')))),
  );
}
