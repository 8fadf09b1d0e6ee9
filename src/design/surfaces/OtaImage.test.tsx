/*
 * Checks which source OtaImage hands to the picture: the delivered file, or the built-in one after
 * a load error, for an outdated answer and off Android. `Image` is replaced by a function that
 * records its props in `shown`, and the tests set what `files.exists` answers.
 */
import { act, render } from '@testing-library/react';
import type { ImageProps } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';

let shown: ImageProps;
/**
 * Hoisted because the mock factories run before ordinary constants exist. It is an object so that
 * a test can change the platform.
 */
const platform = vi.hoisted(() => ({ OS: 'android' }));
const files = vi.hoisted(() => ({ documents: 'file:///docs', exists: vi.fn() }));

vi.mock('#/platform/files', () => ({ files }));
vi.mock('react-native', () => ({
  Platform: platform,
  Image: (props: ImageProps) => {
    shown = props;
    return null;
  },
}));

const { OtaImage } = await import('./OtaImage');

beforeEach(() => {
  platform.OS = 'android';
  files.exists.mockResolvedValue(true);
});

const source = { uri: 'built-in' };
const delivered = { uri: 'file:///docs/ota/a.png' };
const image = (path: string, onError?: () => void) => (
  <OtaImage source={source} otaAssetPath={path} onError={onError} />
);
/**
 * The asynchronous `act` lets the file lookup settle and the state update before anything is
 * expected.
 */
const draw = (path: string, onError?: () => void) => act(async () => render(image(path, onError)));

test('shows the delivered picture, and the built-in one when that is broken', async () => {
  const onError = vi.fn();
  await draw('a.png', onError);
  expect(shown.source).toEqual(delivered);
  await act(async () => shown.onError?.({} as never));
  expect(shown.source).toBe(source);
  expect(onError).toHaveBeenCalledTimes(1);
});

test('an answer for the path before is dropped', async () => {
  // Stays open while the path changes from a.png to b.png, whose own lookup finds nothing. Its
  // late yes must not bring a.png back.
  const late = Promise.withResolvers<boolean>();
  files.exists.mockReturnValueOnce(late.promise).mockResolvedValueOnce(false);
  const { rerender } = await draw('a.png');
  await act(async () => rerender(image('b.png')));
  await act(async () => late.resolve(true));
  expect(shown.source).toBe(source);
});

test('only Android updates bring pictures', async () => {
  platform.OS = 'ios';
  await draw('a.png');
  expect(shown.source).toBe(source);
});
