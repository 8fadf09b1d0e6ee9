/*
 * Keeps Bluetooth sensors connected for as long as somebody wants them and passes their readings
 * on to listeners. Wanting a sensor puts an entry in `sensors`, and `attempt` opens its link,
 * after which `measure` subscribes and `receive` decodes what arrives. Failures and losses lead
 * through `reconnectLater` or `reconnect` back to `attempt`, until `disconnect` aborts the entry's
 * `unwanted` signal. Where the phone handles one thing at a time, a running scan also holds back
 * attempts for sensors that it hasn't found.
 */
import { after } from '#/platform/after';
import { askBluetoothPermission, bluetooth } from '#/platform/bluetooth';
import type { BluetoothCentral, BluetoothLink } from '#/platform/bluetoothCentral';
import type { FoundDevice } from '#/platform/bluetoothRadio';
import { standardUuid } from '../wire/standardUuid';
import {
  CrankCadence,
  crankOfPowerMeter,
  crankOfSensor,
  readHeartRate,
  readPower,
  type SensorType,
  WheelSpeed,
} from './measurements';

const HEART_RATE = { service: standardUuid('180d'), characteristic: standardUuid('2a37') };
const CYCLING_POWER = { service: standardUuid('1818'), characteristic: standardUuid('2a63') };
const SPEED_AND_CADENCE = { service: standardUuid('1816'), characteristic: standardUuid('2a5b') };
const BATTERY = { service: standardUuid('180f'), characteristic: standardUuid('2a19') };

/**
 * `speed` and `csc` listen to the same characteristic; they differ in which reading `receive`
 * treats as the main one.
 */
const SOURCES: Record<SensorType, { service: string; characteristic: string }> = {
  hr: HEART_RATE,
  power: CYCLING_POWER,
  speed: SPEED_AND_CADENCE,
  csc: SPEED_AND_CADENCE,
};

/** What a sensor that announces a service is probably wanted for. */
export const SERVICE_TO_TYPE: Readonly<Record<string, SensorType>> = {
  [HEART_RATE.service]: 'hr',
  [CYCLING_POWER.service]: 'power',
  [SPEED_AND_CADENCE.service]: 'csc',
};

/** The same for all, so that one scan looks for every sensor. */
const ANNOUNCED = Object.keys(SERVICE_TO_TYPE);

const SCAN_MS = 15_000;
const REPORT_EVERY_MS = 500;
const CONNECT_MS = 8000;
const RECONNECT_MS = 3000;
const SUBSCRIBE_AGAIN_MS = 300;
const LONGEST_PAUSE_MS = 30_000;

export interface SensorScanResult {
  device: FoundDevice;
  suggestedType: SensorType | undefined;
}

/** Gets null when the sensor is lost. */
type SensorListener = (value: number | null) => unknown;

/** A sensor that somebody wants, connected or not. */
interface Sensor {
  id: string;
  type: SensorType;
  onValue: SensorListener;
  onCadence?: SensorListener | undefined;
  onSpeed?: SensorListener | undefined;
  onBattery?: SensorListener | undefined;
  /**
   * Handed to a listener that joins later; null again after a loss.
   */
  lastValue: number | null;
  link: BluetoothLink | null;
  /**
   * The attempt under way, shared by whoever asks meanwhile.
   */
  attempt: Promise<void> | null;
  /**
   * Ends only the present attempt; the sensor stays wanted and is tried again.
   */
  callOffAttempt: () => void;
  /**
   * Aborted once, by `disconnect`, and for good: wanting the sensor again makes a new entry.
   */
  unwanted: AbortController;
  stopMeasuring: () => void;
  /** Calls off whatever is to be tried again: the subscription or the connection. */
  stopWaiting: () => void;
  /**
   * Pause before the next try to subscribe. It doubles with each failure and starts over with a
   * reading or a new link.
   */
  pauseMs: number;
  /**
   * Replaced, like `crank`, after a loss or a change of type, so that nothing from before carries
   * over.
   */
  wheel: WheelSpeed;
  crank: CrankCadence;
}

