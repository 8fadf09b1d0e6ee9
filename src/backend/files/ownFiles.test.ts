// @vitest-environment node
import { afterAll, expect, test, vi } from 'vitest';
import { t } from '#/locale/translate';
import { files } from '#/platform/files';
import type { openNodeFiles } from '#/platform/nodeFiles.fixture';
import { pickFiles } from './ownFiles';

const { pickDocuments, toJpeg } = vi.hoisted(() => ({ pickDocuments: vi.fn(), toJpeg: vi.fn() }));
vi.mock('#/platform/documentPicker', () => ({ pickDocuments }));
vi.mock('#/platform/imagePicker', () => ({ pickImages: vi.fn(), toJpeg }));
vi.mock('#/platform/files', async () => ({
  files: (await import('#/platform/nodeFiles.fixture')).openNodeFiles(),
}));
afterAll(() => (files as ReturnType<typeof openNodeFiles>).dispose());

const HEIC = '\0\0\0\x18ftypheic GPS 35.7';
/** Its notes end before they have begun. */
const DAMAGED = '\xff\xd8\xff\xe1\0\x0dExif\0\0II*\0\xff\xda\0\x02 GPS 35.7';
const png = (notes: string) => `\x89PNG\r\n\x1a\n${notes}\0\0\0\0IENDcrc.`;

/** With a note that a quarter turn is missing. */
const TURNED = png(
  '\0\0\0\x1aeXIfMM\0*\0\0\0\b\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0crc.',
);

async function choose(name: string, type: string, content: string) {
  const path = `${files.caches}/DocumentPicker/${name}`;
  await files.writeBytes(path, Buffer.from(content, 'latin1'));
  pickDocuments.mockResolvedValue([{ path, name, type, size: content.length }]);
  return path;
}

test.each([
  ['IMG_1.HEIC', 'image/heic', HEIC, 'IMG_1.jpg', 'drawn'],
  ['IMG_1.heic', 'application/octet-stream', HEIC, 'IMG_1.jpg', 'drawn'],
  ['called a JPEG.jpg', 'image/jpeg', HEIC, 'called a JPEG.jpg', 'drawn'],
  ['really a JPEG.HEIC', 'image/jpeg', '\xff\xd8\xff\xd9', 'really a JPEG.jpg', 'drawn'],
  ['damaged.jpg', 'image/jpeg', DAMAGED, 'damaged.jpg', 'drawn'],
  ['screen.png', 'image/png', png('\0\0\0\x08eXIfGPS 35.7crc.'), 'screen.png', png('')],
  ['turned.png', 'image/png', TURNED, 'turned.jpg', 'drawn'],
  ['report.pdf', 'application/pdf', 'GPS 35.7', 'report.pdf', 'GPS 35.7'],
  ['my "best" run.TCX', 'application/octet-stream', '<xml>', 'my _best_ run.TCX', '<xml>'],
  ['my%20run.TCX', 'application/octet-stream', '<xml>', 'my run.TCX', '<xml>'],
  ['run.TCX ', 'application/octet-stream', '<xml>', 'run.TCX', '<xml>'],
])('%s (%s) is chosen without the place of a photo', async (name, type, content, sent, left) => {
  await choose(name, type, content);
  toJpeg.mockImplementation(async () => {
    const path = `${files.caches}/ImageManipulator/drawn.jpg`;
    await files.writeText(path, 'drawn');
    return { path, type: 'image/jpeg', size: 5 };
  });
  const [file] = await pickFiles();
  expect(file?.name).toBe(sent);
  const bytes = await files.readBytes(file?.path ?? '');
  expect(Buffer.from(bytes).toString('latin1')).toBe(left);
});

test('a photo that nobody can draw is refused, and its copy goes', async () => {
  const path = await choose('IMG_1.HEIC', 'image/heic', HEIC);
  toJpeg.mockRejectedValue(new Error('Decoding failed'));
  const message = t('files.photoUnreadable', { name: 'IMG_1.HEIC' });
  await expect(pickFiles()).rejects.toMatchObject({ message, code: 'PHOTO_UNREADABLE' });
  expect(await files.exists(path)).toBe(false);
});

test('the others are chosen without it where somebody takes its failure', async () => {
  const ride = await choose('ride.fit', '', 'ride');
  const [file] = await pickDocuments();
  const path = await choose('IMG_1.HEIC', 'image/heic', HEIC);
  pickDocuments.mockResolvedValue([...(await pickDocuments()), file]);
  toJpeg.mockRejectedValue(new Error('Decoding failed'));
  const onUnreadable = vi.fn();
  expect(await pickFiles({ onUnreadable })).toEqual([file]);
  expect(onUnreadable).toHaveBeenCalledWith(expect.objectContaining({ code: 'PHOTO_UNREADABLE' }));
  expect([await files.exists(path), await files.exists(ride)]).toEqual([false, true]);
});
