import type { Modules, NativeObject } from './nativeObjects.ts';
import type { Presence } from './presence.ts';

/** What Android's messaging service hands to the app. */
export interface Message {
  messageId: string;
  data: Record<string, string>;
}

interface Notice {
  request: { identifier: string; content: object; trigger: object };
  date: number;
}

/** Android's notifications: a message reaches the script alone, and what that puts up stands here. */
export function createTray(presence: Presence, module: (name: string) => NativeObject | undefined) {
  const shown = new Map<string, Notice>();
  /** In front the script says what becomes of each. */
  const undecided = new Map<string, Notice>();
  let taskName = '';

  function decide(notice: Notice): void {
    const id = notice.request.identifier;
    undecided.set(id, notice);
    module('ExpoNotificationsEmitter')?.emit('onDidReceiveNotification', notice);
    module('ExpoNotificationsHandlerModule')?.emit('onHandleNotification', {
      id,
      notification: notice,
    });
  }

  const modules: Modules = {
    ExpoBackgroundNotificationTasksModule: {
      async registerTaskAsync(name: string) {
        taskName = name;
      },
    },
    ExpoNotificationPresenter: { dismissAllNotificationsAsync: async () => shown.clear() },
    ExpoNotificationScheduler: {
      async scheduleNotificationAsync(identifier: string, content: object, trigger: object) {
        const notice = { request: { identifier, content, trigger }, date: Date.now() };
        if (presence.inFront()) decide(notice);
        else shown.set(identifier, notice);
      },
    },
    ExpoNotificationsHandlerModule: {
      async handleNotificationAsync(id: string, { shouldShowBanner = false }) {
        const notice = undecided.get(id);
        if (notice && shouldShowBanner) shown.set(id, notice);
      },
    },
    ExpoTaskManager: { notifyTaskFinishedAsync: async () => presence.end('task') },
  };

  return {
    modules,
    shown,
    receive(message: Message) {
      const { messageId: identifier, data } = message;
      const trigger = { type: 'push', remoteMessage: message };
      const request = { identifier, content: { title: null, data }, trigger };
      if (presence.inFront()) decide({ request, date: Date.now() });
      // Its timers run until the task is done.
      presence.begin('task');
      module('ExpoTaskManager')?.emit('task', {
        data: message,
        executionInfo: { taskName, eventId: identifier },
      });
    },
    /** The user presses the newest one. */
    press() {
      const [id, notification] = [...shown].at(-1) ?? [];
      if (id) shown.delete(id);
      module('ExpoNotificationsEmitter')?.emit('onDidReceiveNotificationResponse', {
        actionIdentifier: 'expo.modules.notifications.actions.DEFAULT',
        notification,
      });
    },
  };
}
