import { expect, test, vi } from 'vitest';

const { launch, decoded, saved } = vi.hoisted(() => ({
  launch: vi.fn(),
  decoded: { width: 0, height: 0 },
  saved: vi.fn(),
}));
vi.mock('expo-image-picker', () => ({ launchImageLibraryAsync: launch }));
vi.mock('./files', () => ({ files: {} }));
vi.mock('expo-image-manipulator', () => ({
  SaveFormat: { PNG: 'png', JPEG: 'jpeg' },
  ImageManipulator: {
    /** Pictures with the part of the original that they show, and how large it is drawn. */
    manipulate(_uri: string, { maxWidth = 1e9, maxHeight = 1e9 } = {}) {
      const scale = Math.min(1, maxWidth / decoded.width, maxHeight / decoded.height);
      let [width, height] = [decoded.width * scale, decoded.height * scale].map(Math.round) as [
        number,
        number,
      ];
      let seen = { x: 0, y: 0, width, height };
      const context = {
        crop(rect: { originX: number; originY: number; width: number; height: number }) {
          seen = { x: rect.originX, y: rect.originY, width: rect.width, height: rect.height };
          [width, height] = [rect.width, rect.height];
          return context;
        },
        resize(size: { width: number; height: number }) {
          [width, height] = [size.width, size.height];
          return context;
        },
        renderAsync: async () => ({
          width,
          height,
          release() {},
          saveAsync: async ({ format }: { format: string }) => {
            saved({ format, width, height, seen });
            return { uri: 'file:///square' };
          },
        }),
        release() {},
      };
      return context;
    },
  },
}));

test.each([
  ['a large photo', 'image/jpeg', [4000, 3000], { x: 100, y: 0, width: 600, height: 600 }],
  ['a small logo', 'image/png', [101, 200], { x: 0, y: 49, width: 101, height: 101 }],
])(
  '%s becomes a square of its middle, not squeezed',
  async (_, mimeType, [width, height], seen) => {
    Object.assign(decoded, { width, height });
    launch.mockResolvedValue({ assets: [{ uri: 'file:///photo', mimeType }] });
    const { pickSquareImage } = await import('./imagePicker.ts');
    const { type } = await pickSquareImage(400, 0.85);
    expect(type).toBe(mimeType);
    const format = mimeType.slice('image/'.length);
    expect(saved).toHaveBeenLastCalledWith({ format, width: 400, height: 400, seen });
  },
);
