/*
 * Walks through deleting a report in the rendered sheet, with the requests replaced by spies. It
 * refuses the question once, then confirms it, and checks that one request was sent and the caller
 * was told once.
 */
import { act, render, screen } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { HealthDocumentDetailModal } from './HealthDocumentDetailModal';

// A successful deletion shows a toast, which needs no real one here.
vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));

beforeAll(async () => {
  await loadAllTexts();
  // Buttons are found by their English names, so the language is set once the texts are loaded.
  setRuntimeLocale('en');
});

test('a medical report is deleted only once that is confirmed', async () => {
  vi.spyOn(ApiService, 'getHealthDocument').mockResolvedValue({ data: { id: 12 } });
  const remove = vi.spyOn(ApiService, 'deleteHealthDocument').mockResolvedValue({});
  const onDeleted = vi.fn();
  render(
    <HealthDocumentDetailModal visible doc={{ id: 12 }} onClose={vi.fn()} onDeleted={onDeleted} />,
  );
  // The async act also lets the promises started by the press settle before the next step.
  const press = (name: string) => act(async () => screen.getByRole('button', { name }).click());
  await press('Delete report');
  await press('No');
  await press('Delete report');
  // By now the question was opened twice and refused once, and neither may send anything.
  expect(remove).not.toHaveBeenCalled();
  await press('Yes');
  expect(remove).toHaveBeenCalledExactlyOnceWith(12);
  expect(onDeleted).toHaveBeenCalledOnce();
});
