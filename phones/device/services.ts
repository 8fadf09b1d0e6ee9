import type { Presence } from './presence.ts';
import type { Fail, System } from './system.ts';

const refusal = (why: string) =>
  Object.assign(new Error(`Android refuses the service: ${why}`), {
    code: 'ERR_SERVICE_PROMOTION_FAILED',
  });

interface Given {
  system: System;
  presence: Presence;
  /** Whether location is switched on: no service for places begins without. */
  hasPlaces: () => boolean;
  fail: Fail;
}

/** What lets the app go on while it isn't in front. On Android it begins while it is, or never. */
export function createServices({ system, presence, hasPlaces, fail }: Given) {
  function demandFront(): void {
    if (!presence.inFront()) throw refusal('the app is not in front');
  }

  /** The service of the package for places. It doesn't keep timers going. */
  class BackgroundSession {
    static async ensureStarted() {
      demandFront();
      if (!hasPlaces()) throw refusal('location is switched off');
      presence.begin('location');
    }
    static async stop() {
      presence.end('location');
    }
  }

  return {
    BackgroundSession,
    /** The module of react-native-background-actions. An iPhone only grants some time. */
    backgroundActions: (startTask: (name: string) => void) => ({
      async start({ taskName, foregroundServiceType = [] }: ServiceOptions) {
        if (system === 'ios') return presence.begin('time');
        demandFront();
        if (foregroundServiceType.includes('location') && !hasPlaces()) {
          fail('Android ends the app: its service for places begins while location is off');
        }
        presence.begin('service');
        presence.begin('task');
        if (taskName) startTask(taskName);
      },
      updateNotification: async () => {},
      stop: async () => presence.end('service'),
    }),
  };
}

interface ServiceOptions {
  taskName?: string;
  foregroundServiceType?: string[];
}
