import { type Modules, NativeObject, SharedObject } from './nativeObjects.ts';
import type { Presence } from './presence.ts';
import type { Questions } from './questions.ts';

const START = { latitude: 35.7, longitude: 51.4 };
/** In a second: 28 km/h to the north. */
const STEP = 0.00007;

export type Sky = ReturnType<typeof createSky>;

/** What the phone knows of its place. It moves as long as anybody follows it. */
export function createSky() {
  return {
    /** Whether location is switched on in the system's settings. */
    on: true,
    /** As during a ride: the phone doesn't sleep. */
    isFollowed: false,
    /** Ends what the script follows. */
    stop: () => {},
    follow(tell: (place: typeof START) => void) {
      this.stop();
      let seconds = 0;
      this.isFollowed = true;
      const timer = setInterval(() => {
        seconds += 1;
        if (this.on) tell({ ...START, latitude: START.latitude + seconds * STEP });
      }, 1000);
      this.stop = () => {
        clearInterval(timer);
        this.isFollowed = false;
      };
    },
  };
}

/** Both packages for places: iPhones record with the first, Android with the next one. */
export function positionModules(
  sky: Sky,
  presence: Presence,
  questions: Questions,
  next: object,
): Modules {
  const tasks = Object.assign(new NativeObject(), {
    EVENT_NAME: 'task',
    notifyTaskFinishedAsync: async () => {},
  });

  class Watch extends SharedObject {
    withInterval() {}
    restart() {
      sky.follow((coordinates) => {
        const position = { coordinates, horizontalAccuracy: 5, altitude: 1200, speed: null };
        this.emit('positionChanged', { data: { ...position, timestamp: Date.now() } });
      });
      return true;
    }
    override release = () => sky.stop();
  }

  return {
    ExpoLocation: {
      getProviderStatusAsync: async () => ({ locationServicesEnabled: sky.on }),
      enableNetworkProviderAsync: () =>
        questions.ask('switch location on', {
          yes() {
            sky.on = true;
          },
          no() {
            throw new Error('Location request failed due to unsatisfied device settings');
          },
        }),
      hasStartedLocationUpdatesAsync: async () => false,
      startLocationUpdatesAsync: async (taskName: string) =>
        sky.follow((place) => {
          const height = { altitude: 1200, altitudeAccuracy: 3 };
          const coords = { ...place, ...height, accuracy: 5, speed: -1 };
          const data = { locations: [{ coords, timestamp: Date.now() }] };
          presence.noteEvent();
          tasks.emit('task', { data, executionInfo: { taskName } });
        }),
      stopLocationUpdatesAsync: async () => sky.stop(),
      getCurrentPositionAsync: async () => ({
        coords: { ...START, accuracy: 5 },
        timestamp: Date.now(),
      }),
    },
    ExpoTaskManager: tasks,
    LocationModuleNext: {
      ...next,
      hasLocationServicesEnabled: () => sky.on,
      watchPosition: () => new Watch(),
      getPosition: async () => ({
        coordinates: START,
        horizontalAccuracy: 5,
        timestamp: Date.now(),
      }),
    },
  };
}
