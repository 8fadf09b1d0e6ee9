import type { Page } from '@playwright/test';

export type Finger = readonly [x: number, y: number];

type Way = readonly [from: Finger, to: Finger];

/** Fingers that go from one place to another in a few steps, all at once. */
export const drag = (page: Page, ...ways: readonly Way[]) => dragAfter(page, 0, ways);

/** The same after they have rested for some milliseconds. */
export async function dragAfter(page: Page, rest: number, ways: readonly Way[]) {
  const browser = await page.context().newCDPSession(page);
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', share = 0) =>
    browser.send('Input.dispatchTouchEvent', {
      type,
      touchPoints:
        type === 'touchEnd'
          ? []
          : ways.map(([[x, y], [toX, toY]], id) => ({
              id,
              x: x + (toX - x) * share,
              y: y + (toY - y) * share,
            })),
    });
  await send('touchStart');
  await page.waitForTimeout(rest);
  for (let step = 1; step <= 10; step += 1) await send('touchMove', step / 10);
  await send('touchEnd');
}
