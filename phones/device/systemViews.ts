import type { Files } from './files.ts';
import { type Modules, SharedObject } from './nativeObjects.ts';
import type { Over } from './over.ts';
import type { Questions } from './questions.ts';
import type { System } from './system.ts';

type Choice = { canceled: boolean; assets: object[] | null };

/** So long Android looks for an app that opens a file. */
const SEARCH_MS = 3000;

const cancelled = (): Choice => ({ canceled: true, assets: null });

/** Views of the system that the app opens: pickers, the camera, the share sheet. */
export function systemViews(
  system: System,
  questions: Questions,
  over: Over,
  { contents, viewer }: Files,
): Modules {
  /** An iPhone presents them on what stands in front, and settles as they begin to leave. */
  async function present<Answer>(name: string, answers: Record<string, () => Answer>) {
    const leave = over.presentSystemView(name);
    try {
      if (system === 'android') return await questions.ask(name, answers);
      return (await questions.choose(name, answers))();
    } finally {
      leave();
    }
  }

  viewer.open = async () => {
    if (system === 'ios') return void present('file viewer', { close: () => {} });
    await new Promise((done) => void setTimeout(done, SEARCH_MS));
    throw new Error('No app on this phone opens such files');
  };

  let made = 0;
  function file(name: string, mimeType: string) {
    made += 1;
    const uri = `file:///cache/picked/${made}.${name.split('.').pop()}`;
    const size = 2000;
    contents.set(uri, new Uint8Array(size).fill(65));
    const picture = { width: 800, height: 600, type: 'image' };
    return { uri, name, fileName: name, mimeType, size, fileSize: size, ...picture };
  }
  const picked = (name: string, type: string) => (): Choice => ({
    canceled: false,
    assets: [file(name, type)],
  });
  const aPicture = picked('photo.jpg', 'image/jpeg');

  /** Android's dialog, below which the app stays in front. Whoever opens it a second time gets no answer. */
  async function openClock(): Promise<object> {
    const name = 'clock';
    if (questions.open.some((each) => each.name === name)) return new Promise(() => {});
    const answer = await questions.choose(name, {
      set: () => ({ action: 'timeSetAction', timestamp: Date.now(), utcOffset: 210 }),
      cancel: () => ({ action: 'dismissedAction' }),
    });
    return answer();
  }

  const image = {
    saveAsync: async () => file('photo.jpg', 'image/jpeg'),
    release() {},
  };
  const editing = {
    resize: () => editing,
    crop: () => editing,
    rotate: () => editing,
    renderAsync: async () => image,
    release() {},
  };

  return {
    ExpoDocumentPicker: {
      getDocumentAsync: () =>
        present('document picker', {
          'a ride': picked('ride.fit', 'application/octet-stream'),
          'a report': picked('گزارش.pdf', 'application/pdf'),
          'a quoted report': picked('گزارش "خون".pdf', 'application/pdf'),
          'a picture': picked('photo.png', 'image/png'),
          cancel: cancelled,
        }),
    },
    ExponentImagePicker: {
      launchImageLibraryAsync: () =>
        present('photos', { 'a picture': aPicture, cancel: cancelled }),
      launchCameraAsync: () => present('camera', { 'a picture': aPicture, cancel: cancelled }),
    },
    ExpoSharing: {
      isAvailableAsync: async () => true,
      shareAsync: () => present('share sheet', { done: () => ({}), cancel: () => ({}) }),
    },
    ExpoImageManipulator: {
      manipulate: () => editing,
      Context: SharedObject,
      Image: SharedObject,
    },
    FileSystem: {
      pickDirectoryAsync: () =>
        present('folder picker', {
          cancel() {
            const code = 'ERR_PICKER_CANCELLED';
            throw Object.assign(new Error('The folder picker was cancelled'), { code });
          },
        }),
    },
    RNCDatePicker: {},
    RNCTimePicker: { open: openClock },
  };
}
