export type System = 'android' | 'ios';
export type Ask = (path: string, init: RequestInit) => Promise<Response>;
export type Tell = (event: string, args: unknown[]) => void;

interface Request {
  method: string;
  url: string;
  headers: Record<string, string>;
  data: { string?: string; formData?: { fieldName: string; string: string }[] };
}

/** How the script sends requests. They go to the sandbox, whatever server the build has. */
export function sendRequest(system: System, ask: Ask, tell: Tell): (...args: never[]) => void {
  async function send(id: number, { method, url, headers, data }: Request) {
    const { pathname, search } = new URL(url);
    const form = data.formData && new FormData();
    for (const { fieldName, string } of data.formData ?? []) form?.append(fieldName, string);
    const body = form ?? data.string ?? null;
    const answer = await ask(pathname + search, { method, headers, body });
    const text = await answer.text();
    tell('didReceiveNetworkResponse', [id, answer.status, Object.fromEntries(answer.headers), url]);
    tell('didReceiveNetworkData', [id, text]);
    tell('didCompleteNetworkResponse', [id, null]);
  }

  if (system === 'android') {
    type Given = [string, string, number, [string, string][], Request['data']];
    return (...[method, url, id, headers, data]: Given) =>
      void send(id, { method, url, headers: Object.fromEntries(headers), data });
  }
  let last = 0;
  return (request: Request, started: (id: number) => void) => {
    last += 1;
    started(last);
    void send(last, request);
  };
}
