import type { Day } from './days.ts';
import { COMPARED, daysInSquad, MORE_COACHES, portraitOf, SQUAD } from './squad.ts';

export type Role = 'athlete' | 'coach' | 'admin';
export type Sport = 'run' | 'bike' | 'swim';

export interface Person {
  id: number;
  role: Role;
  first_name: string;
  last_name: string;
  mobile: string;
  password: string;
  /** 1 male, 2 female, 0 for who hasn't said so. */
  gender: number;
  birthday: Day | null;
  email: string | null;
  profile_image: string | null;
  coach_logo: string | null;
  is_register_completed: boolean;
  weight: number | null;
  sport: Sport;
  connected_apps: Record<string, boolean>;
  /** The body metrics this person follows, by id. */
  metrics: number[];
  locale: string;
  /** How long the person has trained, if that is less than the sandbox remembers. */
  trained_days?: number;
}

export interface Permissions {
  view: boolean;
  edit_workouts: boolean;
  edit_zones: boolean;
  edit_events: boolean;
  manage_athlete: boolean;
}

export interface CoachLink {
  id: number;
  coachId: number;
  athleteId: number;
  /** None for the athlete's own coach, who may do everything. */
  assistant: Permissions | null;
}

const person = (
  id: number,
  role: Role,
  names: [string, string],
  gender: number,
  birthday: Day,
  weight: number,
  sport: Sport,
  mobileEnd: string,
): Person => ({
  id,
  role,
  first_name: names[0],
  last_name: names[1],
  mobile: `0912${mobileEnd.padStart(7, '0')}`,
  password: `${role}123`,
  gender,
  birthday,
  email: `${role}${id}@xelto.example`,
  profile_image: null,
  coach_logo: null,
  is_register_completed: true,
  weight,
  sport,
  connected_apps: {},
  metrics: [1, 2, 3, 4, 5],
  locale: 'fa',
});

export const fullName = ({ first_name, last_name }: Person): string =>
  `${first_name} ${last_name}`.trim();

export const ATHLETE_ID = 101;
export const COACH_ID = 201;
export const OTHER_COACH_ID = 202;
/** Has thirty athletes. */
export const BUSY_COACH_ID = 203;
/** Has no athletes yet. */
export const LONELY_COACH_ID = 204;
/** Trains without a coach, so that requests have someone to go to. */
export const UNCOACHED_ID = 111;
/** Rides without a power meter. */
export const UNPOWERED_ID = 110;
/** Has become stronger than the own threshold says. */
export const RISEN_ID = 104;
/** Whose season is over. */
export const FINISHED_SEASON_ID = 103;
/** Whose fitness of today the server hasn't worked out yet. */
export const UNRATED_ID = 109;
/** Has signed up today and never trained. */
export const NEWCOMER_ID = 113;
/** In a training camp: tired, with a band that measures the nights. */
export const CAMPER_ID = 114;
/** Compares athletes of one sport with each other. */
export const COMPARING_COACH_ID = 211;
/** Has never told a weight. */
export const UNWEIGHED_ID = 505;
/** Has ridden for ten years. */
export const VETERAN_ID = 506;
/** A number that has no account until someone registers it. */
export const NEW_MOBILE = '09120000009';

const UNFINISHED = { is_register_completed: false, birthday: null, email: null };

