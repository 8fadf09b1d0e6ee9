/*
 * Reads and writes what stands in the calendar: days, events, body metrics, notes and health
 * documents. Each call builds its address with a template tag and hands it to a helper that fits
 * the request, so the choice of helper decides about body format, time limit and stored copy.
 * Event and calendar ranges are kept on the phone under a name made from the athlete and the
 * range. The groups are spread into one object at the end, so their method names must not collide.
 */
import { enrichSportTypeTree } from '#/backend/catalogues/sports';
import type {
  Answer,
  BodyMetricEntry,
  CalendarDayExtra,
  CalendarEvent,
  CalendarNote,
  HealthDocument,
  Id,
  SportTypeNode,
} from '#/backend/types';
import {
  type CallOptions,
  copyAtHand,
  get,
  getList,
  LONG_TIMEOUT_MS,
  patch,
  postForm,
  postJson,
  remove,
  storedGet,
  UPLOAD_TIMEOUT_MS,
} from './calls';
import { answerList, hasList } from './readers';
import { serverUrl, urlFor } from './urls';

/**
 * The owner stands beside data, not within it, and the type keeps id, title and sport_type out of
 * data too.
 */
export interface EventBody {
  user_id: Id;
  data: Partial<Omit<CalendarEvent, 'id' | 'user_id' | 'title' | 'sport_type'>>;
}

interface MetricBody {
  user_id: Id;
  date: string;
  data: { metric_type_id: Id; value: unknown }[];
}

/**
 * Points at an existing measurement by its code, where a new one is placed by date.
 */
interface MetricChange {
  user_id: Id;
  unique_code: string;
  data: { metric_type_id: Id; value: unknown; user_metric_data_id?: Id | null }[];
}

interface SportTypes {
  sportTypes?: SportTypeNode[];
}

const eventCalls = {
  // Each athlete and range has a copy of its own, so shifting one date leads to another copy. The
  // answer passes with the list directly in data or under events.
  getUserEventsInRange: async (userId: Id, start: string, end: string) =>
    storedGet<CalendarEvent[]>(
      `events:${userId}:${start}:${end}`,
      serverUrl`/event/user/${userId}?start_date=${start}&end_date=${end}`,
      undefined,
      (answer) => hasList(answer) || hasList(answer as Answer<{ events?: object[] }>, 'events'),
    ),
  getEventTypes: async (): Promise<Answer<SportTypes>> => {
    const answer = await get<SportTypes>(serverUrl`/event/sport-types`);
    const sportTypes = enrichSportTypeTree(answerList(answer, 'sportTypes'));
    // A null data also has type 'object', but spreading null adds nothing, so the result is still
    // an object with sportTypes.
    const data = typeof answer?.data === 'object' ? answer.data : {};
    return { ...answer, data: { ...data, sportTypes } };
  },
  // The flag picks the address: event 9 is read at /event/get-event/9, or at
  // /athlete/event/get-event/9 for an athlete.
  getEventDay: async (
    eventId: Id,
    asAthlete = false,
    options?: CallOptions<{ event?: CalendarEvent }>,
  ) => get<{ event?: CalendarEvent }>(urlFor(asAthlete)`/event/get-event/${eventId}`, options),
  addEvent: async (body: EventBody, asAthlete = false) =>
    postJson<CalendarEvent>(urlFor(asAthlete)`/event/add-event`, body),
  updateEventDay: async (eventId: Id, body: EventBody, asAthlete = false) =>
    patch(urlFor(asAthlete)`/event/${eventId}`, body),
  deleteEvent: async (eventId: Id, asAthlete = false) =>
    remove(urlFor(asAthlete)`/event/${eventId}`),
};

