/*
 * Runs the recording upload against an in-memory phone: the mocks for session, connection, file
 * store and request all read one shared object, which the tests change to steer them. The
 * compressor is not mocked, so the bytes that reach the fake store can be unzipped and compared
 * with the recording. Each test gets a freshly imported module, then checks what was posted and
 * which files remain.
 */
import { gunzipSync } from 'node:zlib';
import { beforeEach, expect, it, vi } from 'vitest';

/**
 * Vitest moves the mock factories above the imports, so the state they close over has to be
 * hoisted too.
 */
const phone = vi.hoisted(() => ({
  token: 'session-one-token' as string | null,
  offline: false,
  files: new Map<string, Uint8Array>(),
  written: [] as string[],
  // Runs once the file is stored, which lets a test change the session between the write and the
  // request.
  onWrite: () => {},
  post: vi.fn(async (_request: { data: FormData; timeout: number }): Promise<unknown> => ({})),
}));
vi.mock('#/backend/http/requestHandler', () => ({ RequestHandler: { post: phone.post } }));
vi.mock('#/backend/session/authSession', () => ({ getStoredAuthToken: async () => phone.token }));
vi.mock('#/backend/http/connectivity', () => ({
  requireConnection: async () => {
    if (phone.offline) throw new Error('offline');
  },
}));
vi.mock('#/platform/files', () => ({
  files: {
    caches: 'file:///caches',
    list: async () => [...phone.files.keys()].map((path) => path.split('/').pop()),
    writeBytes: async (path: string, bytes: Uint8Array) => {
      phone.written.push(path);
      phone.files.set(path, bytes);
      phone.onWrite();
    },
    remove: async (path: string) => void phone.files.delete(path),
  },
}));
vi.mock('#/platform/formPart', () => ({
  appendFile: (form: FormData, field: string, file: object) =>
    form.append(field, JSON.stringify(file)),
}));

let transferRecording: typeof import('./recordingTransfer').transferRecording;
const { post } = phone;

const ride = {
  user_id: 12,
  session_id: 's1',
  started_at: '2025-03-21',
  sport_type: 'cycling',
  // Characters of two and of four bytes, over several pieces.
  samples: Array.from({ length: 20_000 }, (_, at) => `دور ${at} 🚴`),
};

beforeEach(async () => {
  // The module keeps its running uploads in a map; importing it anew gives each test an empty one.
  vi.resetModules();
  Object.assign(phone, { token: 'session-one-token', offline: false, onWrite: () => {} });
  phone.files.clear();
  phone.written.length = 0;
  ({ transferRecording } = await import('./recordingTransfer'));
  post.mockReset();
});

it('sends the whole recording once, however often it is asked to', async () => {
  let fields: [string, unknown][] = [];
  post.mockImplementation(async ({ data, timeout }) => {
    fields = [...data.entries()];
    // The file has to be read while the request runs, because it is deleted as soon as the request
    // settles.
    const [content] = phone.files.values();
    expect(JSON.parse(String(gunzipSync(content ?? '')))).toEqual(ride);
    expect(timeout).toBe(180_000);
    return { data: { job_id: 'j1' } };
  });
  // Both calls begin before either has finished, so the second finds the first one's upload under
  // the same key and shares its answer.
  const answers = await Promise.all([
    transferRecording('/up', ride),
    transferRecording('/up', ride),
  ]);
  expect(answers).toEqual([{ data: { job_id: 'j1' } }, { data: { job_id: 'j1' } }]);
  expect(post).toHaveBeenCalledTimes(1);
  expect(fields.slice(0, 3)).toEqual([
    ['user_id', '12'],
    ['session_id', 's1'],
    ['sport_type', 'cycling'],
  ]);
  expect(JSON.parse(String(fields[3]?.[1]))).toEqual({
    path: phone.written[0],
    name: 'recording.json.gz',
    type: 'application/gzip',
  });
  expect(phone.files.size).toBe(0);
});

it('starts anew after a failure, and leaves no file behind', async () => {
  // A leftover upload file must be gone at the end, while the unrelated sound in the same folder
  // must stay.
  phone.files.set('file:///caches/xelto-upload-1-1.json.gz', new Uint8Array());
  phone.files.set('file:///caches/cue.wav', new Uint8Array());
  post.mockRejectedValueOnce(new Error('timeout')).mockResolvedValueOnce({});
  // Without a session id the start date identifies the recording, and the form leaves the field
  // out.
  const { session_id: _, ...unnamed } = ride;
  await expect(transferRecording('/up', unnamed)).rejects.toThrow('timeout');
  await transferRecording('/up', unnamed);
  expect(new Set(phone.written).size).toBe(2);
  expect([...phone.files.keys()]).toEqual(['file:///caches/cue.wav']);
  expect(post.mock.calls.map(([{ data }]) => data.has('session_id'))).toEqual([false, false]);
});

it('uploads two recordings side by side', async () => {
  // Only the session id differs, s1 against s2, which is enough for two keys and so two requests.
  post.mockImplementation(async () => phone.files.size);
  await Promise.all([
    transferRecording('/up', ride),
    transferRecording('/up', { ...ride, session_id: 's2' }),
  ]);
  expect(post).toHaveBeenCalledTimes(2);
  expect(phone.written).toHaveLength(2);
});

it('sends nothing for a session that ended meanwhile', async () => {
  // The token changes after the file is written, so the second token check must reject and the
  // file must still be removed.
  phone.onWrite = () => {
    phone.token = 'session-two-token';
  };
  await expect(transferRecording('/up', ride)).rejects.toThrow('Authentication session changed.');
  expect(post).not.toHaveBeenCalled();
  expect(phone.files.size).toBe(0);
});

it.each([
  ['offline', { offline: true }],
  ['Authentication session is not available locally.', { token: null }],
])('fails at once: %s', async (message, state) => {
  // Both states are refused before any compression or writing, hence no written paths.
  Object.assign(phone, state);
  await expect(transferRecording('/up', ride)).rejects.toThrow(message);
  expect(phone.written).toEqual([]);
});
