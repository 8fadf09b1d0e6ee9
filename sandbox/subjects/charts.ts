/*
 * Keeps each person's charts and serves the routes that list, add, arrange, configure and delete
 * them. The charts live in one map in the store, filled with a first set for every person, and the
 * routes change it in place. Requests that name a chart go through chartOf, which finds it and
 * checks the caller before anything changes. What a chart draws is not stored: chartData works it
 * out from the chart's type and setting whenever the list is read.
 */
import { addDays } from '../data/days.ts';
import { LOAD_SETTINGS } from '../data/load.ts';
import type { Store } from '../data/store.ts';
import { day, type Fields, flag, list, number, record, revive } from '../http/fields.ts';
import { demand, notFound } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';
import { rangeOf } from './calendar.ts';
import { chartData, type Span } from './chartData.ts';
import { workoutSummary } from './workoutRecords.ts';

interface Chart {
  chart_id: number;
  user_id: number;
  chart_type: string;
  priority: number;
  setting: Fields;
}

const template = (id: number, chart_type: string, fa_name: string, en_name: string) => ({
  id,
  chart_type,
  fa_name,
  en_name,
  name: en_name,
  setting: {},
});

const TEMPLATES = {
  load: [template(1, 'pmc_report', 'بار و ظرفیت تمرین', 'Training load')],
  volume: [
    {
      ...template(2, 'periodic_chart', 'روند حجم و بار تمرین', 'Volume and load'),
      setting: {
        workout_summery: {
          show_workout_summery: true,
          workout_summery_types: 'calories',
          group_by: 'week',
        },
      },
    },
    template(3, 'fitness_summery_report', 'تفکیک تمرین بر اساس ورزش', 'Training by sport'),
    template(8, 'fitness_summery_chart', 'سهم ورزش‌ها', 'Shares of sports'),
  ],
  performance: [
    template(4, 'power_profile', 'سطح توان', 'Power profile'),
    template(5, 'running_profile', 'سطح عملکرد دویدن', 'Running profile'),
  ],
  zones: [template(6, 'time_in_zone', 'زمان در زون‌های تمرین', 'Time in zones')],
  other: [
    template(7, 'metrics_chart', 'روند شاخص‌های بدن', 'Body metrics'),
    template(9, 'nutrition_chart', 'انرژی مصرفی', 'Energy used'),
  ],
};

const ALL_TEMPLATES = Object.values(TEMPLATES).flat();
/**
 * Template ids in the order a person first sees them: addChart numbers priorities as it goes, so 1
 * gets 0, 4 gets 1 and 7 gets 6. The old distance chart follows with 7.
 */
const FIRST_CHARTS = [1, 4, 6, 3, 2, 5, 7];
const PERIODIC = 2;
/** From before the trends had charts of their own: theirs is made of it. */
const OLD_DISTANCE = {
  workout_summery: { show_workout_summery: true, workout_summery_types: 'distance' },
};

/**
 * The routes edit the map they get from here, so they depend on store.part handing back the same
 * one. While it is being filled, addChart must be given the map, as asking allCharts for it would
 * start over.
 */
const allCharts = (store: Store) =>
  store.part('charts', () => {
    const charts = new Map<number, Chart>();
    for (const person of store.people.values()) {
      for (const id of FIRST_CHARTS) addChart(store, charts, person.id, id, null);
      addChart(store, charts, person.id, PERIODIC, OLD_DISTANCE);
    }
    return charts;
  });

function addChart(
  store: Store,
  charts: Map<number, Chart>,
  user_id: number,
  templateId: number,
  setting: Fields | null,
): Chart {
  const found = ALL_TEMPLATES.find((each) => each.id === templateId);
  if (!found) throw notFound();
  const own = [...charts.values()].filter((each) => each.user_id === user_id);
  // The template's setting is cloned so that charts do not share it. A setting passed in is kept
  // as it is, and everyone's old distance chart holds the same OLD_DISTANCE object; replace a
  // chart's setting, do not change it in place.
  const chart: Chart = {
    chart_id: store.newId(),
    user_id,
    chart_type: found.chart_type,
    priority: own.length,
    setting: setting ?? structuredClone(found.setting),
  };
  charts.set(chart.chart_id, chart);
  return chart;
}

/**
 * An unknown id is refused first, because only the chart tells whose it is. The result of subject
 * is not needed: it is called for its check on the caller.
 */
function chartOf(c: Call, id: unknown = c.req.param('id')): Chart {
  const chart = allCharts(c.var.store).get(Number(id));
  if (!chart) throw notFound();
  subject(c, chart.user_id);
  return chart;
}

const DEFAULT_DAYS = 90;

