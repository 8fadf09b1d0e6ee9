/*
 * Answers the small requests a phone makes besides training: whether its version is old, whether
 * there is a survey, where to push messages and what went wrong. Only the device tokens are kept,
 * in a part of the store; the survey and error routes just check that a field is there.
 */
import type { Store } from '../data/store.ts';
import { requiredText, text } from '../http/fields.ts';
import { demand } from '../http/problem.ts';
import { type App, bodyOf, done } from '../http/session.ts';

const LATEST_VERSION = '3.14.76';

/**
 * Compares part by part as numbers, so 3.9 is older than 3.14. A missing part counts as 0, which
 * makes 3.14 older than 3.14.76; parts beyond those of the other version are ignored.
 */
const isOlder = (version: string, than: string) => {
  const parts = version.split('.').map(Number);
  for (const [index, part] of than.split('.').entries()) {
    const own = parts[index] ?? 0;
    if (own !== Number(part)) return own < Number(part);
  }
  return false;
};

/** Which phones a push message would go to; a token belongs to whoever registered it last. */
const deviceTokens = (store: Store) => store.part('device tokens', () => new Map<string, object>());

export function serviceRoutes(app: App) {
  const path = '/api/v1/mobile';

  app.get(`${path}/app/check-version`, (c) => {
    const version = text(c.req.query('version')) ?? '';
    // Lets only digits and dots through, so isOlder never compares with NaN.
    demand({ version: /^\d+(\.\d+)*$/.test(version) || 'The version is missing.' });
    return c.json({
      needs_update: isOlder(version, LATEST_VERSION),
      is_force: false,
      latest_version: LATEST_VERSION,
    });
  });

  app.get(`${path}/survey-campaign`, (c) => c.json({ campaign: null }));

  app.post(`${path}/survey-campaign/impressions`, (c) => {
    requiredText(bodyOf(c), 'display_id');
    return done(c);
  });

  app.post(`${path}/device-tokens`, (c) => {
    const fields = bodyOf(c);
    const platform = requiredText(fields, 'platform');
    const userId = c.var.user.id;
    deviceTokens(c.var.store).set(requiredText(fields, 'token'), { userId, platform });
    return done(c);
  });

  // Reports are read in the request log, like everything else that arrived.
  app.post('/admin/request-logs/api/frontend-errors', (c) => {
    requiredText(bodyOf(c), 'message');
    return done(c);
  });
}
