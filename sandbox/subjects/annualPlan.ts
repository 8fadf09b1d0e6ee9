/*
 * Keeps one season plan per person and turns it into the shape that clients read. Sample plans are
 * worked out from a person's load and their priority 1 race, while plans sent by clients go
 * through readPlan, which checks them and lays out the weeks. Both end up in the same map in the
 * store, and the routes change the plan objects there in place. The fitness forecast isn't stored:
 * answer works it out from the starting value and the weekly loads each time, so an edited week
 * shows up in the weeks after it.
 */
import { addDays, type Day, dayNumber, dayText, weekday } from '../data/days.ts';
import { ATHLETE_ID, FINISHED_SEASON_ID, type Person, UNRATED_ID } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import {
  type Fields,
  list,
  number,
  record,
  requiredDay,
  requiredNumber,
  text,
} from '../http/fields.ts';
import { demand, notFound, Problem } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';

interface Week {
  id: number;
  start_day: Day;
  phase_key: string;
  tss: number;
}

interface Plan {
  id: number;
  user_id: number;
  name: string;
  start: Day;
  end: Day;
  ctl_start: number;
  ctl_constant: number;
  training_methodology: string;
  weekly_avg_tss: number;
  recovery_cycle: number;
  /**
   * The revision guards edits to monitoring alone; the other routes neither check it nor raise it.
   */
  monitoring: { revision: number; objectives: unknown[]; target_event_id: number | null };
  weeks: Week[];
  detailsAsText?: boolean;
}

const PHASES = ['base', 'b1', 'b2', 'peak', 'taper'];
/**
 * Upper bounds for plans sent by clients: weeks in a plan, and load in one week.
 */
const MOST_WEEKS = 104;
const MOST_TSS = 3000;

// How much of a season each phase takes, and how hard it is next to the load that holds the target.
const SAMPLE: [key: string, share: number, load: number][] = [
  ['base', 0.48, 0.93],
  ['b1', 0.24, 1.05],
  ['b2', 0.12, 1.2],
  ['peak', 0.1, 1.22],
  ['taper', 0.06, 0.7],
];

/** Seasons begin on a Saturday, so many weeks from now, and end with an A race. */
interface Sample {
  /**
   * Negative for a season already begun: -20 starts it twenty weeks before the Saturday of this
   * week.
   */
  startsIn: number;
  /**
   * Length of a load cycle in weeks, of which the last is a lighter one; 4 when left out.
   */
  cycle?: 3 | 4;
  /** The server has the details of older plans as text. */
  detailsAsText?: boolean;
  objectives?: (start: Day, week: number) => object[];
}

const UNDER_WAY: Sample = { startsIn: -20 };

const SAMPLES: Record<number, Sample> = {
  [ATHLETE_ID]: { ...UNDER_WAY, objectives: sampleObjectives },
  102: { startsIn: -12, cycle: 3, detailsAsText: true },
  [FINISHED_SEASON_ID]: { startsIn: -38 },
  104: { startsIn: 2 },
};

/**
 * The week is the index of the current one, counted from 0. The first objective belongs to the
 * week before it and the second to the week itself, each due on the seventh day of its week.
 */
function sampleObjectives(start: Day, week: number): object[] {
  const weekOf = (index: number) => ({
    scope: 'week',
    phase_key: null,
    week_start: addDays(start, index * 7),
    due_date: addDays(start, index * 7 + 6),
  });
  return [
    {
      ...weekOf(week - 1),
      id: 'sample-1',
      title: 'سه تمرین کلیدی هفته',
      criterion: 'هر سه تمرین با توان هدف تمام شود.',
      result: 'هر سه انجام شد؛ آخری در باد.',
      status: 'achieved',
    },
    {
      ...weekOf(week),
      id: 'sample-2',
      title: 'خواب هفت ساعته',
      criterion: 'میانگین خواب هفته به هفت ساعت برسد.',
      result: '',
      status: 'pending',
    },
    {
      id: 'sample-3',
      scope: 'phase',
      week_start: null,
      phase_key: 'b1',
      title: 'بالا بردن توان آستانه',
      criterion: 'آزمون ۲۰ دقیقه‌ای پنج درصد بالاتر از پایه.',
      result: '',
      status: 'insufficient_data',
      due_date: null,
    },
  ];
}

