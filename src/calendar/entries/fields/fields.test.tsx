import { cleanup, render } from '@testing-library/react';
import { afterEach, beforeAll, expect, test } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { InputUnder } from './InputUnder';
import { SelectUnder } from './SelectUnder';

beforeAll(loadAllTexts);
afterEach(() => {
  cleanup();
  setRuntimeLocale('fa');
});

test('a password that can only be read stays hidden', () => {
  const { container } = render(<InputUnder Read password value="1234" />);
  expect(container.textContent).toBe('••••');
});

test('an id written as text is found for reading only', () => {
  setRuntimeLocale('en');
  const data = [{ id: 7, english_name: 'Race' }];
  const { container, rerender } = render(<SelectUnder Read data={data} value="7" />);
  expect(container.textContent).toBe('Race');
  rerender(<SelectUnder data={data} value="7" placeholder="Type" />);
  expect(container.textContent).toContain('Type');
});
