/*
 * Connects athletes to outside services and disconnects them, with a page of its own in place of
 * the provider's approval screen. An auth route stores the athlete and provider under a random key
 * and answers with an address that holds this key. The page found there posts the answer, which
 * uses up the key, sets the flag in connected_apps if access was allowed, and redirects to a
 * callback path. Garmin takes one more redirect through /oauthConfirm on the way to that page.
 */
import { randomBytes } from 'node:crypto';
import type { Person } from '../data/people.ts';
import { demand } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';
import { stravaExportRoutes } from './stravaExports.ts';

/**
 * The names authorise accepts. Garmin is not among them, as its own route calls askApproval
 * directly.
 */
const PROVIDERS = [
  'strava',
  'whoop',
  'intervals',
  'trainingpeaks',
  'suunto',
  'polar',
  'coros',
  'wahoo',
  'zepp',
];

/** Approvals that wait for a press on the page that stands in for the provider's own. */
const waiting = (c: Call) =>
  c.var.store.part('approvals', () => new Map<string, { person: Person; provider: string }>());

/**
 * The right to manage the athlete is checked before a key exists; the approval routes then find
 * the person by the key.
 */
function askApproval(c: Call, id: unknown, provider: string): string {
  const person = subject(c, id, 'manage_athlete');
  const key = randomBytes(12).toString('hex');
  waiting(c).set(key, { person, provider });
  return key;
}

const originOf = (c: Call) => new URL(c.req.url).origin;

function authorise(c: Call, provider: string) {
  demand({ provider: PROVIDERS.includes(provider) || 'این سرویس پشتیبانی نمی‌شود.' });
  const key = askApproval(c, c.req.query('user_id') ?? c.var.user.id, provider);
  return ok(c, { auth_url: `${originOf(c)}/sandbox/approve/${key}` });
}

function disconnect(c: Call, provider: string) {
  const id = bodyOf(c).user_id ?? c.var.user.id;
  const person = subject(c, id, 'manage_athlete');
  // A new object carries over the flags of the other apps and changes only this one.
  person.connected_apps = { ...person.connected_apps, [provider]: false };
  return done(c);
}

const page = (provider: string) => `<!doctype html>
<meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Connect ${provider}</title>
<body style="font:18px system-ui;max-width:22em;margin:4em auto;padding:0 1em">
<h1>${provider}</h1>
<p>The sandbox stands in for ${provider} here. Allow Xelto to read your activities?</p>
<form method="post"><button name="answer" value="success">Allow</button>
<button name="answer" value="error">Refuse</button></form>`;

export function integrationRoutes(app: App) {
  const path = '/api/v1/mobile';

  app.get(`${path}/garmin/auth/:id`, (c) => {
    const key = askApproval(c, c.req.param('id'), 'garmin');
    // The answer here is the bare address, whereas authorise wraps it in auth_url.
    return ok(c, `${originOf(c)}/oauthConfirm?oauth_token=${key}`);
  });
  app.delete(`${path}/garmin/account`, (c) => disconnect(c, 'garmin'));

  app.get(`${path}/wahoo/auth`, (c) => authorise(c, 'wahoo'));
  app.delete(`${path}/wahoo/account`, (c) => disconnect(c, 'wahoo'));

  app.get(`${path}/integrations/:provider/auth`, (c) => authorise(c, c.req.param('provider')));
  app.delete(`${path}/integrations/:provider/account`, (c) =>
    disconnect(c, c.req.param('provider')),
  );

  stravaExportRoutes(app, `${path}/integrations/strava/workouts/:id/export`);

  // From where every request seems to come; a fault with a body of its own moves it.
  app.get('/sandbox/country/', (c) => c.json({ country: 'DE' }));

  app.get('/oauthConfirm', (c) => c.redirect(`/sandbox/approve/${c.req.query('oauth_token')}`));

  app.get('/sandbox/approve/:key', (c) => {
    const request = waiting(c).get(c.req.param('key'));
    // Showing the page leaves the key in place, so it can be loaded again before an answer is
    // given.
    return request ? c.html(page(request.provider)) : c.notFound();
  });

  app.post('/sandbox/approve/:key', async (c) => {
    const key = c.req.param('key');
    const request = waiting(c).get(key);
    if (!request) return c.notFound();
    // The key goes whichever button was pressed, so a second post finds nothing.
    waiting(c).delete(key);
    const { person, provider } = request;
    // Any answer but 'success' is a refusal and leaves connected_apps as it was.
    const status = (await c.req.parseBody()).answer === 'success' ? 'success' : 'error';
    if (status === 'success')
      person.connected_apps = { ...person.connected_apps, [provider]: true };
    // Wahoo returns to /wahoo-callback, for example, and Strava to /integration-auth.
    const link = ['garmin', 'wahoo'].includes(provider)
      ? `${provider}-callback`
      : 'integration-auth';
    // A 303 makes the browser follow with a GET instead of posting the form again.
    return c.redirect(`/${link}?provider=${provider}&status=${status}`, 303);
  });
}
