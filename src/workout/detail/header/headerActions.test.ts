import { expect, test } from 'vitest';
import { barActions, dockActions, type WorkoutActions } from './headerActions';

const go = () => undefined;
const all = { onDownloadFit: go, onEdit: go, onAddToLibrary: go, onCompare: go, onDelete: go };

test.each<[string, WorkoutActions, string]>([
  ['has a menu', { ...all, onMore: go, hasFitFile: true }, ''],
  ['can do nothing', {}, ''],
  ['has neither steps nor a file', all, 'edit compare delete'],
  ['has a file', { ...all, hasFitFile: true }, 'download edit library compare delete'],
  [
    'may be kept for its title alone',
    { ...all, canAddToLibrary: true },
    'edit library compare delete',
  ],
  [
    'may not be kept',
    { ...all, hasStructuredWorkout: true, canAddToLibrary: false },
    'download edit compare delete',
  ],
])('the dock of a workout that %s', (_, actions, expected) => {
  expect(
    dockActions(actions)
      .map(({ key }) => key)
      .join(' '),
  ).toBe(expected);
});

test('what is at work says so', () => {
  const busy = {
    ...all,
    onShare: go,
    shareLoading: true,
    hasFitFile: true,
    fitDownloadLoading: true,
  };
  const atWork = [...barActions(busy), ...dockActions(busy)].filter(({ loading }) => loading);
  expect(atWork.map(({ key }) => key)).toEqual(['share', 'download']);
});
