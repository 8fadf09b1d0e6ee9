import { expect, test } from 'vitest';
import { readinessFigures } from './readiness';

test.each([
  [{ readiness: 65, ctl: 10, recovery: '-12', tsb: 30 }, [50, 30, 'build']],
  [{ readiness: ' ', ctl: '24.9', recovery: '', tsb: 45 }, [19, 100, 'rest']],
  [{ readiness: 'soon', ctl: 75 }, [58, null, 'prime']],
  [{ readiness: 200, tsb: -30 }, [154, 0, 'prime']],
  [{ recovery: 0 }, [null, 50, 'rest']],
  [{ ctl: 25 }, [19, null, 'coast']],
])('the figures of %j', (today, figures) => {
  const { fitness, capacity, phase } = readinessFigures(today);
  expect([fitness, capacity, phase]).toEqual(figures);
});
