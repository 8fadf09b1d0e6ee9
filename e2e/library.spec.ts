/*
 * Takes saved workouts from the library into the calendar and back again. The coach's test goes
 * through search, choice of team and a lost answer, then counts what the sandbox has planned. The
 * athlete's test plans a structured workout, downloads it as a file, saves it to a new folder and
 * finds it there.
 */
import { expect, test } from './fixtures.ts';
import { enter } from './people.ts';
import { plan, planned, workoutCard } from './plans.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

test('a coach finds a saved workout and plans it for the whole team', async ({
  page,
  sandbox,
  fail,
}) => {
  // No language is given here, and the labels below are Persian.
  const { said, button, field } = await enter(page, sandbox, 'coach');
  await button('fab.add').click();
  await button('native.n0cfb90fd4077').click();
  // Typed with the Arabic letter yeh, while the title has the Persian one. The search has to treat
  // both as the same letter.
  await field('library.filter.name').fill('شناي دو');
  await page.getByRole('button', { name: /^افزودن شنای دو کیلومتری/ }).click();
  await page.getByRole('checkbox', { name: said('native.n71ca4f747718') }).click();
  // Does its work, and the answer gets lost on its way.
  await fail({ match: 'POST */add-to-workout', lose: true, times: 1 });
  // The label holds a placeholder for the number of athletes, so this also checks that ten are
  // chosen.
  await page
    .getByRole('button', { name: said('native.nc0c12f86542c').replace('{{p0}}', '10') })
    .click();
  await expect(page.getByRole('alert').first()).toContainText(
    said('native.ne5a24ef283dd').replace('{{p0}}', '10'),
  );

  // The app reports success although the first answer was lost, and whatever it did to find out
  // must not have planned the workout twice.
  expect(await planned(sandbox, 'شنای دو کیلومتری')).toHaveLength(1);
});

test('a workout goes into a new folder of the library, and its file to the user', async ({
  page,
  sandbox,
}) => {
  const title = 'Hill repeats';
  // A single block, done once, with one step of 600 seconds at 90 to 95 percent.
  const structure = {
    primaryLengthMetric: 'duration',
    primaryIntensityMetric: 'percentOfFtp',
    structure: [
      {
        type: 'step',
        length: { value: 1, unit: 'repetition' },
        steps: [
          {
            name: 'Up',
            length: { value: 600, unit: 'second' },
            targets: [{ minValue: 90, maxValue: 95 }],
          },
        ],
      },
    ],
  };
  await plan(sandbox, { title, structure });

  const { said, button, field } = await enter(page, sandbox, 'athlete', 'en');
  await button('tabs.calendar').click();
  await workoutCard(page, title).click();
  await button('native.n9c1d6d71c9b1').click();
  // The waiting begins before the press, as a download that starts at once would otherwise be
  // missed.
  const file = page.waitForEvent('download');
  await button('native.n2ed0e1c031d4').click();
  // The file name comes from the title: "Hill repeats" in lower case with a hyphen for the space.
  expect((await file).suggestedFilename()).toBe('hill-repeats.fit');

  await button('native.n9c1d6d71c9b1').click();
  await button('native.nbeab09af3eef').click();
  await button('native.ncb00970870ff').click();
  await field('native.nad82d42cf727').fill('Hills');
  await page.keyboard.press('Enter');
  // The new folder is already chosen when it appears, so the save below goes into it.
  await expect(page.getByRole('button', { name: /^Hills/, pressed: true })).toBeVisible();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: said('native.n50c8d65df6bb'), exact: true }).click();
  await expect(dialog).toHaveCount(0);

  await button('fab.add').click();
  await button('native.n0cfb90fd4077').click();
  await page.getByRole('button', { name: 'Hills, workouts: 1' }).click();
  await expect(page.getByRole('button', { name: `Edit ${title}` })).toBeVisible();
});
