/*
 * Checks which callback links give a result and how their message is cleaned.
 */
import { expect, test } from 'vitest';
import type { IntegrationCallbackParams } from '#/shell/navigation/routeParams';
import { readIntegrationResult } from './integrationCallback';

// Garmin counts as linked whatever its status, but Wahoo without a status counts as refused. In
// the long message, "Pay here" takes 8 of the 200 characters, which leaves room for 192
// exclamation marks.
test.each<[IntegrationCallbackParams, object | null]>([
  [{ garminCallback: { status: 'anything' } }, { key: 'garmin', refused: false }],
  [{ wahooCallback: {} }, { key: 'wahoo', refused: true }],
  [{ cloudIntegrationCallback: { provider: 'garmin', status: 'success' } }, null],
  [{ cloudIntegrationCallback: { provider: 'polar', status: 'maybe' } }, null],
  [
    {
      cloudIntegrationCallback: {
        provider: 'polar',
        status: 'error',
        message: ` Pay\n\u202Ehere${'!'.repeat(300)}`,
      },
    },
    { key: 'polar', name: 'POLAR', refused: true, message: `Pay here${'!'.repeat(192)}` },
  ],
])('a link with %j', (params, result) => {
  const read = readIntegrationResult(params);
  if (result) expect(read).toMatchObject(result);
  else expect(read).toBeNull();
});
