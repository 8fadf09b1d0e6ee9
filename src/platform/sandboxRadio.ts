/*
 * Offers a `Radio` to a browser page by passing its calls to a server under `/sandbox/radio`. The
 * first use opens one event stream, whose `phone` event brings the id that `send` puts into its
 * requests. Calls made through `ask` wait for one another, while connecting and disconnecting go
 * out at once. Reports come back over the stream and find their receiver by the number that
 * `follow` or `connect` gave it. When the stream breaks, all receivers left are told of a failure,
 * and the next use opens a new stream.
 */
import { fromBase64, toBase64 } from './base64';
import { BluetoothError, BluetoothFailure, type Radio } from './bluetoothRadio';

/** What the sandbox reports: an answer to `listener`, whose number the page chose itself. */
interface Report {
  listener: number;
  /**
   * Scans read this one; subscriptions read `bytes`, which come as base64.
   */
  value?: unknown;
  bytes?: string;
  failure?: { errorCode: number; message: string };
}

/** The simulated devices that live in the sandbox: calls go there by POST, reports come as events. */
export function sandboxRadio(): Radio {
  /** The name under which the sandbox knows this page; null without a sandbox. */
  let phone: Promise<string | null> | null = null;
  // Holds whoever still waits for reports. One that arrives after its receiver was removed finds
  // no entry and is dropped.
  const listeners = new Map<number, (report: Report) => void>();
  let numbers = 0;
  // Writes must arrive in the order in which they were made.
  let calls: Promise<unknown> = Promise.resolve();

  function open(): Promise<string | null> {
    return new Promise((resolve) => {
      // This null stays in `phone`, so that later calls get the same answer without trying again.
      if (typeof EventSource === 'undefined') return resolve(null);
      const events = new EventSource('/sandbox/radio');
      events.addEventListener('phone', ({ data }) => resolve(data));
      events.addEventListener('message', ({ data }) => {
        const report: Report = JSON.parse(data);
        listeners.get(report.listener)?.(report);
      });
      events.addEventListener('error', () => {
        // Closing keeps the EventSource from connecting again by itself, which would go on beside
        // the stream that the next call opens.
        events.close();
        phone = null;
        // Ends the wait of those who called before the id came; once it has come, this changes
        // nothing.
        resolve(null);
        const failure = { errorCode: BluetoothFailure.disconnected, message: 'Sandbox has gone' };
        // Copied and emptied before anyone is told: a receiver that starts something new in
        // response keeps its new entry.
        const left = [...listeners];
        listeners.clear();
        for (const [listener, tell] of left) tell({ listener, failure });
      });
    });
  }

  const opened = () => {
    // The promise is kept, not its outcome, so that calls made while the stream is opening share
    // it.
    phone ??= open();
    return phone;
  };

  async function send<Result>(call: string, body: object): Promise<Result> {
    const from = await opened();
    if (!from)
      throw new BluetoothError(BluetoothFailure.unsupported, 'No Bluetooth in this browser');
    const answer = await fetch(`/sandbox/radio/${call}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ phone: from, ...body }),
    });
    const { result, failure } = await answer.json();
    // A refusal comes in the body of the answer and is thrown here as an error of the radio.
    if (failure) throw new BluetoothError(failure.errorCode, failure.message);
    return result;
  }

  function ask<Result>(call: string, body: object): Promise<Result> {
    const asked = calls.then(() => send<Result>(call, body));
    // The queue goes on after a failure, which only the caller gets to see. Otherwise one refused
    // write would fail all calls behind it.
    calls = asked.catch(() => undefined);
    return asked;
  }

  /** Starts what goes on reporting; the answer ends it. */
  function follow(call: string, body: object, tell: (report: Report) => void): () => void {
    numbers += 1;
    const listener = numbers;
    // Entered before the request leaves, as the first report may come sooner than the answer to
    // it.
    listeners.set(listener, tell);
    ask(call, { ...body, listener }).catch((failure) =>
      listeners.get(listener)?.({ listener, failure }),
    );
    return () => {
      // Removed at once, so that nothing more is told while the stop waits its turn behind earlier
      // calls.
      listeners.delete(listener);
      ask('stop', { listener }).catch(() => undefined);
    };
  }

  const failureOf = ({ failure }: Report) =>
    failure && new BluetoothError(failure.errorCode, failure.message);

  return {
    oneAtATime: false,
    state: async () => ((await opened()) ? 'on' : 'unsupported'),
    watchState(listener) {
      let wanted = true;
      // Tells the state once, as soon as it is known, unless the watcher has left by then.
      void opened().then((found) => wanted && listener(found ? 'on' : 'unsupported'));
      return () => {
        wanted = false;
      };
    },
    switchOn: async () => undefined,
    scan: (services, repeats, found, failed) =>
      follow('scan', { services, repeats }, (report) => {
        const error = failureOf(report);
        if (error) failed(error);
        else found(report.value as Parameters<typeof found>[0]);
      }),
    connect(id, mtu, lost) {
      numbers += 1;
      const listener = numbers;
      // Whatever is reported under this number means that the connection is lost, a broken stream
      // included. The entry goes first, so `lost` is called once at most.
      listeners.set(listener, () => {
        listeners.delete(listener);
        lost();
      });
      // A device may take long to answer: others, and calling it off, mustn't wait for it.
      return send('connect', { id, mtu, listener });
    },
    disconnect: (id) => send('disconnect', { id }),
    requestMtu: (id, mtu) => ask('requestMtu', { id, mtu }),
    hurry: async () => undefined,
    services: (id) => ask('services', { id }),
    read: async (id, service, characteristic) =>
      fromBase64(await ask('read', { id, service, characteristic })),
    write: (id, service, characteristic, bytes, withResponse) =>
      ask('write', { id, service, characteristic, bytes: toBase64(bytes), withResponse }),
    subscribe: (id, service, characteristic, received, failed) =>
      follow('subscribe', { id, service, characteristic }, (report) => {
        const error = failureOf(report);
        if (error) failed(error);
        else if (report.bytes !== undefined) received(fromBase64(report.bytes));
      }),
  };
}
