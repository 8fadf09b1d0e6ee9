import { beforeEach, expect, it, vi } from 'vitest';
import { recordSpeech } from './audioRecorder.ts';
import { playSound } from './sound.ts';

/** A phone with its recorder, its one player of cues, and a player of music beside the app. */
const phone = vi.hoisted(() => ({
  system: 'ios',
  folder: 'file:///caches/Audio',
  names: ['assistant-1600000000000.m4a', 'song-1.m4a'],
  fails: false,
  recorders: 0,
  recording: false,
  cues: 0,
  music: true,
  loads: true,
}));

vi.mock('expo', () => ({ requireOptionalNativeModule: () => ({}) }));
vi.mock('./device', () => ({
  get platformName() {
    return phone.system;
  },
}));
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
  let enabled = true;
  let mixes = false;
  /** Players for whose sake Android keeps other apps silent. */
  const keepers = new Set<object>();
  const silenceMusic = () => {
    if (!mixes) phone.music = false;
  };
  const releaseFocus = () => {
    if (keepers.size === 0) phone.music = true;
  };

  class AudioRecorder {
    uri: string;
    constructor({ fileName, extension }: { fileName: string; extension: string }) {
      this.uri = `${phone.folder}/${fileName}${extension}`;
      phone.recorders += 1;
    }
    async prepareToRecordAsync() {
      if (phone.fails) throw new Error('The microphone is in use');
      phone.names = [...phone.names, this.uri.slice(phone.folder.length + 1)];
    }
    record() {
      phone.recording = true;
    }
    async stop() {
      phone.recording = false;
    }
    release() {
      phone.recorders -= 1;
    }
  }

  return {
    AudioModule: { AudioRecorder },
    RecordingPresets: { HIGH_QUALITY: { extension: '.m4a', ios: {}, android: {} } },
    async setAudioModeAsync(mode: { allowsRecording?: boolean; interruptionMode: string }) {
      mixes = mode.interruptionMode === 'mixWithOthers';
      if (phone.system === 'ios' && !mode.allowsRecording) phone.recording = false;
    },
    async setIsAudioActiveAsync(active: boolean) {
      enabled = active;
      if (!active) {
        keepers.clear();
        phone.music = true;
      } else if (phone.system === 'ios') silenceMusic();
    },
    createAudioPlayer: (source: object | null, options?: { keepAudioSessionActive: boolean }) => ({
      currentTime: 0,
      async seekTo(seconds: number) {
        if (!phone.loads) throw new Error('An iPhone ends the app');
        this.currentTime = seconds;
      },
      play() {
        if (!enabled) return;
        if (phone.loads) this.currentTime = 0.25;
        silenceMusic();
        if (options?.keepAudioSessionActive) keepers.add(this);
        if (!source) return;
        phone.cues += 1;
        releaseFocus();
      },
      release() {
        keepers.delete(this);
        releaseFocus();
      },
    }),
  };
});

beforeEach(() => void Object.assign(phone, { fails: false, cues: 0, music: true, loads: true }));

it.each(['ios', 'android'])(
  'keeps music and cues out of what is said, and lets both sound after it (%s)',
  async (system) => {
    phone.system = system;
    const now = () => [phone.cues, phone.music, phone.recording];
    await playSound('cue.wav');
    expect(now()).toEqual([1, true, false]);
    const speech = await recordSpeech();
    await playSound('cue.wav');
    expect(now()).toEqual([1, false, true]);
    await speech.stop();
    expect(now()).toEqual([1, true, false]);
    await playSound('cue.wav');
    expect(now()).toEqual([2, true, false]);
  },
);

it('removes what a killed app left', async () => {
  const file = await (await recordSpeech()).stop();
  expect(phone.names).toContain('song-1.m4a');
  expect(phone.names).toContain(file.name);
  expect(phone.names).not.toContain('assistant-1600000000000.m4a');
  expect(file).toMatchObject({ path: `${phone.folder}/${file.name}`, size: 900 });
});

it('lets all sound again when the microphone can’t be had', async () => {
  phone.fails = true;
  await expect(recordSpeech()).rejects.toThrow('in use');
  await playSound('cue.wav');
  expect([phone.recorders, phone.cues, phone.music]).toEqual([0, 1, true]);
});

it('leaves a cue as it is that the phone has not loaded by the next one', async () => {
  phone.loads = false;
  await playSound('late.wav');
  await playSound('late.wav');
  expect(phone.cues).toBe(2);
});
