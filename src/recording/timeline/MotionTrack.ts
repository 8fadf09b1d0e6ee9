import type { PositionFix } from '#/platform/positionWatch';
import { amountOf } from '#/workout-model/numbers';
import { haversine, isPlace } from '#/workout-model/places';
import { SLOWEST_KMH } from '../statistics/recordingTotals';
import type { LiveReadings } from '../types';
import { DistanceCount } from './DistanceCount';
import { RecordingSensorTimeline } from './RecordingSensorTimeline';

const FASTEST_MPS = 130 / 3.6;
const WORST_ACCURACY_M = 50;
const LONGEST_GAP_MS = 10_000;
/** How much of a new speed goes into the smoothed one. */
const NEW_SHARE = 0.35;

const finite = (value: number | null): number | null => (Number.isFinite(value) ? value : null);

const noReadings = (): LiveReadings => ({
  hr: null,
  power: null,
  cadence: null,
  speed: null,
  lat: null,
  lng: null,
  alt: null,
});

/** All that sensors and satellites say, as one speed, one distance and one position for any time. */
export class MotionTrack {
  /** The latest value of each reading. */
  buf = noReadings();
  gpsHasFix = false;
  gpsAccuracy: number | null = null;
  private readonly sensors = new RecordingSensorTimeline();
  private readonly wheel = new RecordingSensorTimeline();
  private readonly gps = new RecordingSensorTimeline();
  private count = new DistanceCount();
  private last: { lat: number; lng: number; at: number } | null = null;
  private smoothedSpeed: number | null = null;
  /** A device may begin with where it was a while ago. */
  private isFirstStretch = true;

  get distance(): number {
    return this.count.metres;
  }

  setSensor(key: 'hr' | 'power' | 'cadence', value: number | null, at: number): void {
    const reading = amountOf(value);
    // A strap without contact to the skin sends 0.
    this.buf[key] = key === 'hr' ? reading || null : reading;
    this.sensors.set(key, this.buf[key], at);
  }

  setWheelSpeed(value: number | null, at: number): void {
    this.wheel.set('speed', amountOf(value), at);
    this.buf.speed = this.speedAt(at);
  }

  wheelSpeedAt = (time: number): number | null => this.wheel.value('speed', time);

  /** A wheel knows better than satellites. */
  speedAt = (time: number): number | null =>
    this.wheelSpeedAt(time) ?? this.gps.value('speed', time);

  readingsAt = (time: number): LiveReadings => ({
    hr: this.sensors.value('hr', time),
    power: this.sensors.value('power', time),
    cadence: this.sensors.value('cadence', time),
    speed: this.speedAt(time),
    lat: this.sensors.value('lat', time),
    lng: this.sensors.value('lng', time),
    alt: this.sensors.value('alt', time),
  });

  distanceAt = (time: number): number => this.sensors.value('distance', time) ?? 0;

  /** Takes over what holds now. */
  refresh(now: number): void {
    this.buf = this.readingsAt(now);
    if (this.buf.lat === null) this.gpsHasFix = false;
  }

  /** Counts anew; the readings go on. */
  clear(): void {
    this.count = new DistanceCount();
    this.last = null;
    this.smoothedSpeed = null;
    this.isFirstStretch = true;
    this.gpsHasFix = false;
    this.gpsAccuracy = null;
  }

  addWheelDistance(from: number, to: number): void {
    for (const { from: start, to: end, value } of this.wheel.speedIntervals(from, to)) {
      this.addDistance(start, end, ((value / 3.6) * (end - start)) / 1000);
    }
  }

  /** False for a fix that is of no use. */
  addFix(fix: PositionFix, at: number, counts: boolean): boolean {
    const { lat, lng, accuracy } = fix;
    if (!isPlace(lat, lng) || (accuracy !== null && accuracy > WORST_ACCURACY_M)) {
      this.gpsHasFix = false;
      return false;
    }
    const reported = amountOf(fix.speed);
    const speed = reported !== null && reported <= FASTEST_MPS ? reported * 3.6 : null;
    const segmentSpeed = this.addSegment(fix, at, speed, counts);
    const newSpeed = speed ?? segmentSpeed;
    this.last = { lat, lng, at };
    this.gpsHasFix = true;
    this.gpsAccuracy = finite(accuracy);
    this.gps.set('speed', newSpeed === null ? null : this.smooth(newSpeed), at);
    Object.assign(this.buf, { lat, lng, alt: finite(fix.alt), speed: this.speedAt(at) });
    for (const key of ['lat', 'lng', 'alt'] as const) this.sensors.set(key, this.buf[key], at);
    this.sensors.set('distance', this.distance, at);
    return true;
  }

  /** What follows is not joined to what was. */
  forgetPosition(): void {
    this.last = null;
  }

  /** Counts the way from the fix before, and gives its speed in km/h when it can be believed. */
  private addSegment(
    { lat, lng }: PositionFix,
    at: number,
    reported: number | null,
    counts: boolean,
  ): number | null {
    const { last, isFirstStretch } = this;
    if (!last) return null;
    this.isFirstStretch = false;
    if (at - last.at > LONGEST_GAP_MS) return null;
    if (counts) this.addWheelDistance(last.at, at);
    const seconds = Math.max((at - last.at) / 1000, 0.1);
    const metres = haversine(last.lat, last.lng, lat, lng);
    if (metres === 0 || metres >= FASTEST_MPS * Math.max(seconds, 1.5)) return null;
    const speed = (metres / seconds) * 3.6;
    // A position wanders also at rest; a reported speed doesn't.
    if (counts && (reported ?? speed) >= SLOWEST_KMH) this.addDistance(last.at, at, metres);
    return isFirstStretch || speed > FASTEST_MPS * 3.6 ? null : speed;
  }

  private addDistance(from: number, to: number, metres: number): void {
    if (this.count.add(from, to, metres)) this.sensors.set('distance', this.distance, to);
  }

  private smooth(speed: number): number {
    const before = this.smoothedSpeed ?? speed;
    this.smoothedSpeed = NEW_SHARE * speed + (1 - NEW_SHARE) * before;
    return this.smoothedSpeed;
  }
}