const nothing = () => undefined;

/** An iPhone waits for a sensor also behind a locked screen, where the app's timers stand still. */
const patience = () => (bluetooth().oneAtATime ? CONNECT_MS : undefined);

const freshReadings = (type: SensorType) => ({
  lastValue: null,
  wheel: new WheelSpeed(),
  crank: new CrankCadence(type === 'power'),
});

/** A faulty listener must not keep the values from the others. */
async function deliver(listener: SensorListener | undefined, value: number | null): Promise<void> {
  // Awaiting the listener also catches the rejection of an asynchronous one.
  try {
    await listener?.(value);
  } catch {}
}

/** Reads standard heart rate, power, speed and cadence sensors, and keeps them connected. */
export class BleManagerService {
  private readonly sensors = new Map<string, Sensor>();
  private destroyed = false;
  private endScan = nothing;
  /** When the scan that runs has last reported each device. */
  private scanned: Map<string, number> | null = null;

  requestPermissions(): Promise<boolean> {
    return askBluetoothPermission();
  }

  async isBluethoothEnabled(): Promise<boolean> {
    return (await bluetooth().state()) === 'on';
  }

  /** The phone's Bluetooth, which all links to devices share. */
  getNativeManager(): BluetoothCentral {
    return bluetooth();
  }

  /** `failed` is called when the phone ends the scan, or doesn't begin it. */
  startScan(callback: (result: SensorScanResult) => void, failed?: (error: unknown) => void): void {
    if (this.destroyed) return;
    // Otherwise the timer of the former scan would cut the new one short.
    this.stopScan();
    const reportedAt = new Map<string, number>();
    this.scanned = reportedAt;
    if (bluetooth().oneAtATime) {
      // An attempt would keep the radio from the scan. `scanned` is set by now, so `isResting`
      // holds the sensor back when its retry comes.
      for (const { link, callOffAttempt } of this.sensors.values()) if (!link) callOffAttempt();
    }
    const report = (device: FoundDevice) => {
      const now = Date.now();
      if (now - (reportedAt.get(device.id) ?? 0) < REPORT_EVERY_MS) return;
      reportedAt.set(device.id, now);
      // The first announced service that is known decides; without one the type stays undefined.
      const suggestedType = device.serviceUUIDs.map((each) => SERVICE_TO_TYPE[each]).find(Boolean);
      callback({ device, suggestedType });
    };
    const stop = bluetooth().scan({ services: ANNOUNCED, repeats: true }, report, (error) => {
      this.stopScan();
      failed?.(error);
    });
    const stopTimer = after(SCAN_MS, () => this.stopScan());
    this.endScan = () => {
      stop();
      stopTimer();
    };
  }

  stopScan(): void {
    // Replaced by a function that does nothing, so stopping twice is harmless. Clearing `scanned`
    // lets resting sensors be tried again.
    this.endScan();
    this.endScan = nothing;
    this.scanned = null;
  }

  /** Wants a sensor until `disconnect`. Out of range, it is tried again and again. */
  async connectById(
    id: string,
    type: SensorType,
    onValue: SensorListener,
    onConnected?: () => unknown,
    onCadence?: SensorListener,
    onSpeed?: SensorListener,
  ): Promise<void> {
    if (this.destroyed) return;
    // One listener per sensor: a second call for the same id takes the place of the first.
    const sensor = this.want(id, type, onValue);
    // With `csc` the cadence already arrives as the main value.
    sensor.onCadence = type === 'power' || type === 'speed' ? onCadence : undefined;
    sensor.onSpeed = onSpeed;
    // Limited on every phone, so that the caller gets an answer. Later attempts go by `patience`.
    if (!sensor.link) await this.attempt(sensor, CONNECT_MS);
    else if (type !== 'speed' && sensor.lastValue !== null) void deliver(onValue, sensor.lastValue);
    // Told for this call only, not when the sensor comes back later. The signal is checked because
    // `disconnect` may have come during the attempt.
    if (sensor.link && !sensor.unwanted.signal.aborted) void deliver(onConnected, null);
  }