function spanOf(c: Call): Span {
  if (c.req.query('start_date')) return rangeOf(c);
  const days = number(c.req.query('range')) ?? DEFAULT_DAYS;
  demand({ range: (days > 0 && days <= 800) || 'بازه معتبر نیست.' });
  // Both ends count, so the usual 90 reaches from 90 days ago to today and covers 91 dates.
  return { from: addDays(c.var.store.today, -days), to: c.var.store.today };
}

export function chartRoutes(app: App) {
  const path = '/api/v1/mobile/chart';

  app.get(`${path}/all-charts/user/:id`, (c) => {
    const { store } = c.var;
    const person = subject(c, c.req.param('id'));
    const span = spanOf(c);
    const charts = [...allCharts(store).values()]
      .filter((chart) => chart.user_id === person.id)
      .sort((a, b) => a.priority - b.priority);
    return ok(
      c,
      charts.map(({ user_id: _, ...chart }) => ({
        ...chart,
        data: chartData(store, person, chart.chart_type, chart.setting, span),
      })),
    );
  });

  app.get(`${path}/default-chart`, (c) => ok(c, { charts: TEMPLATES }));

  app.patch(`${path}/chart-setting/:id`, (c) => {
    const chart = chartOf(c);
    // The setting sent replaces the old one whole; keys that are left out are gone, not kept.
    chart.setting = record(revive(bodyOf(c).setting));
    return ok(c, { chart_id: chart.chart_id, setting: chart.setting });
  });

  app.patch(`${path}/chart-priority`, (c) => {
    const priorities = list(bodyOf(c).priorities).map(record);
    demand({ priorities: priorities.length > 0 || 'ترتیبی فرستاده نشده است.' });
    // All charts are looked up before any priority is set, so one bad id refuses the request
    // without leaving half of the new order behind.
    const charts = priorities.map((each) => chartOf(c, each.id));
    for (const [at, chart] of charts.entries()) {
      chart.priority = number(priorities[at]?.index) ?? chart.priority;
    }
    return done(c);
  });

  app.post(`${path}/create-user-chart/:templateId/user/:id`, (c) => {
    const { id } = subject(c, c.req.param('id'));
    const { setting } = bodyOf(c);
    // Only a missing setting takes the template's. An empty object that was sent stays empty.
    const chart = addChart(
      c.var.store,
      allCharts(c.var.store),
      id,
      Number(c.req.param('templateId')),
      setting === undefined ? null : record(revive(setting)),
    );
    const { chart_id, chart_type } = chart;
    return ok(c, { chart_id, chart_type, setting: chart.setting });
  });

  app.delete(`${path}/user-charts/:id`, (c) => {
    allCharts(c.var.store).delete(chartOf(c).chart_id);
    return done(c);
  });

  app.post(`${path}/recalculate-training-metrics/:id/user/:userId`, (c) => {
    const chart = chartOf(c);
    // chartOf has checked access to the chart, but this changes how load is computed and so asks
    // for edit_workouts as well.
    subject(c, chart.user_id, 'edit_workouts');
    const fields = bodyOf(c);
    const days = (name: string, usual: number) => number(fields[name]) ?? usual;
    const fitnessDays = days('ctl_period', LOAD_SETTINGS.fitnessDays);
    const fatigueDays = days('atl_period', LOAD_SETTINGS.fatigueDays);
    demand({
      ctl_period: (fitnessDays >= 1 && fitnessDays <= 365) || 'ثابت زمانی معتبر نیست.',
      atl_period: (fatigueDays >= 1 && fatigueDays <= 365) || 'ثابت زمانی معتبر نیست.',
      full_history: 'full_history' in fields || 'دامنهٔ محاسبه مشخص نیست.',
    });
    // The whole history is always rebuilt: it takes no longer than a part of it.
    c.var.store.loadSettings.set(chart.user_id, {
      fitnessDays,
      fatigueDays,
      fitness: days('initial_ctl', 0),
      fatigue: days('initial_atl', 0),
    });
    // The settings belong to the person and not to this chart, so the person's other load charts
    // follow them too. They must be stored before changed is called, so that whatever it sets off
    // finds the new values.
    c.var.store.changed(chart.user_id);
    return ok(c, { full_history: flag(fields.full_history) });
  });

  app.get(`${path}/date-items/user/:id`, (c) => {
    const { store } = c.var;
    const { id } = subject(c, c.req.param('id'));
    const date = day(c.req.query('date'));
    const { from, to } = date ? { from: date, to: date } : rangeOf(c);
    const workouts = store.workoutsBetween(id, from, to);
    return ok(c, { workouts: workouts.map((workout) => workoutSummary(store, workout)) });
  });
}
