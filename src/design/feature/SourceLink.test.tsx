import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { SourceLink } from './Action';

/**
 * Hoisted because `vi.mock` runs before the imports, and its factory needs this function by then.
 */
const openAddress = vi.hoisted(() => vi.fn());
vi.mock('#/platform/links', () => ({ openAddress }));

test.each([
  ['https://example.org/a', true],
  ['HTTP://example.org', true],
  ['', false],
  ['/records', false],
  ['mailto:a@example.org', false],
  ['javascript:alert(1)//http://', false],
])('the source %j is offered: %j', async (url, offered) => {
  openAddress.mockRejectedValue(new Error('no browser'));
  await act(async () => void render(<SourceLink title="Source" url={url} />));
  const link = screen.queryByRole('button', { name: 'Source' });
  if (link) fireEvent.click(link);
  expect(openAddress.mock.calls).toEqual(offered ? [[url]] : []);
  openAddress.mockReset();
});
