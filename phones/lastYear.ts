import { newerWatch } from '../sandbox/radio/garmin/newerWatch.ts';
import { bikeComputer } from '../sandbox/radio/igpsport/wholeFrames.ts';
import type { Peer } from '../sandbox/radio/peer.ts';
import { rideFile, stampOf } from '../sandbox/radio/rides.ts';
import { ring } from '../sandbox/radio/ring/ring.ts';
import { evenRide, strap } from '../sandbox/radio/sensors.ts';
import type { System } from './device/system.ts';
import { takePhone } from './phone.ts';

type Texts = [key: string, text: string][];

const DAY_MS = 86_400_000;
export const RIDDEN = 3600;
const PIECE = 300;
const SERVER = 'https://sandbox.invalid';

const asTexts = (values: Record<string, unknown>): Texts =>
  Object.entries(values).map(([key, value]) => [key, JSON.stringify(value)]);

/** An hour as it was kept: its place in the list of rides, and its seconds in pieces. */
function hourOf(userId: number, start: number, status: 'recording' | 'finished') {
  const id = `${start}_${userId}`;
  const seconds = Array.from({ length: RIDDEN }, (_, at) => {
    const t = at + 1;
    return { t, ts: start + t * 1000, clock: 1, distance: t * 8, movingTime: t, hr: 140 };
  });
  const summary = { elapsedTime: RIDDEN, movingTime: RIDDEN, distance: RIDDEN * 8 };
  const startedAt = new Date(start).toISOString();
  const pieces = Array.from({ length: RIDDEN / PIECE }, (_, at) => [
    `samples_${id}_${at}`,
    seconds.slice(at * PIECE, (at + 1) * PIECE),
  ]);
  return {
    session: { id, userId, startedAt, sportType: 'cycling', status, summary },
    texts: asTexts({
      [`laps_${id}`]: [],
      [`chunk_count_${id}`]: pieces.length,
      ...Object.fromEntries(pieces),
    }),
  };
}

/** What somebody answered this morning where there was no line. */
const unsentCheckin = (userId: number, date: string) => ({
  version: 1,
  owner: userId,
  drafts: {},
  pending: [
    {
      date,
      payload: {
        owner_id: userId,
        request_id: '5f0c4c3a-8f0e-4a52-9d52-0d5c2f2f7a11',
        expected_revision: 0,
        timezone: 'Asia/Tehran',
        completed_at: `${date}T04:00:00.000Z`,
        answers: {
          sleep_quality: 4,
          energy: 3,
          muscle_soreness: 2,
          mental_stress: 2,
          illness_or_unusual_pain: false,
        },
        manual_metrics: { hrv: null, rhr: 48 },
        measurement_type: 'unknown',
        observed_at: null,
      },
    },
  ],
  prompted: [date],
});

/**
 * A phone on which last year's version was used until today, and this app was just installed over it. All
 * lay there in the clear.
 */
export async function lastYearsPhone(system: System, role: 'athlete' | 'admin' = 'athlete') {
  const sensors = { hr: strap(evenRide()) };
  const phone = await takePhone(system, { sensors });
  const [watch, computer, worn] = [newerWatch(), bikeComputer(), ring()];
  phone.air.peers.push(watch, computer, worn);
  const mobile = { athlete: '09120000001', admin: '09120000003' }[role];
  const login = { mobile, password: `${role}123` };
  const { token } = (await phone.ask('POST', '/login-with-password', login)).body.data;
  const headers = { Authorization: `Bearer ${token}` };
  const me = await (await phone.line.ask('/api/v1/me', { headers })).json();
  const { user } = me.data;
  const now = Date.now();
  const session = { version: 2, token, persistedAt: now - 30 * DAY_MS };

  const { texts, secrets, stores } = phone.kept;
  for (const kept of [texts, secrets, stores]) kept.clear();
  const keep = (kept: Map<string, string>, rows: Texts) => {
    for (const [key, text] of rows) kept.set(key, text);
  };

  const durable = asTexts({
    xelto_auth_session_v2: session,
    token,
    xelto_theme_preference: 'light',
    xelto_graphite_dark_rollout_v1: true,
    [`xelto:daily-checkin:v1:${user.id}`]: unsentCheckin(
      user.id,
      new Date(now).toISOString().slice(0, 10),
    ),
    [`performance_insights_owner_v2_${user.id}`]: JSON.stringify(['durability']),
    [`record-goal:${user.id}:power5sec:value:2`]: 987,
  });
  stores.set('xelto-durable-storage', new Map(durable));
  keep(texts, durable);

  const found = ({ id, name }: Peer, kind: string) => ({ kind, id, name, rssi: -60 });
  keep(
    texts,
    asTexts({
      PAIRED_SENSORS: [{ id: sensors.hr.id, name: sensors.hr.name, type: 'hr' }],
      XELTO_RECORDER_PROFILES_V1: { cycling: { fields: ['calories', 'lapTime'] } },
      [`xelto:garmin:${user.id}:device`]: found(watch, 'garmin'),
      [`xelto:garmin:${user.id}:devices`]: [found(watch, 'garmin')],
      [`xelto:igp:${user.id}`]: found(computer, 'igp'),
      [`xelto:ring:${user.id}`]: { id: worn.id, name: worn.name },
    }),
  );

  const name = `${SERVER}:fa:me`;
  const [copy = ['', '']] = asTexts({
    [`entry:${name}`]: { session: token, value: me, savedAt: now - DAY_MS },
  });
  const index = asTexts({ index: [{ key: name, size: copy[1].length }] });
  stores.set('xelto-offline-reads-v1', new Map([copy, ...index]));

  const rides = [
    hourOf(user.id, now - 2 * DAY_MS, 'finished'),
    hourOf(user.id, now - DAY_MS, 'recording'),
  ];
  const list = asTexts({ recording_sessions: rides.map((ride) => ride.session) });
  stores.set('recording-storage', new Map([...list, ...rides.flatMap((ride) => ride.texts)]));

  // It never reached the server, and its bike computer is sold.
  const ride = rideFile(200, 45);
  const folder = `device-workouts/${user.id}/ble-${Buffer.from('C0:99').toString('hex')}`;
  const files = {
    [`files/${folder}/${stampOf(ride)}.fit`]: ride.file,
    'files/.xelto-auth-session-v3.json': JSON.stringify(session),
    'files/blood.pdf': 'a report',
    'cache/XELTO-2026-12-30T06-07-08-090-.gpx': 'a route',
    ...(system === 'android' && { 'files/ota/.native_version': '3.12.40' }),
  };
  for (const [path, content] of Object.entries(files)) {
    phone.files.contents.set(`file:///${path}`, Buffer.from(content));
  }
  phone.restart();
  return phone;
}