const metricCalls = {
  getMetrics: async (userId: Id) =>
    get<{ metrics?: BodyMetricEntry[] }>(serverUrl`/calendar/get-user-metrics/${userId}`),
  // An answer without a metrics list is rejected, while an empty list is a valid result. The code
  // is escaped, so an & in it cannot start another parameter.
  getMetricDay: async (userId: Id, code: string) =>
    getList<{ metrics?: BodyMetricEntry[] }>(
      serverUrl`/calendar/get-metric-by-unique-code?unique_code=${code}&user_id=${userId}`,
      undefined,
      'metrics',
    ),
  addMetric: async (body: MetricBody) => postForm(serverUrl`/calendar/add-metric-data`, body),
  updateMetricDay: async (body: MetricChange) =>
    patch(serverUrl`/calendar/update-metric-data`, body),
  deleteMetric: async (body: { unique_code: string }) =>
    remove(serverUrl`/calendar/delete-metrics`, body),
};

const noteCalls = {
  addText: async (form: FormData) => postForm(serverUrl`/note`, form, UPLOAD_TIMEOUT_MS),
  getNotes: async (noteId: Id) => get<{ note?: CalendarNote }>(serverUrl`/note/${noteId}`),
  updateNotes: async (noteId: Id, body: Partial<Omit<CalendarNote, 'id' | 'files'>>) =>
    patch(serverUrl`/note/${noteId}`, body),
  deleteNotes: async (noteId: Id) => remove(serverUrl`/note/${noteId}`),
  // The answer carries an id next to data, which the general type does not know. The cast only
  // tells the compiler and checks nothing at run time.
  addNoteAttachment: async (noteId: Id, form: FormData) =>
    postForm<{ file_path?: string; file_name?: string }>(
      serverUrl`/note/${noteId}/upload-file`,
      form,
      UPLOAD_TIMEOUT_MS,
    ) as Promise<Answer<{ file_path?: string; file_name?: string }> & { id?: number }>,
  deleteNotesAttachments: async (fileId: Id) => remove(serverUrl`/note/file/${fileId}`),
};

const healthDocumentCalls = {
  // A limit from the caller replaces the long default, even a limit of 0, because ?? gives way
  // only to null and undefined.
  analyzeHealthDocument: async (form: FormData, options?: { timeout?: number }) =>
    postForm<HealthDocument>(
      serverUrl`/health-documents/analyze`,
      form,
      options?.timeout ?? LONG_TIMEOUT_MS,
    ),
  getHealthDocument: async (documentId: Id) =>
    get<HealthDocument>(serverUrl`/health-documents/${documentId}`),
  deleteHealthDocument: async (documentId: Id) =>
    remove(serverUrl`/health-documents/${documentId}`),
};

interface CalendarReadOptions extends CallOptions<CalendarDayExtra[]> {
  /**
   * For days that move on with the calendar: one copy takes the place of the one before. With false
   * the phone keeps none, for the years of many athletes.
   */
  copy?: string | false;
}

/**
 * Used for fresh answers and for the copy at hand, so both are held to the same rule.
 */
const holdsDays = (answer: Answer<CalendarDayExtra[]>): boolean => hasList(answer);

export const calendarCalls = {
  // Without a copy name the range is the name: athlete 4 from 'a' to 'b' is kept as
  // calendar:4:a:b. With 'ramp' the name has no dates, so a later range overwrites the earlier one
  // and keptCalendar can find it by that word. The copy setting is taken out here and not passed
  // on with the other options.
  getCalenderEvents: async (
    userId: Id,
    start: string,
    end: string,
    { copy = `${start}:${end}`, ...options }: CalendarReadOptions = {},
  ) => {
    const url = serverUrl`/calendar/user/${userId}?start_date=${start}&end_date=${end}`;
    // Without a copy the answer still has to hold a list, which getList checks.
    return copy === false
      ? getList<CalendarDayExtra[]>(url, options)
      : storedGet(`calendar:${userId}:${copy}`, url, options, holdsDays);
  },
  /** What the phone keeps under that name, without waiting. */
  keptCalendar: (userId: Id, copy: string) => copyAtHand(`calendar:${userId}:${copy}`, holdsDays),
  ...eventCalls,
  ...metricCalls,
  ...noteCalls,
  ...healthDocumentCalls,
};
