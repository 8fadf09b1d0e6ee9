import type { Presence } from './presence.ts';
import type { Fail, System } from './system.ts';

const refusal = (why: string) =>
  Object.assign(new Error(`Android refuses the service: ${why}`), {
    code: 'ERR_SERVICE_PROMOTION_FAILED',
  });

interface Given {
  system: System;
  presence: Presence;
  /** Whether a service of this kind may begin now: for places, or for devices nearby. */
  mayBegin: (kind: string) => boolean;
  fail: Fail;
}

/** What lets the app go on while it isn't in front. On Android it begins while it is, or never. */
export function createServices({ system, presence, mayBegin, fail }: Given) {
  function demandFront(): void {
    if (!presence.inFront()) throw refusal('the app is not in front');
  }

  /** The service of the package for places. It doesn't keep timers going. */
  class BackgroundSession {
    static async ensureStarted() {
      demandFront();
      if (!mayBegin('location')) throw refusal('location is switched off');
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
        for (const kind of foregroundServiceType) {
          if (!mayBegin(kind)) fail(`Android ends the app: its service began as "${kind}"`);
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