function samplePlan(store: Store, person: Person): Plan {
  const { startsIn, cycle = 4, detailsAsText, objectives } = SAMPLES[person.id] ?? UNDER_WAY;
  const today = dayNumber(store.today);
  // Adding 1 turns the weekday into days since Saturday: 6 becomes 0, and Friday's 5 becomes 6.
  // Taking that off today gives the Saturday this week began.
  const start = dayText(today - ((weekday(today) + 1) % 7) + startsIn * 7);
  const load = store.load(person.id);
  // Uses the fitness on the first day, then today's if that day has no load, as in a season yet to
  // start, and 40 if neither is known. The target lies a quarter higher, so 40 leads to 50.
  const ctl = Math.round((load.get(start) ?? load.get(store.today))?.ctl ?? 40);
  const target = Math.round(ctl * 1.25);
  const race = [...store.events.values()].findLast(
    (event) => event.user_id === person.id && event.atp_priority === 1,
  );
  // Without a race the difference is 0, and the length falls back to the number of phases, which
  // is also the least a plan can have.
  const days = dayNumber(race?.event_date.slice(0, 10) ?? start) - dayNumber(start);
  const count = Math.max(SAMPLE.length, Math.ceil(days / 7));
  const weeks: Week[] = [];
  // Phase ends are rounded from the running share, not phase by phase, so rounding errors don't
  // add up. For 20 weeks the ends fall at 10, 14, 17, 19 and 20, which gives the phases 10, 4, 3,
  // 2 and 1 weeks.
  let until = 0;
  for (const [phase_key, share, hardness] of SAMPLE) {
    until += share * count;
    for (let index = 0; weeks.length < Math.round(until); index++) {
      // The index restarts with each phase, so a phase opens with a loading week. Peak has no
      // lighter weeks.
      const rest = phase_key !== 'peak' && index % cycle === cycle - 1;
      // With target 50 and a cycle of 4, the base weeks come to 306, 322, 339 and then 212 in the
      // lighter one.
      const tss = Math.round(target * 7 * hardness * (rest ? 0.65 : 0.94 + 0.05 * (index % cycle)));
      const start_day = addDays(start, weeks.length * 7);
      weeks.push({ id: store.newId(), start_day, phase_key, tss });
    }
  }
  const total = weeks.reduce((sum, week) => sum + week.tss, 0);
  return {
    id: store.newId(),
    user_id: person.id,
    name: 'فصل جاری',
    start,
    end: addDays(start, weeks.length * 7),
    ctl_start: ctl,
    ctl_constant: target,
    training_methodology: 'traditional',
    weekly_avg_tss: Math.round(total / weeks.length),
    recovery_cycle: cycle,
    monitoring: {
      revision: 1,
      objectives: objectives?.(start, -startsIn) ?? [],
      target_event_id: race?.id ?? null,
    },
    weeks,
    detailsAsText,
  };
}

/** Athletes with a coach have a plan, except for the one whose fitness isn't known. */
const plans = (store: Store) =>
  store.part('plans', () => {
    const planned = [...store.people.values()].filter(
      ({ id }) => store.coachOf(id) && id !== UNRATED_ID,
    );
    // Keyed by the person's id, not the plan's, so setting a new plan replaces the one before.
    return new Map(planned.map((person) => [person.id, samplePlan(store, person)]));
  });

/**
 * Share of the gap to the day's load that fitness closes in one day, with a time constant of 42
 * days: about 0.0235.
 */
const DAY_WEIGHT = 1 - Math.exp(-1 / 42);

/**
 * Takes the dates, weeks and text flag out of the plan and sends the rest as it is. The dates go
 * out both as days and as seconds. A person without a plan gets a null plan and no weeks, not an
 * error.
 */
function answer(plan: Plan | undefined) {
  if (!plan) return { atp: null, weeks: [] };
  const { start, end, weeks, detailsAsText, ...fields } = plan;
  // Carried from one week into the next, so the weeks must be in order.
  let ctl = plan.ctl_start;
  return {
    atp: {
      ...fields,
      start_date: start,
      end_date: end,
      start_week: dayNumber(start) * 86_400,
      end_week: dayNumber(end) * 86_400,
    },
    weeks: weeks.map(({ id, start_day, phase_key, tss }) => {
      // Spreads the week's load evenly over seven days. From 40, a week of 420 pulls towards 60 a
      // day and ends near 43.07; 43 is sent, but the unrounded value goes on into the next week.
      for (let day = 0; day < 7; day++) ctl += (tss / 7 - ctl) * DAY_WEIGHT;
      const fields = { phase_key, tss };
      const details = detailsAsText ? JSON.stringify(fields) : fields;
      return { id, start_day, volume: tss, tss, period: phase_key, details, ctl: Math.round(ctl) };
    }),
  };
}

/**
 * Used for both creating and replacing. It leaves out the id, owner and monitoring, so the caller
 * decides about those.
 */
