import type { CalendarEvent, SportTypeNode } from '#/backend/types';
import { persianLetters } from '#/locale/searchKey';

/** What the picture of a race shows. */
export type EventArtKind =
  | 'cycling'
  | 'running'
  | 'swimming'
  | 'triathlon'
  | 'rowing'
  | 'snow'
  | 'general'
  | 'mountain_bike'
  | 'track_cycling'
  | 'cyclocross'
  | 'road_running'
  | 'track_running'
  | 'open_water'
  | 'xterra'
  | 'duathlon'
  | 'aquabike'
  | 'aquathlon'
  | 'alpine_skiing'
  | 'ski_mountaineering'
  | 'snowshoeing'
  | 'adventure'
  | 'ocr'
  | 'speed_skating';

/** By the ids of the sports from 8 to 36. */
const childKinds = new Map<number, EventArtKind>(
  (
    [
      ...['road_running', 'running', 'track_running', 'running', 'running'],
      ...['cycling', 'mountain_bike', 'cyclocross', 'track_cycling', 'cycling'],
      ...['open_water', 'swimming'],
      ...['triathlon', 'xterra', 'duathlon', 'aquabike', 'aquathlon', 'triathlon'],
      ...['rowing', 'rowing'],
      ...['alpine_skiing', 'snow', 'ski_mountaineering', 'snowshoeing', 'snow'],
      ...['adventure', 'ocr', 'speed_skating', 'general'],
    ] as EventArtKind[]
  ).map((kind, index) => [index + 8, kind]),
);

/** By the ids of the groups of sports from 1 to 7. */
const parentKinds = new Map<number, EventArtKind>(
  (['cycling', 'swimming', 'running', 'triathlon', 'rowing', 'snow', 'general'] as const).map(
    (kind, index) => [index + 1, kind],
  ),
);

type NameTest = [kind: EventArtKind, words: RegExp];

/** The first that matches counts. */
const subtypeTests: NameTest[] = [
  ['xterra', /xterra|اکسترا/],
  ['duathlon', /duathlon|دوگانه/],
  ['aquabike', /aquabike|آکوا بایک|اکوا بایک/],
  ['aquathlon', /aquathlon|aquathon|آکواتلون/],
  ['mountain_bike', /mountain\s*bik|\bmtb\b|دوچرخه.*کوهستان/s],
  ['cyclocross', /cyclocross|cyclo cross|سایکلو کراس|سایکل کراس/],
  ['track_cycling', /track cycl|velodrome|دوچرخه.*پیست/s],
  ['road_running', /road run|دوندگی جاده|دوی جاده/],
  ['track_running', /track run|دوومیدانی|دو میدانی|دومیدانی/],
  ['running', /trail run|cross country|دوندگی طبیعت|کراس کانتری/],
  ['open_water', /open water|آب های آزاد|آبهای آزاد/],
  ['ski_mountaineering', /ski mountaineer|اسکی کوهنوردی/],
  ['alpine_skiing', /alpine|downhill ski|اسکی آلپاین/],
  ['snowshoeing', /snowshoe|پیاده روی برفی/],
  ['adventure', /adventure|ماجراجویی/],
  ['ocr', /\bocr\b|obstacle|مسیر با مانع/],
  ['speed_skating', /speed skat|اسکیت سرعت/],
];
const familyTests: NameTest[] = [
  ['triathlon', /triathlon|multisport|duathlon|aquabike|aquathon|xterra|سه گانه|چندگانه|دوگانه/],
  ['cycling', /cycl|bike|bmx|دوچرخه|رکاب/],
  ['swimming', /swim|شنا/],
  ['rowing', /rowing|regatta|قایق|پارو/],
  ['snow', /snow|ski|اسکی|برف/],
  ['running', /running|runner|marathon|دوند|دو میدانی|دومیدانی|دوی|ماراتن/],
];

const named = (tests: NameTest[], text: string): EventArtKind | undefined =>
  tests.find(([, words]) => words.test(text))?.[0];

/** One spelling for what people write with joiners, hyphens or Arabic letters. */
const plain = (value: unknown): string =>
  typeof value === 'string' ? persianLetters(value.toLowerCase()).replace(/[\u200C_-]/g, ' ') : '';

const joined = (...values: unknown[]): string => values.map(plain).filter(Boolean).join(' ');

type Sport = Partial<SportTypeNode> & { english_name?: string | null; parent?: Sport | null };

const idOf = (sport: unknown): number =>
  Number(typeof sport === 'object' && sport !== null ? (sport as Sport).id : sport);

/** Chooses the picture by the sport, else by its names, else by what the event says of itself. */
export function calendarEventArtKind(event: Partial<CalendarEvent>): EventArtKind {
  const sportType: unknown = event.sport_type ?? event.sport_type_id;
  const known = childKinds.get(idOf(event.sport_type_id)) ?? childKinds.get(idOf(sportType));
  if (known) return known;

  const sport = (typeof sportType === 'object' ? sportType : null) as Sport | null;
  const names = joined(sport?.english_name, sport?.name, sport?.persian_name, sportType);
  const family = joined(names, sport?.parent?.name, sport?.parent?.persian_name);
  const own = joined(event.name, event.description);
  return (
    named(subtypeTests, names) ??
    named(familyTests, family) ??
    parentKinds.get(idOf(sportType)) ??
    named(subtypeTests, own) ??
    named(familyTests, own) ??
    'general'
  );
}
