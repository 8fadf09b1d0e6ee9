import { type Modules, NativeObject, SharedObject } from './nativeObjects.ts';

const START = { latitude: 35.7, longitude: 51.4 };
/** In a second: 28 km/h to the north. */
const STEP = 0.00007;
const permission = { status: 'granted', granted: true, canAskAgain: true, accuracy: 'full' };

let told = 0;
/** How many places the phone has told so far. */
export const placesTold = () => told;

/** The phone moves as long as anybody follows it. */
let endRide = () => {};
function ride(tell: (place: typeof START) => void): void {
  let seconds = 0;
  const timer = setInterval(() => {
    seconds += 1;
    told += 1;
    tell({ ...START, latitude: START.latitude + seconds * STEP });
  }, 1000);
  endRide = () => clearInterval(timer);
}

class Watch extends SharedObject {
  withInterval() {}
  restart() {
    ride((coordinates) => {
      const position = { coordinates, horizontalAccuracy: 5, altitude: 1200, speed: null };
      this.emit('positionChanged', { data: { ...position, timestamp: Date.now() } });
    });
    return true;
  }
  removeAllListeners() {}
  override release = () => endRide();
}

class BackgroundSession {
  static async ensureStarted() {}
  static async stop() {}
}

/** For a script that starts: what an earlier one followed has ended with it. */
export function positionModules(): Modules {
  endRide();
  const tasks = Object.assign(new NativeObject(), {
    EVENT_NAME: 'task',
    notifyTaskFinishedAsync: async () => {},
  });
  return {
    // The first is what iPhones record with, the last one is Android's.
    ExpoLocation: {
      getProviderStatusAsync: async () => ({ locationServicesEnabled: true }),
      hasStartedLocationUpdatesAsync: async () => false,
      startLocationUpdatesAsync: async (taskName: string) =>
        ride((place) => {
          const coords = { ...place, accuracy: 5, altitude: 1200, speed: -1 };
          const data = { locations: [{ coords, timestamp: Date.now() }] };
          tasks.emit('task', { data, executionInfo: { taskName } });
        }),
      stopLocationUpdatesAsync: async () => endRide(),
    },
    ExpoTaskManager: tasks,
    LocationModuleNext: {
      BackgroundSession,
      getForegroundPermissions: async () => permission,
      requestForegroundPermissions: async () => permission,
      watchPosition: () => new Watch(),
    },
  };
}
