import { campOf } from './camp.ts';
import { type CrowdAthlete, makeCrowd } from './crowd.ts';
import { addDays, type Day, localToday } from './days.ts';
import { documentMetrics, documentsOf, type HealthDocument } from './documents.ts';
import {
  type CalendarEvent,
  type Checkin,
  checkinMetrics,
  checkinsOf,
  eventsOf,
  type MetricSet,
  metricSetsOf,
  type Note,
  notesOf,
} from './entries.ts';
import { type LoadDay, type LoadSettings, loadSeries } from './load.ts';
import {
  ATHLETE_ID,
  CAMPER_ID,
  type CoachLink,
  type Person,
  RISEN_ID,
  sampleLinks,
  samplePeople,
} from './people.ts';
import { HISTORY_DAYS, thresholdHistory, thresholdsAt, trainingOf } from './training.ts';
import { TIME_TRIALS, UNCOMMON, uncommonWorkouts, workoutsByHand } from './uncommonWorkouts.ts';
import { dayOf, loadOf, type Thresholds, type Workout } from './workouts.ts';
import { freshChoice, type ZoneChoice, type ZoneKind } from './zones.ts';

type Measured = Record<'ftp' | 'lt_hr' | 'max_hr' | 'rest_hr', number | null>;

/** Every record of the sandbox. Subjects read and change it; a reset makes a new one. */
export class Store {
  readonly firstDay: Day;
  readonly people: Map<number, Person>;
  readonly crowd: readonly CrowdAthlete[];
  links: CoachLink[] = sampleLinks();
  readonly workouts = new Map<number, Workout>();
  readonly events = new Map<number, CalendarEvent>();
  readonly notes = new Map<number, Note>();
  readonly metricSets = new Map<string, MetricSet>();
  readonly checkins = new Map<number, Checkin>();
  readonly documents = new Map<number, HealthDocument>();
  /** Uploaded files that are not a workout's or a note's, by the name they are served under. */
  readonly images = new Map<string, File>();
  readonly loadSettings = new Map<number, LoadSettings>();
  readonly #thresholds = new Map<number, Thresholds[]>();
  /** Somebody without a power meter, and somebody who knows nothing but a pace. */
  readonly #unmeasured = new Map<number, (keyof Measured)[]>([
    [106, ['ftp']],
    [109, ['ftp', 'lt_hr', 'max_hr', 'rest_hr']],
  ]);
  readonly #zones = new Map<string, ZoneChoice>();
  readonly #parts = new Map<string, unknown>();
  readonly #revisions = new Map<number, number>();
  readonly #derived = new Map<string, { revision: number; value: unknown }>();
  readonly #seed: number;
  readonly #fixedDay: Day | undefined;
  #lastId = 900_000_000;

  constructor(seed: number, today?: Day) {
    this.#fixedDay = today;
    this.firstDay = addDays(this.today, -HISTORY_DAYS);
    this.#seed = seed;
    this.crowd = makeCrowd(seed);
    this.people = new Map(samplePeople().map((person) => [person.id, person]));
    for (const person of this.people.values()) {
      const trains = person.role === 'athlete' && person.is_register_completed;
      if (trains && person.trained_days !== 0) this.#fill(person);
    }
  }

  /** Moves on at midnight, unless a test has stopped the calendar. */
  get today(): Day {
    return this.#fixedDay ?? localToday(this.now);
  }

  /** How far a test has put the clock forward. */
  ahead = 0;

  /** On a day that a test has chosen it is one at which most of the world has that day. */
  get now(): Date {
    return new Date(this.#fixedDay ? `${this.#fixedDay}T09:00:00Z` : Date.now() + this.ahead);
  }

  newId(): number {
    return ++this.#lastId;
  }

  #fill(person: Person): void {
    const history = this.thresholds(person);
    const coachId = this.coachOf(person.id)?.coachId ?? null;
    const season = trainingOf(person, history, coachId, this.today, this.#seed);
    const thresholdsOn = (day: Day) => this.thresholdsOn(person, day);
    const list = { [ATHLETE_ID]: UNCOMMON, [RISEN_ID]: TIME_TRIALS }[person.id] ?? [];
    const uncommon = uncommonWorkouts(list, person, thresholdsOn, coachId, this.today);
    const byHand = person.id === ATHLETE_ID ? workoutsByHand(person, this.today) : [];
    const camp = person.id === CAMPER_ID ? campOf(person, coachId, this.today) : [];
    for (const workout of [...uncommon, ...byHand, ...season.workouts, ...camp]) {
      this.workouts.set(workout.id, workout);
    }
    for (const event of eventsOf(person, season.races, this.today))
      this.events.set(event.id, event);
    for (const note of notesOf(person, coachId, this.today)) this.notes.set(note.id, note);
    const checkins = checkinsOf(person, this.today);
    for (const checkin of checkins) this.checkins.set(checkin.id, checkin);
    const measured = metricSetsOf(person, history, this.today, person.trained_days ?? HISTORY_DAYS);
    const documents = documentsOf(person, this.today);
    for (const document of documents) this.documents.set(document.id, document);
    const found = [...checkins.map(checkinMetrics), ...documents.map(documentMetrics)];
    for (const set of [...measured, ...found]) {
      this.metricSets.set(set.unique_code, set);
    }
  }

  /** Records of one subject, made when first asked for and kept until a reset. */
  part<T>(name: string, make: () => T): T {
    if (!this.#parts.has(name)) this.#parts.set(name, make());
    return this.#parts.get(name) as T;
  }

  /** Something worked out from an athlete's records, until one of them changes. */
  derived<T>(athleteId: number, name: string, work: () => T): T {
    const key = `${athleteId} ${name}`;
    const revision = this.#revisions.get(athleteId) ?? 0;
    let kept = this.#derived.get(key);
    if (kept?.revision !== revision) {
      kept = { revision, value: work() };
      this.#derived.set(key, kept);
    }
    return kept.value as T;
  }

  changed(athleteId: number): void {
    this.#revisions.set(athleteId, (this.#revisions.get(athleteId) ?? 0) + 1);
  }

  coachOf(athleteId: number): CoachLink | undefined {
    return this.links.find((link) => link.athleteId === athleteId && !link.assistant);
  }

  thresholds(person: Person): Thresholds[] {
    let history = this.#thresholds.get(person.id);
    if (!history) {
      history = thresholdHistory(person, this.today, this.#seed);
      this.#thresholds.set(person.id, history);
    }
    return history;
  }

  thresholdsOn(person: Person, day: Day): Thresholds {
    return thresholdsAt(this.thresholds(person), day);
  }

  /** Today's thresholds as far as the athlete knows them; training and plans count on all of them. */
  measured(person: Person): Measured {
    const { ftp, lt_hr, max_hr, rest_hr } = this.thresholdsOn(person, this.today);
    const known = { ftp, lt_hr, max_hr, rest_hr };
    const unknown = this.#unmeasured.get(person.id) ?? [];
    return { ...known, ...Object.fromEntries(unknown.map((name) => [name, null])) };
  }

  /** New thresholds hold from today on; workouts of the past keep theirs. */
  setThresholds(person: Person, change: Partial<Omit<Thresholds, 'from'>>): void {
    const unknown = this.#unmeasured.get(person.id) ?? [];
    this.#unmeasured.set(
      person.id,
      unknown.filter((name) => !(name in change)),
    );
    const history = this.thresholds(person);
    const now = this.thresholdsOn(person, this.today);
    if (now.from === this.today) Object.assign(now, change);
    else history.push({ ...now, ...change, from: this.today });
    this.changed(person.id);
  }

  zoneChoice(personId: number, kind: ZoneKind): ZoneChoice {
    const key = `${personId} ${kind}`;
    const choice = this.#zones.get(key) ?? freshChoice(kind);
    this.#zones.set(key, choice);
    return choice;
  }

  /** An athlete's workouts by day, oldest first. */
  workoutsOf(athleteId: number): Workout[] {
    return this.derived(athleteId, 'workouts', () =>
      [...this.workouts.values()]
        .filter((workout) => workout.user_id === athleteId)
        .sort((a, b) =>
          a.workout_day < b.workout_day ? -1 : a.workout_day > b.workout_day ? 1 : 0,
        ),
    );
  }

  workoutsBetween(athleteId: number, from: Day, to: Day): Workout[] {
    return this.workoutsOf(athleteId).filter((workout) => {
      const day = dayOf(workout);
      return day >= from && day <= to;
    });
  }

  /** Training load of every day from the start of the history to today. */
  load(athleteId: number): Map<Day, LoadDay> {
    return this.derived(athleteId, `load ${this.today}`, () => {
      const stress = new Map<Day, number>();
      for (const workout of this.workoutsOf(athleteId)) {
        const day = dayOf(workout);
        stress.set(day, (stress.get(day) ?? 0) + loadOf(workout));
      }
      const settings = this.loadSettings.get(athleteId);
      const series = loadSeries(stress, this.firstDay, this.today, settings);
      return new Map(series.map((day) => [day.date, day]));
    });
  }
}
