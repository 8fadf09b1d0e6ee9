import { expect, it, vi } from 'vitest';
import { recordSpeech } from './audioRecorder.ts';

/** A phone's recorder, and the files beside the recording. */
const phone = vi.hoisted(() => ({
  folder: 'file:///caches/Audio',
  names: ['assistant-1600000000000.m4a', 'song-1.m4a'],
  log: [] as unknown[],
  fails: false,
}));

vi.mock('expo', () => ({ requireOptionalNativeModule: () => ({}) }));
vi.mock('./device', () => ({ platformName: 'ios' }));
vi.mock('./files', () => ({
  files: {
    list: async () => phone.names,
    remove: async (path: string) => {
      phone.names = phone.names.filter((name) => path !== `${phone.folder}/${name}`);
    },
    size: async () => 900,
  },
}));
vi.mock('expo-audio', () => {
  class AudioRecorder {
    uri: string;
    constructor({ fileName, extension }: { fileName: string; extension: string }) {
      this.uri = `${phone.folder}/${fileName}${extension}`;
    }
    async prepareToRecordAsync() {
      if (phone.fails) throw new Error('The microphone is in use');
      phone.names = [...phone.names, this.uri.slice(phone.folder.length + 1)];
    }
    record = () => phone.log.push('record');
    stop = async () => phone.log.push('stop');
    release = () => phone.log.push('release');
  }
  return {
    AudioModule: { AudioRecorder },
    RecordingPresets: { HIGH_QUALITY: { extension: '.m4a', ios: {}, android: {} } },
    setIsAudioActiveAsync: async (active: boolean) => phone.log.push(active),
    setAudioModeAsync: async () => undefined,
  };
});

it('gives the sound back after a recording, and removes what a killed app left', async () => {
  const file = await (await recordSpeech()).stop();
  expect(phone.log).toEqual([true, 'record', 'stop', 'release', false]);
  expect(phone.names).toEqual(['song-1.m4a', file.name]);
  expect(file).toMatchObject({ path: `${phone.folder}/${file.name}`, size: 900 });
});

it('gives the sound back when the microphone can’t be had', async () => {
  phone.log = [];
  phone.fails = true;
  await expect(recordSpeech()).rejects.toThrow('in use');
  expect(phone.log).toEqual([true, 'release', false]);
});