export function samplePeople(): Person[] {
  const people = [
    person(ATHLETE_ID, 'athlete', ['سارا', 'محمدی'], 2, '1994-05-12', 58.5, 'bike', '1'),
    person(COACH_ID, 'coach', ['رضا', 'کاظمی'], 1, '1983-09-03', 76, 'bike', '2'),
    person(301, 'admin', ['لیلا', 'رستمی'], 2, '1988-01-27', 61, 'run', '3'),
    person(OTHER_COACH_ID, 'coach', ['مهدی', 'شریفی'], 1, '1979-11-16', 81, 'run', '4'),
    person(102, 'athlete', ['علی', 'رضایی'], 1, '1990-02-20', 71, 'bike', '11'),
    person(FINISHED_SEASON_ID, 'athlete', ['مریم', 'احمدی'], 2, '1997-08-09', 54, 'run', '12'),
    person(104, 'athlete', ['حسین', 'کریمی'], 1, '1986-12-01', 79.5, 'bike', '13'),
    person(105, 'athlete', ['نرگس', 'حسینی'], 2, '1999-04-30', 52, 'run', '14'),
    person(106, 'athlete', ['امیر', 'جعفری'], 0, '1992-07-18', 68, 'run', '15'),
    person(107, 'athlete', ['زهرا', 'موسوی'], 2, '1995-10-25', 60, 'swim', '16'),
    person(108, 'athlete', ['پویا', 'صادقی'], 1, '2001-03-14', 66.5, 'bike', '17'),
    person(UNRATED_ID, 'athlete', ['الهام', 'نوری'], 2, '1989-06-06', 57, 'run', '18'),
    person(UNPOWERED_ID, 'athlete', ['کیان', 'اکبری'], 1, '1984-01-08', 83, 'bike', '19'),
    person(UNCOACHED_ID, 'athlete', ['آرش', 'ملکی'], 1, '1993-09-21', 73, 'run', '20'),
    {
      ...person(NEWCOMER_ID, 'athlete', ['نیلوفر', 'یزدانی'], 2, '1998-11-02', 59, 'run', '21'),
      trained_days: 0,
    },
    person(CAMPER_ID, 'athlete', ['بهرام', 'نادری'], 1, '1991-04-17', 74, 'bike', '22'),
    // Gave a number and a password, and left before saying who this is.
    { ...person(112, 'athlete', ['', ''], 1, '2000-01-01', 70, 'run', '8'), ...UNFINISHED },
  ];
  const busy = person(BUSY_COACH_ID, 'coach', ['کاوه', 'معتمدی'], 1, '1981-04-17', 74, 'run', '5');
  const others = MORE_COACHES.map(([id, names, gender, sport]) =>
    person(id, 'coach', names, gender, '1985-05-05', 70, sport, `${id}`),
  );
  const compared = COMPARED.map(([id, names, gender, sport]) => ({
    ...person(id, 'athlete', names, gender, '1992-06-21', 50 + (id % 25), sport, `${id}`),
    ...(id === UNWEIGHED_ID && { weight: null }),
    trained_days: id === VETERAN_ID ? 3650 : 150,
  }));
  const squad = SQUAD.map(([id, names, gender, sport]) => ({
    ...person(
      id,
      'athlete',
      names,
      gender,
      `19${80 + (id % 20)}-03-11`,
      55 + (id % 25),
      sport,
      `${id}`,
    ),
    trained_days: daysInSquad(id),
  }));
  for (const each of [busy, ...others, ...squad, ...compared]) {
    people.push({ ...each, profile_image: portraitOf(each.id) });
  }
  for (const each of people) {
    if (each.id === CAMPER_ID) each.connected_apps = { wahoo: true, whoop: true };
    else if (each.role === 'athlete' && each.id % 3 === 2 && each.id !== NEWCOMER_ID) {
      each.connected_apps = { garmin: true };
    }
  }
  return people;
}

const ASSISTANT: Permissions = {
  view: true,
  edit_workouts: true,
  edit_zones: true,
  edit_events: true,
  manage_athlete: false,
};

/** Ten athletes for the sample coach, one of them shared by another coach, who is his own athlete. */
export function sampleLinks(): CoachLink[] {
  const roster = Array.from({ length: 10 }, (_, index) => ATHLETE_ID + index);
  const links: CoachLink[] = roster.map((athleteId, index) => ({
    id: index + 1,
    coachId: athleteId === 110 ? OTHER_COACH_ID : COACH_ID,
    athleteId,
    assistant: null,
  }));
  const link = (coachId: number, athleteId: number, assistant: Permissions | null = null) =>
    links.push({ id: links.length + 1, coachId, athleteId, assistant });
  link(COACH_ID, 110, ASSISTANT);
  // This one trains himself.
  link(OTHER_COACH_ID, OTHER_COACH_ID);
  for (const [athleteId] of SQUAD) link(BUSY_COACH_ID, athleteId);
  link(BUSY_COACH_ID, BUSY_COACH_ID);
  for (const [athleteId] of COMPARED) link(COMPARING_COACH_ID, athleteId);
  link(BUSY_COACH_ID, 102, ASSISTANT);
  link(BUSY_COACH_ID, 107, ASSISTANT);
  return links;
}
