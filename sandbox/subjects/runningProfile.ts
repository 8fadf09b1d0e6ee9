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
  [30, 34, 'speed'],
  [60, 28.8, 'speed'],
  [180, 25.6, 'speed_endurance'],
  [300, 24.6, 'aerobic_power'],
  [600, 23.3, 'aerobic_power'],
  [1200, 22.4, 'threshold'],
  [1800, 22, 'threshold'],
  [3600, 21.3, 'endurance'],
];

const WOMEN = 0.9;

function effortOf(store: Store, athleteId: number, seconds: number, from: Day, to: Day) {
  let best = 0;
  let effort = null;
  for (const workout of recorded(store, athleteId, from, to)) {
    if (workout.workout_type_id !== 1) continue;
    const peak = peakOf(workout.recording, 'speed', seconds);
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

function windowOf(c: Call) {
  const period = /^(\d{1,3})d$/.exec(c.req.query('period') ?? '')?.[1];
  if (!period) return rangeOf(c);
  demand({ period: Number(period) > 0 || 'بازه معتبر نیست.' });
  return { from: addDays(c.var.store.today, 1 - Number(period)), to: c.var.store.today };
}

function profileOf(c: Call, person: Person) {
  const { store } = c.var;
  const { from, to } = windowOf(c);
  const length = dayNumber(to) - dayNumber(from) + 1;
  const runners = [...store.people.values()].filter(
    (each) => each.role === 'athlete' && each.sport === 'run',
  );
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
    const world = (effort: Effort) =>
      effort && {
        score: rounded((effort.speed_kmh / reference) * 100, 1),
        effort,
        above_reference: effort.speed_kmh > reference,
        rolling_start: seconds <= 60,
        competition_references: [],
      };
    const community = (effort: Effort) => {
      if (!effort) return null;
      const slower = runners.filter(
        (each) => (best(each.id, seconds)?.speed_kmh ?? 0) < effort.speed_kmh,
      );
      return { percentile: rounded((slower.length / runners.length) * 100, 1), effort };
    };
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
  const ranked = domains.toSorted((a, b) => b[1] - a[1]);
  const summary = {
    domain_scores: Object.fromEntries(domains),
    domain_coverage: Object.fromEntries(domains.map(([domain]) => [domain, 1])),
    strength: ranked[0]?.[0] ?? null,
    opportunity: ranked.at(-1)?.[0] ?? null,
    phenotype: null,
  };
  const runs = recorded(store, person.id, from, to).filter((run) => run.workout_type_id === 1);
  return {
    athlete_id: person.id,
    start_date: from,
    end_date: to,
    status: runs.length ? 'ready' : 'no_data',
    profile,
    classes: [],
    processing: { ready: runs.length, pending: 0 },
    benchmark: { status: 'available', minimum_population: 3 },
    ...summary,
    world_benchmark: { status: 'available', source_url: null, ...summary },
  };
}

export function runningProfileRoutes(app: App) {
  app.get('/api/v1/mobile/athletes/:id/running-profile', (c) =>
    ok(c, profileOf(c, subject(c, c.req.param('id')))),
  );
}
