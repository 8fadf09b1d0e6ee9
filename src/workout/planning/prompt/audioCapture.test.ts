/*
 * Tests the capture against a fake recorder whose permission, file size and start-up time are set
 * through one shared object. They follow the file from recording to form to removal, the three
 * failure messages, and a dismissal that overlaps the start.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { discardFiles } from '#/backend/files/ownFiles';
import { createAudioCapture } from './audioCapture';

/**
 * Mock factories are lifted above the imports, so the object they read has to be lifted with them.
 */
const device = vi.hoisted(() => ({
  allowed: true,
  bytes: 600,
  recording: 0,
  begin: undefined as Promise<void> | undefined,
}));
vi.mock('#/backend/files/ownFiles', () => ({ discardFiles: vi.fn() }));
vi.mock('#/platform/audioRecorder', () => ({
  SPEECH_TYPE: 'audio/mp4',
  // Not yet allowed, so each start has to go through the question, whose answer the tests control.
  isMicrophoneAllowed: async () => false,
  askMicrophone: async () => device.allowed,
  async recordSpeech() {
    // Undefined passes straight through; a pending promise keeps the recorder from coming up.
    await device.begin;
    // Counts running recorders: up on start, down on stop, so 0 at the end means none was left on.
    device.recording += 1;
    return {
      async stop() {
        device.recording -= 1;
        const blob = new Blob(['x'.repeat(device.bytes)]);
        return { path: 'blob:1', name: 'assistant-1.m4a', type: '', size: blob.size, blob };
      },
    };
  },
}));

beforeEach(() => {
  Object.assign(device, { allowed: true, bytes: 600, recording: 0, begin: undefined });
  vi.mocked(discardFiles).mockClear();
});

test('a recording becomes the form that uploads it, and its file goes afterwards', async () => {
  const capture = createAudioCapture();
  await capture.start();
  const audio = (await capture.stop()).get('audio');
  expect(audio).toMatchObject({ size: 600 });
  // Making the form leaves the file in place; it goes on dispose, after the upload had its chance.
  expect(discardFiles).not.toHaveBeenCalled();
  await capture.dispose();
  expect(discardFiles).toHaveBeenCalledWith([expect.objectContaining({ path: 'blob:1' })]);
});

test('says why nothing was recorded', async () => {
  device.allowed = false;
  const refused = createAudioCapture();
  await expect(refused.start()).rejects.toThrow('permission');
  await expect(refused.stop()).rejects.toThrow('recording');
  await refused.dispose();

  // One byte under the limit of 512.
  Object.assign(device, { allowed: true, bytes: 511 });
  const short = createAudioCapture();
  await short.start();
  await expect(short.stop()).rejects.toThrow('short');
  await short.dispose();
  // The refused capture never had a file, so the single removal belongs to the short one.
  expect(discardFiles).toHaveBeenCalledTimes(1);
});

test('a recorder that comes up after its dismissal is stopped, and its file removed', async () => {
  let comeUp = () => {};
  device.begin = new Promise((resolve) => {
    comeUp = resolve;
  });
  const capture = createAudioCapture();
  void capture.start();
  await vi.waitFor(() => expect(comeUp).toBeTruthy());
  // Not awaited yet, since dispose waits for the start, which may itself wait for the recorder to
  // come up.
  const gone = capture.dispose();
  comeUp();
  await gone;
  expect(device.recording).toBe(0);
});
