import { addDays, type Day, dayNumber, weekday } from '../data/days.ts';
import type { Person } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import {
  type Fields,
  list,
  number,
  record,
  requiredDay,
  requiredNumber,
  requiredText,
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
  monitoring: { revision: number; objectives: unknown[]; target_event_id: number | null };
  weeks: Week[];
}

const PHASES = ['base', 'b1', 'b2', 'peak', 'taper'];
const MOST_WEEKS = 104;
const MOST_TSS = 3000;

// Phases of a season of 34 weeks, and how hard each is next to the athlete's usual week.
const SAMPLE: [key: string, weeks: number, load: number][] = [
  ['base', 16, 1],
  ['b1', 8, 1.15],
  ['b2', 4, 1.25],
  ['peak', 4, 1.2],
  ['taper', 2, 0.7],
];

/** A season under way for a sample athlete, built around the load of the time it began. */
function samplePlan(store: Store, person: Person): Plan {
  const saturday = dayNumber(store.today) - ((weekday(dayNumber(store.today)) + 1) % 7);
  const start = addDays(store.today, saturday - dayNumber(store.today) - 20 * 7);
  const ctl = Math.round(store.load(person.id).get(start)?.ctl ?? 40);
  const weeks: Week[] = SAMPLE.flatMap(([phase_key, count, load]) =>
    Array.from({ length: count }, (_, index) => ({
      id: 0,
      start_day: start,
      phase_key,
      tss: Math.round(ctl * 7 * load * (index % 4 === 3 ? 0.65 : 1)),
    })),
  );
  for (const [index, week] of weeks.entries()) {
    week.id = store.newId();
    week.start_day = addDays(start, index * 7);
  }
  const goal = [...store.events.values()].find(
    (event) => event.user_id === person.id && event.atp_priority === 1,
  );
  const total = weeks.reduce((sum, week) => sum + week.tss, 0);
  return {
    id: store.newId(),
    user_id: person.id,
    name: 'فصل جاری',
    start,
    end: addDays(start, weeks.length * 7 - 1),
    ctl_start: ctl,
    ctl_constant: Math.round(ctl * 1.25),
    training_methodology: 'traditional',
    weekly_avg_tss: Math.round(total / weeks.length),
    recovery_cycle: 4,
    monitoring: { revision: 1, objectives: [], target_event_id: goal?.id ?? null },
    weeks,
  };
}

/** Athletes with a coach have a plan; the others start without one. */
const plans = (store: Store) =>
  store.part('plans', () => {
    const coached = [...store.people.values()].filter((person) => store.coachOf(person.id));
    return new Map(coached.map((person) => [person.id, samplePlan(store, person)]));
  });

const DAY_WEIGHT = 1 - Math.exp(-1 / 42);

function answer(plan: Plan | undefined) {
  if (!plan) return { atp: null, weeks: [] };
  const { start, end, weeks, ...fields } = plan;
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
      for (let day = 0; day < 7; day++) ctl += (tss / 7 - ctl) * DAY_WEIGHT;
      const details = { phase_key, tss };
      return { id, start_day, volume: tss, tss, period: phase_key, details, ctl: Math.round(ctl) };
    }),
  };
}

function readPlan(c: Call, fields: Fields): Omit<Plan, 'id' | 'user_id' | 'monitoring'> {
  const start = requiredDay(fields, 'start_date');
  const end = requiredDay(fields, 'end_date');
  const phases = list(fields.phases).map(record);
  const loads = phases.flatMap((phase) =>
    list(phase.weeks).map((tss) => ({ phase_key: text(phase.key) ?? '', tss: number(tss) ?? -1 })),
  );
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
  return {
    name: requiredText(fields, 'name'),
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
    Object.assign(plan, readPlan(c, fields));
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
    return ok(c, { week: answer(plan).weeks.find((each) => each.id === week.id) });
  });

  app.put(`${path}/:id{[0-9]+}/monitoring`, (c) => {
    const plan = planOf(c);
    const { revision, ...change } = bodyOf(c);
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
