/*
 * Builds the whole sandbox as one Hono app and serves it on this machine only. A request passes
 * the host check and the sandbox's own switches, then gets the store and its parsed body, then
 * meets any fault set for it, and only then reaches the sign-in check and the routes of the
 * subjects. Hono runs handlers in the order they were added, so the order of the calls in
 * startSandbox is part of how it works. A reset replaces the store and the gate, while sessions
 * and switchboard last as long as the sandbox.
 */
import type { AddressInfo } from 'node:net';
import { createAdaptorServer } from '@hono/node-server';
import { Hono } from 'hono';
import { Store } from './data/store.ts';
import { readBody, record } from './http/fields.ts';
import { type FieldErrors, notFound, Problem } from './http/problem.ts';
import { type Call, type Env, Sessions, signedIn } from './http/session.ts';
import { Switchboard } from './http/switchboard.ts';
import { say } from './http/texts.ts';
import { webFiles } from './http/webFiles.ts';
import { radioRoutes } from './radio/routes.ts';
import { accountRoutes } from './subjects/account.ts';
import { annualPlanRoutes } from './subjects/annualPlan.ts';
import { assistantRoutes } from './subjects/assistant.ts';
import { athleteRoutes } from './subjects/athletes.ts';
import { calendarRoutes } from './subjects/calendar.ts';
import { chartRoutes } from './subjects/charts.ts';
import { checkinRoutes } from './subjects/checkins.ts';
import { coachingRoutes } from './subjects/coaching.ts';
import { commentRoutes } from './subjects/comments.ts';
import { comparisonRoutes } from './subjects/comparisons.ts';
import { curveRoutes } from './subjects/curves.ts';
import { eventRoutes } from './subjects/events.ts';
import { fileRoutes } from './subjects/files.ts';
import { ftpOfferRoutes } from './subjects/ftpOffers.ts';
import { healthDocumentRoutes } from './subjects/healthDocuments.ts';
import { healthTrendRoutes } from './subjects/healthTrends.ts';
import { importRoutes } from './subjects/imports.ts';
import { integrationRoutes } from './subjects/integrations.ts';
import { libraryRoutes } from './subjects/library.ts';
import { metricRoutes } from './subjects/metrics.ts';
import { noteRoutes } from './subjects/notes.ts';
import { noticeRoutes } from './subjects/notices.ts';
import { outcomeRoutes } from './subjects/outcomes.ts';
import { powerQualityRoutes } from './subjects/powerQuality.ts';
import { recordRoutes } from './subjects/records.ts';
import { runningProfileRoutes } from './subjects/runningProfile.ts';
import { serviceRoutes } from './subjects/services.ts';
import { Gate, signInRoutes } from './subjects/signIn.ts';
import { streetMapRoutes } from './subjects/streetMaps.ts';
import { workoutPromptRoutes } from './subjects/workoutPrompts.ts';
import { workoutRoutes } from './subjects/workouts.ts';
import { zoneRoutes } from './subjects/zones.ts';

export interface SandboxOptions {
  /** 0 takes any free port. */
  port: number;
  /** The folder of a web build to serve beside the API. */
  webRoot?: string;
  /**
   * Handed to each new store; 1 without it.
   */
  seed?: number;
  /** The day the sample data end on, such as "2025-03-20"; the real one without it. */
  today?: string;
  /** Told every SMS code that would be sent. */
  onCode?: (mobile: string, code: string) => void;
}

export interface Sandbox {
  /**
   * Has no slash at the end, so a path can be added as it is.
   */
  url: string;
  /** The latest requests as received, oldest first. */
  log: Switchboard['requests'];
  /** Asks the sandbox from inside its own process, without a network between. */
  ask(path: string, init?: RequestInit): Promise<Response>;
  close(): Promise<void>;
}

/**
 * Signing in is not among them, as its routes also need the gate and the receiver of codes.
 */
const subjects = [
  accountRoutes,
  annualPlanRoutes,
  assistantRoutes,
  athleteRoutes,
  calendarRoutes,
  chartRoutes,
  checkinRoutes,
  coachingRoutes,
  commentRoutes,
  comparisonRoutes,
  curveRoutes,
  eventRoutes,
  fileRoutes,
  ftpOfferRoutes,
  healthDocumentRoutes,
  healthTrendRoutes,
  importRoutes,
  integrationRoutes,
  libraryRoutes,
  metricRoutes,
  noteRoutes,
  noticeRoutes,
  outcomeRoutes,
  powerQualityRoutes,
  recordRoutes,
  runningProfileRoutes,
  serviceRoutes,
  streetMapRoutes,
  workoutPromptRoutes,
  workoutRoutes,
  zoneRoutes,
];

/** This machine, also as an Android emulator on it says. */
const LOCAL_HOST = /^(localhost|127\.0\.0\.1|10\.0\.2\.2|\[::1\])(:\d+)?$/;

/**
 * Compared as whole paths, so nothing below such an address is open with it.
 */
const PUBLIC = new Set(['/api/v1/mobile/app/check-version']);

const saidErrors = (c: Call, errors: FieldErrors): FieldErrors =>
  Object.fromEntries(
    Object.entries(errors).map(([field, texts]) => [field, texts.map((text) => say(c, text))]),
  );

