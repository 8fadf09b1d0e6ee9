type Listener = (...args: unknown[]) => void;

/** What all modules and objects of Expo's native side can do. */
export class NativeObject {
  private listeners = new Map<string, Set<Listener>>();

  addListener(event: string, listener: Listener) {
    const listeners = this.listeners.get(event) ?? new Set();
    this.listeners.set(event, listeners.add(listener));
    return { remove: () => listeners.delete(listener) };
  }
}

export class SharedObject extends NativeObject {
  release() {}
}

export type Modules = Record<string, object | null>;
export type Fail = (fault: string) => void;

/**
 * The native modules by their names; null stands for one that a phone may lack. A call of anything
 * that isn't here fails with its name, even where the app would get over it.
 */
export function standIns(modules: Modules, fail: Fail): Modules {
  const strict = (name: string, known: object) =>
    new Proxy(known, {
      get(_, key) {
        if (key in known || typeof key === 'symbol') return Reflect.get(known, key);
        // No arrow: classes of the script may extend it.
        function unknown() {
          fail(`${name}.${String(key)} was called: no stand-in in phones/ has it`);
        }
        return unknown;
      },
    });
  return new Proxy(modules, {
    get(_, name: string) {
      const known = modules[name];
      if (known === undefined) fail(`The native module ${name} has no stand-in in phones/`);
      return known && strict(name, known);
    },
  });
}
