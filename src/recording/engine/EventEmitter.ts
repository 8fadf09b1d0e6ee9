/*
 * Keeps a list of listeners for each event name and calls them in the order they were added. A
 * listener that throws, or whose promise rejects, is caught, so the loop goes on to the next.
 * Failures are logged once per event until they are reset.
 */
import { DebugLogger } from '#/backend/services/logger';

type Listener<Arguments extends unknown[]> = (...args: Arguments) => unknown;

/** Tells listeners of events; one that fails keeps no other from hearing. */
export class EventEmitter<Events extends Record<string, unknown[]>> {
  private readonly _listeners = new Map<keyof Events, Listener<never[]>[]>();
  /** Of each event, only the first failure is logged. */
  private readonly listenerFailures = new Set<keyof Events>();

  on<Name extends keyof Events>(event: Name, listener: Listener<Events[Name]>): this {
    // A new array replaces the old one, so an emit under way finishes with the listeners it began
    // with.
    this._listeners.set(event, [...(this._listeners.get(event) ?? []), listener]);
    return this;
  }

  off<Name extends keyof Events>(event: Name, listener: Listener<Events[Name]>): this {
    // Drops every registration of this same function, also when it was added twice.
    const others = this._listeners.get(event)?.filter((each) => each !== listener);
    this._listeners.set(event, others ?? []);
    return this;
  }

  removeListener<Name extends keyof Events>(event: Name, listener: Listener<Events[Name]>): this {
    return this.off(event, listener);
  }

  emit<Name extends keyof Events>(event: Name, ...args: Events[Name]): void {
    for (const listener of this._listeners.get(event) ?? []) {
      try {
        const result = (listener as Listener<Events[Name]>)(...args);
        // The try block can't catch a later rejection, so a promise gets its own handler; emit
        // doesn't wait for it.
        if (typeof (result as PromiseLike<unknown> | undefined)?.then === 'function') {
          Promise.resolve(result).catch((error) => this.listenerFailed(event, error));
        }
      } catch (error) {
        this.listenerFailed(event, error);
      }
    }
  }

  resetListenerFailures(): void {
    this.listenerFailures.clear();
  }

  private listenerFailed(event: keyof Events, error: unknown): void {
    if (this.listenerFailures.has(event)) return;
    this.listenerFailures.add(event);
    DebugLogger.exception('RecordingListener', error, { event });
  }
}