export async function startSandbox(options: SandboxOptions): Promise<Sandbox> {
  // A function, because a reset needs another store made from the same options.
  const fresh = () => new Store(options.seed ?? 1, options.today);
  const sessions = new Sessions();
  const switchboard = new Switchboard();
  let store = fresh();
  let gate = new Gate();

  const app = new Hono<Env>();

  app.onError((error, c) => {
    // A Problem is an answer that a route chose to give. Anything else is unexpected: it is logged
    // here, and its own text stays out of the answer.
    if (!(error instanceof Problem)) console.error(error);
    const problem = error instanceof Problem ? error : new Problem(500, 'خطای سرور');
    const { status, headers } = problem;
    const message = say(c, problem.message);
    // Stays undefined for a problem without field errors, and the answer then has no such key.
    const errors = problem.errors && saidErrors(c, problem.errors);
    return new Response(JSON.stringify({ status: 'error', message, ...(errors && { errors }) }), {
      status,
      headers: {
        ...Object.fromEntries(c.res.headers),
        'Content-Type': 'application/json',
        ...headers,
      },
    });
  });

  // Any page can have a name of its own lead here, and would read everything under it.
  app.use('*', (c, next) =>
    LOCAL_HOST.test(new URL(c.req.url).host) ? next() : Promise.resolve(c.body(null, 403)),
  );

  // This and the other switches stand before the middleware that plays faults, so a fault that
  // matches every path can't block its own removal. They read the raw request, since the parsed
  // body is only set further down.
  app.post('/sandbox/faults', async (c) => c.json(switchboard.add(await readBody(c.req.raw))));
  app.delete('/sandbox/faults', (c) => {
    switchboard.recover();
    return c.json({});
  });
  app.post('/sandbox/faults/let-go', (c) => {
    switchboard.letGo();
    return c.json({});
  });
  app.get('/sandbox/requests', (c) => c.json(switchboard.requests));
  app.post('/sandbox/clock', async (c) => {
    const { time } = record(await readBody(c.req.raw));
    // Keeps the distance and not the moment, so the clock runs on from the time given: one hour
    // ahead is 3,600,000. It belongs to the store, so a reset drops it.
    store.ahead = Date.parse(String(time)) - Date.now();
    return c.json({});
  });
  app.get('/sandbox/codes/:mobile', (c) => {
    const sent = gate.codes.get(c.req.param('mobile'));
    if (!sent) throw notFound();
    return c.json({ code: sent.code });
  });
  app.post('/sandbox/proofs', async (c) => {
    // Only a true in the JSON turns this on; anything else turns it off.
    gate.wantsProof = record(await readBody(c.req.raw)).wanted === true;
    return c.json({});
  });
  const renewRadio = radioRoutes(app);
  app.post('/sandbox/reset', (c) => {
    renewRadio();
    store = fresh();
    gate = new Gate();
    switchboard.recover();
    // Emptied in place, because the log handed out below is this same array. A new one would leave
    // its holder with the old requests.
    switchboard.requests.length = 0;
    return c.json({});
  });

  app.use('*', async (c, next) => {
    // Set for each request, so the routes get the store that is current after a reset.
    c.set('store', store);
    c.set('sessions', sessions);
    if (/^\/(api|admin|ArcGIS)\//.test(c.req.path)) {
      const body = await readBody(c.req.raw);
      c.set('body', body);
      // Noted before the fault is played, so calls that fail or get dropped are in the log as
      // well.
      switchboard.note(c, body);
    }
    await next();
  });
  app.use('*', switchboard.play);

  // Given as a function, since a reset puts another gate in the variable and the routes would
  // otherwise keep the old one.
  signInRoutes(app, () => gate, options.onCode ?? (() => {}));
  // Has to come before the subjects, or their routes would answer without asking who is signed in.
  app.use('/api/v1/mobile/*', (c, next) => (PUBLIC.has(c.req.path) ? next() : signedIn(c, next)));
  for (const routes of subjects) routes(app);

  // Has to come after all API routes, as it takes whatever they left. Without it an unknown call
  // would go on to the web files and could get the app's page for an answer.
  app.all('/api/*', (c) => {
    throw new Problem(404, `The sandbox has no ${c.req.method} ${c.req.path}.`);
  });
  if (options.webRoot) app.use('*', webFiles(options.webRoot));

  // Keeps the adaptor from replacing the global Request and Response, which the tests in the same
  // process use too.
  const server = createAdaptorServer({ fetch: app.fetch, overrideGlobalObjects: false });
  await new Promise<void>((resolve, reject) => {
    // A port already in use is told by an event and not thrown; this makes startSandbox reject.
    server.once('error', reject);
    server.listen(options.port, '127.0.0.1', resolve);
  });
  // The port really taken, which differs from the option when that is 0.
  const { port } = server.address() as AddressInfo;

  return {
    url: `http://127.0.0.1:${port}`,
    log: switchboard.requests,
    ask: async (path, init) => app.request(path, init),
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        // close() alone waits for open connections, and a page's radio stream would hold it up for
        // as long as the page stays. Not every server type has this method, hence the test for it.
        if ('closeAllConnections' in server) server.closeAllConnections();
      }),
  };
}
