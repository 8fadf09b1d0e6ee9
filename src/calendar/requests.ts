import { dateKeyOfParam } from './days/dayKeys';

/** Carries requests to the one calendar screen; the last one waits until that is there. */
function createRequests<Request>() {
  let handler: ((request: Request) => void) | undefined;
  let waiting: { request: Request } | undefined;
  return {
    register(next: (request: Request) => void): () => void {
      handler = next;
      const missed = waiting;
      waiting = undefined;
      if (missed) next(missed.request);
      return () => {
        if (handler === next) handler = undefined;
      };
    },
    request(request: Request): void {
      if (handler) handler(request);
      else waiting = { request };
    },
  };
}

const dates = createRequests<string>();
const uploads = createRequests<void>();

/** The calendar shows the days that other screens ask for, given as "2025-02-19". */
export const registerCalendarDate = dates.register;

export function requestCalendarDate(date: string): void {
  if (dateKeyOfParam(date)) dates.request(date);
}

/** The calendar offers its upload when other screens ask for it. */
export const registerCalendarUpload = uploads.register;
export const requestCalendarUpload = (): void => uploads.request();