  /** Wants a sensor that a scan has just found. */
  async connect(
    device: Pick<FoundDevice, 'id'>,
    type: SensorType,
    onValue: SensorListener,
    onBattery?: SensorListener,
  ): Promise<void> {
    if (this.destroyed) return;
    const sensor = this.want(device.id, type, onValue);
    if (onBattery) sensor.onBattery = onBattery;
    if (!sensor.link) await this.attempt(sensor, patience());
  }

  async disconnect(id: string): Promise<void> {
    const sensor = this.sensors.get(id);
    if (!sensor) return;
    // Removed before anything is awaited, so that wanting the same sensor meanwhile starts with a
    // new entry.
    this.sensors.delete(id);
    // Must come before the attempt is called off, whose failure would otherwise set a timer to
    // reconnect.
    sensor.unwanted.abort();
    sensor.callOffAttempt();
    sensor.stopWaiting();
    void deliver(sensor.onSpeed, null);
    await sensor.link?.close();
  }

  async disconnectAll(): Promise<void> {
    // Goes over a copy of the keys, since `disconnect` deletes from the map.
    for (const id of [...this.sensors.keys()]) await this.disconnect(id);
  }

  isConnected(id: string): boolean {
    return Boolean(this.sensors.get(id)?.link);
  }

  /** Ends what this manager does; the phone's Bluetooth stays for the others. */
  async destroy(): Promise<void> {
    // Set first, so that nobody can add a sensor or begin a scan while the rest is being closed.
    this.destroyed = true;
    this.stopScan();
    await this.disconnectAll();
  }

  private want(id: string, type: SensorType, onValue: SensorListener): Sensor {
    const known = this.sensors.get(id);
    if (known) {
      known.onValue = onValue;
      if (known.type !== type) {
        // Another type needs another subscription, but the link can stay.
        Object.assign(known, { type, ...freshReadings(type) });
        if (known.link) this.measure(known, known.link);
      }
      return known;
    }
    const sensor: Sensor = {
      id,
      type,
      onValue,
      link: null,
      attempt: null,
      callOffAttempt: nothing,
      unwanted: new AbortController(),
      stopMeasuring: nothing,
      stopWaiting: nothing,
      pauseMs: SUBSCRIBE_AGAIN_MS,
      ...freshReadings(type),
    };
    this.sensors.set(id, sensor);
    return sensor;
  }

  private attempt(sensor: Sensor, timeoutMs?: number): Promise<void> {
    // Never two attempts for one sensor at a time. Whoever joins shares the first one's time
    // limit.
    sensor.attempt ??= this.open(sensor, timeoutMs).finally(() => {
      sensor.attempt = null;
    });
    return sensor.attempt;
  }

  private async open(sensor: Sensor, timeoutMs: number | undefined): Promise<void> {
    // This attempt takes the place of the retry that may be due.
    sensor.stopWaiting();
    // Ends without a link and looks again in three seconds.
    if (this.isResting(sensor)) return this.reconnectLater(sensor);
    const { signal } = sensor.unwanted;
    // New for each attempt and apart from `unwanted`, so that giving way to a scan doesn't give up
    // the sensor.
    const calledOff = new AbortController();
    sensor.callOffAttempt = () => calledOff.abort();
    let link: BluetoothLink | undefined;
    try {
      const opened = await bluetooth().connect(sensor.id, {
        timeoutMs,
        announces: ANNOUNCED,
        isLasting: true,
        signal: calledOff.signal,
      });
      // Kept outside the `try` block, so that a link that opened but failed afterwards gets
      // closed.
      link = opened;
      opened.onLost(() => this.lose(sensor, opened));
      await opened.services();
      // `disconnect` may have run during the waits above. It found no link in the entry, so
      // closing this one is left to this line.
      if (signal.aborted) return await opened.close();
      sensor.link = opened;
      sensor.pauseMs = SUBSCRIBE_AGAIN_MS;
      this.measure(sensor, opened);
      if (sensor.onBattery) this.watchBattery(sensor, opened);
    } catch {
      sensor.link = null;
      await link?.close();
      this.reconnectLater(sensor);
    }
  }