function readPlan(c: Call, fields: Fields): Omit<Plan, 'id' | 'user_id' | 'monitoring'> {
  const start = requiredDay(fields, 'start_date');
  const end = requiredDay(fields, 'end_date');
  const phases = list(fields.phases).map(record);
  // Flattens the phases into one row of weeks in the order sent. A load that can't be read becomes
  // -1, which the range check below then refuses.
  const loads = phases.flatMap((phase) =>
    list(phase.weeks).map((tss) => ({ phase_key: text(phase.key) ?? '', tss: number(tss) ?? -1 })),
  );
  // The length is checked separately because every is true for an empty list.
  demand({
    end_date: end > start || 'پایان برنامه باید بعد از شروع آن باشد.',
    phases:
      (loads.length > 0 &&
        loads.length <= MOST_WEEKS &&
        loads.every(
          ({ phase_key, tss }) => PHASES.includes(phase_key) && tss >= 0 && tss <= MOST_TSS,
        )) ||
      'هفته‌های برنامه معتبر نیست.',
  });
  // Week dates follow from the start and the position in the list, not from the end date. The
  // weeks get new ids on each call, so week ids a client held before an update no longer match.
  return {
    name: text(fields.name) ?? '',
    start,
    end,
    ctl_start: requiredNumber(fields, 'ctl_start'),
    ctl_constant: requiredNumber(fields, 'ctl_target'),
    training_methodology: text(fields.training_methodology) ?? 'traditional',
    weekly_avg_tss: number(fields.weekly_avg_tss) ?? 0,
    recovery_cycle: number(fields.recovery_cycle) ?? 4,
    weeks: loads.map((load, index) => ({
      id: c.var.store.newId(),
      start_day: addDays(start, index * 7),
      ...load,
    })),
  };
}

/**
 * Searches by plan id because the map is keyed by person. Permission is checked after the search,
 * since only the plan tells whose it is. Callers get the stored object itself and change it
 * directly.
 */
function planOf(c: Call): Plan {
  const id = Number(c.req.param('id'));
  const plan = [...plans(c.var.store).values()].find((each) => each.id === id);
  if (!plan) throw notFound();
  subject(c, plan.user_id, 'edit_workouts');
  return plan;
}

export function annualPlanRoutes(app: App) {
  const path = '/api/v1/mobile/atp';

  app.get(`${path}/user/:id`, (c) =>
    ok(c, answer(plans(c.var.store).get(subject(c, c.req.param('id')).id))),
  );

  app.post(path, (c) => {
    const fields = bodyOf(c);
    const { id: user_id } = subject(c, requiredNumber(fields, 'user_id'), 'edit_workouts');
    const target_event_id = number(fields.target_event_id);
    const plan: Plan = {
      id: c.var.store.newId(),
      user_id,
      ...readPlan(c, fields),
      monitoring: { revision: 1, objectives: [], target_event_id },
    };
    plans(c.var.store).set(user_id, plan);
    return ok(c, answer(plan));
  });

  app.put(`${path}/:id{[0-9]+}`, (c) => {
    const plan = planOf(c);
    const fields = bodyOf(c);
    // Monitoring isn't among the values read, so objectives and revision outlive a replaced plan.
    Object.assign(plan, readPlan(c, fields));
    // Presence in the body decides: null removes the target event, leaving the field out keeps it.
    if ('target_event_id' in fields) {
      plan.monitoring.target_event_id = number(fields.target_event_id);
    }
    return ok(c, answer(plan));
  });

  app.put(`${path}/:id{[0-9]+}/weeks/:weekId`, (c) => {
    const plan = planOf(c);
    const week = plan.weeks.find((each) => each.id === Number(c.req.param('weekId')));
    if (!week) throw notFound();
    const tss = requiredNumber(bodyOf(c), 'tss');
    demand({ tss: (tss >= 0 && tss <= MOST_TSS) || 'بار هفته باید بین ۰ تا ۳۰۰۰ باشد.' });
    week.tss = Math.round(tss);
    // The whole plan is worked out again because this week's fitness depends on the weeks before
    // it.
    return ok(c, { week: answer(plan).weeks.find((each) => each.id === week.id) });
  });

  app.put(`${path}/:id{[0-9]+}/monitoring`, (c) => {
    const plan = planOf(c);
    const { revision, ...change } = bodyOf(c);
    // A client must send the revision it last read. If two send revision 3, the first makes it 4
    // and the second gets the 409 instead of overwriting the first one's objectives.
    if (number(revision) !== plan.monitoring.revision) {
      throw new Problem(409, 'برنامه در جای دیگری تغییر کرده است. دوباره بارگذاری کنید.');
    }
    plan.monitoring = {
      revision: plan.monitoring.revision + 1,
      objectives: 'objectives' in change ? list(change.objectives) : plan.monitoring.objectives,
      target_event_id:
        'target_event_id' in change
          ? number(change.target_event_id)
          : plan.monitoring.target_event_id,
    };
    return ok(c, { atp: answer(plan).atp });
  });

  app.delete(`${path}/:id{[0-9]+}`, (c) => {
    plans(c.var.store).delete(planOf(c).user_id);
    return done(c);
  });
}
