/*
 * Records a ride with a moving position and a sensor, loses the first upload, and exports the ride
 * as GPX and FIT before trying again. The position is moved from the test's own process, by a
 * timer that runs only while the ride is recorded. At the end the sandbox's log and the server's
 * list of files must each show the recording once.
 */
import { readFileSync } from 'node:fs';
import { signedInAs } from '../sandbox/testClient.ts';
import { expect, test } from './fixtures.ts';
import { enter } from './people.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' }, permissions: ['geolocation'] });

test('a ride with sensors is saved as files and becomes one workout, though its upload was cut off', async ({
  page,
  context,
  sandbox,
  fail,
  expectedErrors,
}) => {
  page.on('dialog', (dialog) => dialog.accept());
  let second = 0;
  const ride = async () => {
    second += 1;
    // Each call goes 0.00007 degrees north, nearly 8 m. At one call a second that is about 28
    // km/h.
    const latitude = 35.7 + second * 0.00007;
    await context.setGeolocation({ latitude, longitude: 51.4, accuracy: 5 });
  };
  await ride();
  const { button, said } = await enter(page, sandbox, 'athlete');
  await button('native.n6e42b0df8b73').click();

  await button('recorder.connectSensors').click();
  await button('native.n5863c48efedb').click();
  await button('native.n606af07c67cb').first().click();
  await expect(page.getByText(/^1\d\d$/).last()).toBeVisible();
  await button('headerParity.back').last().click();

  await button('recorder.start').click();
  const riding = setInterval(() => void ride().catch(() => undefined), 1000);
  await expect(button('recorder.pause')).toBeVisible();
  await page.waitForTimeout(6000);
  clearInterval(riding);
  await button('recorder.pause').click();
  await button('recorder.finish').click();

  expectedErrors.push(/net::ERR_/);
  await fail({ match: 'POST */from-recording', lose: true, times: 1 });
  await button('recorder.end.save').click();
  await expect(page.getByText(said('native.recordingUploadTimeoutBody'))).toBeVisible();

  for (const [format, begins] of [
    ['GPX', '<?xml'],
    ['FIT', '.FIT'],
  ] as const) {
    // The wait begins before the click, since a download that started earlier would be missed.
    const download = page.waitForEvent('download');
    const name = said('recordSummary.export').replace('{{format}}', format);
    await page.getByRole('button', { name }).click();
    // Latin-1 turns each byte into one character, so the start of a binary file can be compared as
    // text. In a FIT file the mark follows eight other bytes, hence a search within the first 20.
    const content = readFileSync(await (await download).path(), 'latin1');
    expect(content.slice(0, 20)).toContain(begins);
  }

  await button('recordSummary.retry').click();
  // The workout that it has become asks how it felt.
  await expect(page.getByText(said('native.nbedc58cb087c'))).toBeVisible();
  // Counted after the retry, so a ride that was sent or listed twice would show.
  const sent = sandbox.log.filter(({ path }) => path.endsWith('/from-recording'));
  expect(sent).toHaveLength(1);
  const ask = await signedInAs(sandbox, 'athlete');
  const { items } = (await ask('GET', '/mobile/workout/synced-fit-files')).body.data;
  const recorded = items.filter(({ source }: { source: string }) => source === 'recording');
  expect(recorded).toMatchObject([{ status: 'processed' }]);
});