  /** While Android tries a sensor that isn't there, the user's search hears little. */
  private isResting({ id }: Sensor): boolean {
    // A sensor that the scan has found may be connected while the scan still runs.
    return bluetooth().oneAtATime && this.scanned !== null && !this.scanned.has(id);
  }

  private watchBattery(sensor: Sensor, link: BluetoothLink): void {
    link.subscribe(BATTERY.service, BATTERY.characteristic, ([level]) => {
      if (level !== undefined) void deliver(sensor.onBattery, level);
    });
  }

  private measure(sensor: Sensor, link: BluetoothLink): void {
    // Otherwise the old subscription or its pending retry would go on beside the new one.
    sensor.stopMeasuring();
    sensor.stopWaiting();
    const { service, characteristic } = SOURCES[sensor.type];
    sensor.stopMeasuring = link.subscribe(
      service,
      characteristic,
      (bytes) => {
        sensor.pauseMs = SUBSCRIBE_AGAIN_MS;
        this.receive(sensor, bytes);
      },
      () => {
        // By the time this fires the link may be lost or replaced; the subscription belongs to the
        // old one only.
        sensor.stopWaiting = after(sensor.pauseMs, () => {
          if (sensor.link === link) this.measure(sensor, link);
        });
        // A device that lacks what it is wanted for would be asked all through a ride.
        sensor.pauseMs = Math.min(sensor.pauseMs * 2, LONGEST_PAUSE_MS);
      },
    );
  }

  private receive(sensor: Sensor, bytes: Uint8Array): void {
    const { type } = sensor;
    const tell = (listener: SensorListener | undefined, value: number | null) => {
      // A packet without the wanted reading is passed over: to a listener, null means that the
      // sensor is lost.
      if (value !== null) void deliver(listener, value);
    };
    const tellValue = (value: number | null) => {
      sensor.lastValue = value ?? sensor.lastValue;
      tell(sensor.onValue, value);
    };
    if (type === 'hr') {
      tellValue(readHeartRate(bytes));
    } else if (type === 'power') {
      tellValue(readPower(bytes));
      tell(sensor.onCadence, sensor.crank.read(crankOfPowerMeter(bytes)));
    } else {
      // Both are read from every packet, whoever listens, so that neither misses a step of its
      // counter.
      const speed = sensor.wheel.read(bytes);
      const cadence = sensor.crank.read(crankOfSensor(bytes));
      tell(sensor.onSpeed, speed);
      if (type === 'speed') tell(sensor.onCadence, cadence);
      tellValue(type === 'speed' ? speed : cadence);
    }
  }

  private lose(sensor: Sensor, link: BluetoothLink): void {
    // A late report about a former link must not end the present one.
    if (sensor.link !== link) return;
    sensor.link = null;
    sensor.stopWaiting();
    // Also clears the last value, so a new listener isn't given a reading from before the loss.
    Object.assign(sensor, freshReadings(sensor.type));
    void deliver(sensor.onSpeed, null);
    void deliver(sensor.onValue, null);
    void deliver(sensor.onCadence, null);
    // With one attempt at a time a pause leaves room for other sensors. Elsewhere the attempt
    // starts at once and waits without a limit.
    if (bluetooth().oneAtATime) this.reconnectLater(sensor);
    else this.reconnect(sensor);
  }

  private reconnectLater(sensor: Sensor): void {
    if (sensor.unwanted.signal.aborted) return;
    // At most one retry is pending per sensor.
    sensor.stopWaiting();
    sensor.stopWaiting = after(RECONNECT_MS, () => this.reconnect(sensor));
  }

  private reconnect(sensor: Sensor): void {
    if (sensor.unwanted.signal.aborted) return;
    void this.attempt(sensor, patience());
  }
}

/** The one manager of the app. */
export const BleSingleton = new BleManagerService();
