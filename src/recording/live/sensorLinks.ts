import { useEffect, useSyncExternalStore } from 'react';
import { getState, subscribe } from '#/backend/store/store';
import { after } from '#/platform/after';
import { subscribeAppAway } from '#/platform/appState';
import { RecordingService, type RecordingServiceClass } from '../engine/RecordingService';
import type { RecordingSport } from '../types';
import type { PairedSensor } from './pairedSensors';
import { type Reading, type SensorFeed, sensorFeeds } from './sensorFeeds';

/** One screen hands the sensors over to the next without their being disconnected. */
const HAND_OVER_MS = 3000;

export type Readings = Record<Reading, number | null>;
const noReadings: Readings = { hr: null, power: null, cadence: null, speed: null };

type Engine = Pick<
  RecordingServiceClass,
  'on' | 'getStatus' | 'getState' | 'setHr' | 'setPower' | 'setCadence' | 'setSpeed'
>;

const loadManager = async () =>
  (await import('#/devices/protocols/sensors/BleManagerService')).BleSingleton;

/**
 * Owns every link to a paired sensor: from the start of a recording to its end, whatever is on the
 * screen, and before that for as long as somebody sees a screen that shows what the sensors say.
 */
export class SensorLinks {
  private readonly feeds = new Map<string, SensorFeed>();
  private readonly listeners = new Set<() => void>();
  private manager: Awaited<ReturnType<typeof loadManager>> | undefined;
  private sensors: readonly PairedSensor[] = [];
  private sport: RecordingSport = 'cycling';
  private holds = 0;
  private away = false;
  // Each is another object once something in it has changed.
  connected: ReadonlySet<string> = new Set();
  readings = noReadings;
  values: Readonly<Record<string, number | null>> = {};

  constructor(private readonly engine: Engine) {
    const follow = () => {
      const paired = getState().recording.pairedSensors as PairedSensor[];
      if (paired === this.sensors) return;
      this.sensors = paired;
      this.refresh();
    };
    subscribe(follow);
    follow();
    engine.on('status', () => this.refresh());
    // Connected sensors wake the phone with every heartbeat.
    subscribeAppAway((away) => {
      this.away = away;
      this.refresh();
    });
  }

  subscribe = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  };

  /** Keeps all sensors connected until the answer is called. */
  hold(sport = this.sport): () => void {
    this.holds += 1;
    this.sport = sport;
    this.refresh();
    return () => {
      after(HAND_OVER_MS, () => {
        this.holds -= 1;
        this.refresh();
      });
    };
  }

  private refresh(): void {
    // A browser may fail to fetch the manager: the next change tries again.
    this.update().catch(() => undefined);
  }

  private wanted(): SensorFeed[] {
    const status = this.engine.getStatus();
    if (status === 'recording' || status === 'paused') {
      const feeds = sensorFeeds(this.sensors, this.engine.getState().sportType);
      return feeds.filter(({ reading }) => reading);
    }
    return this.holds > 0 && !this.away ? sensorFeeds(this.sensors, this.sport) : [];
  }

  /** Connects and disconnects what has changed, and leaves alone what hasn't. */
  private async update(): Promise<void> {
    if (this.feeds.size === 0 && this.wanted().length === 0) return;
    this.manager ??= await loadManager();
    const { manager, feeds } = this;
    const wanted = new Map(this.wanted().map((feed) => [feed.id, feed]));
    for (const [id, feed] of [...feeds]) {
      if (wanted.has(id)) continue;
      feeds.delete(id);
      void manager.disconnect(id);
      this.silence(feed);
    }
    for (const [id, feed] of wanted) {
      const before = feeds.get(id);
      feeds.set(id, feed);
      if (before?.type === feed.type) continue;
      if (before) this.silence(before);
      void manager.connectById(
        id,
        feed.type,
        (value) => this.take(id, 'reading', value),
        () => this.noteLinks(),
        (value) => this.take(id, 'alsoCadence', value),
        (value) => this.take(id, 'alsoSpeed', value),
      );
    }
    this.noteLinks();
  }

  private take(id: string, kind: 'reading' | 'alsoCadence' | 'alsoSpeed', value: number | null) {
    const feed = this.feeds.get(id);
    if (!feed) return;
    if (kind === 'reading') {
      this.values = { ...this.values, [id]: value };
      if (feed.reading) this.pass(feed.reading, value);
    } else if (feed[kind]) this.pass(kind === 'alsoSpeed' ? 'speed' : 'cadence', value);
    this.noteLinks();
  }

  private silence({ id, reading, alsoCadence, alsoSpeed }: SensorFeed): void {
    this.values = { ...this.values, [id]: null };
    if (reading) this.pass(reading, null);
    if (alsoCadence) this.pass('cadence', null);
    if (alsoSpeed) this.pass('speed', null);
  }

  private pass(reading: Reading, value: number | null): void {
    this.readings = { ...this.readings, [reading]: value };
    const { engine } = this;
    if (reading === 'hr') engine.setHr(value);
    else if (reading === 'power') engine.setPower(value);
    else if (reading === 'cadence') engine.setCadence(value);
    else engine.setSpeed(value);
  }

  private noteLinks(): void {
    const connected = [...this.feeds.keys()].filter((id) => this.manager?.isConnected(id));
    if (connected.join() !== [...this.connected].join()) this.connected = new Set(connected);
    for (const listener of [...this.listeners]) listener();
  }
}

export const sensorLinks = new SensorLinks(RecordingService);

export const useConnectedSensors = (): ReadonlySet<string> =>
  useSyncExternalStore(sensorLinks.subscribe, () => sensorLinks.connected);

/** What the sensors say now; nothing, and no drawing, while the recording itself tells it. */
export const useReadings = (wanted: boolean): Readings =>
  useSyncExternalStore(sensorLinks.subscribe, () => (wanted ? sensorLinks.readings : noReadings));

/** Keeps the paired sensors connected for a screen that shows them. */
export function useSensorLinks() {
  useEffect(() => sensorLinks.hold(), []);
  const values = useSyncExternalStore(sensorLinks.subscribe, () => sensorLinks.values);
  return { values, connected: useConnectedSensors() };
}
