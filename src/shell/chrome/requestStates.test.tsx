import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { t } from '#/locale/translate';
import { LoadingContent } from './LoadingContent';
import { uiErrorKind } from './uiErrorKind';

test.each([
  [{ response: { status: 403 }, status: 500 }, 'forbidden'],
  [{ status: 404, message: 'Network Error' }, 'missing'],
  [{ data: { status: '429' } }, 'rateLimit'],
  [{ status: 401 }, 'load'],
  [{ status: 500, code: 'ECONNABORTED' }, 'load'],
  [{ message: 'network error: the request Timed Out' }, 'timeout'],
  [{ code: 'ETIMEDOUT' }, 'timeout'],
  [{ code: 'ERR_NETWORK' }, 'connection'],
  [new Error('offline'), 'connection'],
  ['FAILED to fetch', 'connection'],
  [t('uiStates.connectionBody'), 'connection'],
  [{ status: 200, message: 'odd answer' }, 'load'],
  [undefined, 'load'],
])('%o is of the kind %s', (error, kind) => {
  expect(uiErrorKind(error)).toBe(kind);
});

test('content stays as it was while it loads again', () => {
  const draw = (loading: boolean, text: string) => (
    <LoadingContent loading={loading} renderContent={() => <p>{text}</p>} />
  );
  const { rerender } = render(draw(true, 'early'));
  expect(screen.queryByText('early')).toBeNull();
  rerender(draw(false, 'first'));
  expect(screen.queryByRole('status')).toBeNull();
  rerender(draw(true, 'second'));
  expect(screen.getByText('first').closest('[aria-hidden="true"]')).toBeTruthy();
  expect(screen.getByRole('status')).toBeTruthy();
  rerender(draw(false, 'second'));
  expect(screen.getByText('second').closest('[aria-hidden="true"]')).toBeNull();
});
