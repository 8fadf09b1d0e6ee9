// @vitest-environment node
import { expect, it, onTestFinished, vi } from 'vitest';
import { pickDocuments } from './documentPicker.ts';
import { files } from './files.ts';

const picker = vi.hoisted(() => ({ getDocumentAsync: vi.fn() }));
vi.mock('expo-document-picker', () => picker);
vi.mock('expo-file-system', () => import('./latePhone.fixture'));
// On Android the picker is told not to copy, so `pickDocuments` makes the copies itself.
vi.mock('./device', () => ({ platformName: 'android' }));
vi.mock('./files', () => import('./files.ts'));

it('copies what was chosen without holding up the screen, and waits for it', async () => {
  onTestFinished(() => files.remove(`${files.documents}`));
  const assets = ['قلب', 'خواب'].map((text, at) => ({
    uri: `${files.documents}/cloud-${at}`,
    name: 'گزارش.pdf',
    text,
  }));
  for (const { uri, text } of assets) await files.writeText(uri, text);
  picker.getDocumentAsync.mockResolvedValue({ assets });

  const chosen = await pickDocuments({ several: true });
  expect(picker.getDocumentAsync.mock.calls[0]?.[0]).toMatchObject({ copyToCacheDirectory: false });
  // The picker told no sizes: these are measured on the copies. Each of these letters takes two
  // bytes in UTF-8, so three letters give 6 and four give 8.
  expect(chosen.map(({ name, size }) => [name, size])).toEqual([
    ['گزارش.pdf', 6],
    ['گزارش.pdf', 8],
  ]);
  // Both documents have the same name. Two different contents show that neither copy was written
  // over the other.
  const contents = await Promise.all(chosen.map(({ path }) => files.readText(path)));
  expect(contents).toEqual(['قلب', 'خواب']);
  expect(chosen.every(({ path }) => path.includes('/DocumentPicker/'))).toBe(true);
});
