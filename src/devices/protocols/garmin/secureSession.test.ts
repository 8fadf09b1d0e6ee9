/*
 * Plays the watch against a GarminSecureSession whose store is mocked and whose plain messages are
 * recorded. One helper holds the watch's steps: negotiate, then confirm for a new pairing, then
 * secure, which also serves a watch that comes back. They have to run in that order, because the
 * session refuses steps that do not fit its state. The mocked random source gives fixed bytes, so
 * the tests can work out the same keys and compare exact messages. Other tests leave this path
 * early to check refusals, time limits, unencrypted watches and closing.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DebugLogger } from '#/backend/services/logger';
import { garminConfirm } from './confirm';
import type { GarminKey } from './keyStore';
import { type GfdiPacket, gfdiPacket, parseGfdi } from './packets';
import { type GarminSecureLink, GarminSecureSession } from './secureSession';
import { garminXxtea } from './xxtea';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * It goes into the confirm values, so the session and the watch's side must use the same one.
 */
const ADDRESS = 'A1:B2:C3:D4:E5:F6';
const filled = (length: number, byte: number) => new Uint8Array(length).fill(byte);
const join = (...parts: ArrayLike<number>[]) =>
  Uint8Array.from(parts.flatMap((part) => Array.from(part)));
const u16 = (value: number) => [value & 255, value >> 8];
/**
 * Makes new arrays at each call, because the session zeroes key bytes in place and would spoil a
 * shared copy.
 */
const storedKey = (): GarminKey => ({
  ltk: filled(16, 7),
  ediv: filled(2, 8),
  rand: filled(8, 9),
});

/** A phone's session, and what a watch would say to it. */
function connect(link: Partial<GarminSecureLink> = {}, kept: { key?: GarminKey } = {}) {
  const sent: GfdiPacket[] = [];
  const fail = vi.fn();
  const store = {
    load: vi.fn(async () => kept.key),
    save: vi.fn(async ({ ltk, ediv, rand }: GarminKey) => {
      // The session zeroes the array it passed here when it closes, so the store keeps its own.
      kept.key = { ltk: ltk.slice(), ediv, rand };
    }),
    forget: vi.fn(async () => void delete kept.key),
    random: vi.fn(async (count: number) => filled(count, 5)),
  };
  const session = new GarminSecureSession({
    address: ADDRESS,
    store,
    fail,
    ...link,
    // Stands after the spread, so the link of a test cannot replace the recording.
    writePlain: async (packet) => void sent.push(parseGfdi(packet)),
  });
  const say = async (id: number, ...body: ArrayLike<number>[]) => {
    // Leaves out what was sent before this message, such as the confirm value that oobAvailable
    // sends by itself.
    const before = sent.length;
    await session.message(id, join(...body));
    return sent.slice(before).map(({ id, body }) => [id, ...body]);
  };
  // The session takes the message for a refusal unless both bytes after the id are zero, and reads
  // the data behind them.
  const answer = (id: number, ...data: ArrayLike<number>[]) => say(5000, u16(id), [0, 0], ...data);
  /** A phone's answer to a message of the watch. */
  const ack = (id: number, ...data: ArrayLike<number>[]) => [5000, ...u16(id), 0, ...join(...data)];

  const negotiate = () => say(5101, [0, 1, 0, 0, 0]);
  /** From the phone's confirm value on, as a watch goes through it with that passkey. */
  const confirm = async (passkey: Uint8Array) => {
    const random = filled(16, 6);
    expect(await answer(5104, garminConfirm(random, passkey, ADDRESS))).toEqual([
      [5105, ...filled(16, 5)],
    ]);
    expect(await answer(5105, random)).toEqual([[5106, 0]]);
    await answer(5106);
    // Takes the first eight bytes of each random value, the phone's before the watch's. In the
    // other order the session would decipher the key record wrongly.
    const stk = garminXxtea(join(filled(8, 5), filled(8, 6)), passkey);
    const { ltk, ediv, rand } = storedKey();
    // 16, 2 and 8 bytes are filled up to 32, which with the leading byte gives the 33 that the
    // session insists on.
    const record = garminXxtea(join(ltk, ediv, rand, filled(6, 0)), stk);
    expect(await say(5107, [0], record)).toEqual([ack(5107, [0])]);
  };
  /** The same after pairing and after coming back. */
  const secure = async () => {
    expect(await say(5108, filled(8, 4))).toEqual([ack(5108, [0], filled(8, 5))]);
    const key = garminXxtea(join(filled(8, 4), filled(8, 5)), storedKey().ltk);
    // The watch proves that it has the session key by enciphering the key with itself. The session
    // compares the first 16 deciphered bytes and ignores the other eight.
    expect(await say(5109, [0], garminXxtea(join(key, filled(8, 0)), key))).toEqual([
      ack(5109, [0]),
    ]);
    // Skips the reply's id, the two bytes of the answered id and the status, which leaves the 16
    // enciphered bytes.
    const [[, , , , ...block] = []] = await say(
      5111,
      garminXxtea(join([3], filled(7, 0), [10, 11, 12, 13, 0, 0, 0, 0]), key),
    );
    // The watch's first byte comes back, followed by the phone's random bytes, whose first four
    // mark the packets it seals. Bytes 10 to 13 from the watch mark those it seals itself.
    expect(garminXxtea(Uint8Array.from(block), key, true)).toEqual(
      join([3], filled(7, 0), filled(8, 5)),
    );
    return key;
  };
  const sealed = (key: Uint8Array, counter: number, packet: Uint8Array, mark = 10) => {
    // Gives one to four zeros, never none: a packet of 8 bytes gets four.
    const padding = 4 - (packet.length % 4);
    const lead = [counter, 0, 0, 0, mark, 11, 12, 13];
    const block = garminXxtea(join(lead, packet, filled(padding, 0)), key);
    return join(u16(block.length + 2), block);
  };
  return { session, sent, fail, store, kept, say, answer, ack, negotiate, confirm, secure, sealed };
}

it('pairs without input, keeps the key once it has proved itself, and seals messages', async () => {
  const watch = connect();
  const { session, say, ack, store } = watch;
  expect(await watch.negotiate()).toEqual([ack(5101, [0, 0, 1, 0, 0, 0])]);
  const confirmValue = garminConfirm(filled(16, 5), filled(16, 0), ADDRESS);
  // The sixth byte is the pairing mode. With 1 nobody has to supply a passkey, so the confirm
  // value follows the acknowledgement at once.
  expect(await say(5103, [0, 0, 0, 0, 0, 1])).toEqual([
    ack(5103, [0, 255]),
    [5104, ...confirmValue],
  ]);
  await watch.confirm(filled(16, 0));
  // The key has arrived, but it is saved only when message 5109 shows that the watch can use it.
  expect(store.save).not.toHaveBeenCalled();
  const key = await watch.secure();
  expect(watch.kept.key).toEqual(storedKey());
  expect(session.secure).toBe(true);

  // An empty body makes a packet of 6 bytes: with the lead of 8 that is 14, filled to 16, plus 2
  // for the length. Two more bytes reach 16 exactly, and a full four of padding follow, hence 22.
  for (const [counter, body, length] of [
    [0, [], 18],
    [1, [1, 2], 22],
  ] as const) {
    const packet = gfdiPacket(5030, body);
    const frame = session.encode(packet);
    expect([frame.length, ...frame.subarray(0, 2)]).toEqual([length, length, 0]);
    const padding = length - 10 - packet.length;
    expect(garminXxtea(frame.subarray(2), key, true)).toEqual(
      join([counter, 0, 0, 0], filled(4, 5), packet, filled(padding, 0)),
    );
  }

  const packet = gfdiPacket(5024, [1, 2, 3]);
  // The last counter starts at -1, so 4 may come first, and may come again, but 3 may not follow.
  // A refused frame leaves the last counter alone, which is why 5 can be tried twice below.
  const frame = watch.sealed(key, 4, packet);
  expect(session.decode(frame)).toEqual(packet);
  expect(session.decode(frame)).toEqual(packet);
  expect(() => session.decode(watch.sealed(key, 3, packet))).toThrow('GARMIN_AUTH_REPLAY');
  expect(() => session.decode(watch.sealed(key, 5, packet, 9))).toThrow('GARMIN_AUTH_REPLAY');
  expect(() => session.decode(frame.subarray(4))).toThrow('GARMIN_LENGTH');
  // Changes only the first byte of the body, so that length, counter and mark still pass and the
  // checksum has to catch it.
  expect(() => session.decode(watch.sealed(key, 5, packet.slice().fill(9, 4, 5)))).toThrow(
    'GARMIN_CRC',
  );
  // The time limit of the pairing must have been stopped when the session was established.
  vi.advanceTimersByTime(100_000);
  expect(watch.fail).not.toHaveBeenCalled();
});

it('comes back with the stored key', async () => {
  const watch = connect({}, { key: storedKey() });
  expect(await watch.negotiate()).toEqual([
    watch.ack(5101, [0, 1, 1, 0, 0, 0]),
    [5102, 8, 8, ...filled(8, 9)],
  ]);
  // An accepted answer leads straight to the session key, without the steps 5103 to 5107.
  await watch.answer(5102);
  await watch.secure();
  expect(watch.session.secure).toBe(true);
  expect(watch.store.save).not.toHaveBeenCalled();
});

it.each([
  ['refuses the key', 'GARMIN_AUTH_REJECTED', [5000, [...u16(5102), 1]]],
  ['has another key', 'GARMIN_AUTH_VERIFICATION', [5109, filled(25, 1)]],
] as const)('pairs anew after a watch %s', async (_, code, [id, body]) => {
  const kept = { key: storedKey() };
  const watch = connect({}, kept);
  await watch.negotiate();
  // The wrong proof is looked at only in the state after 5108, while the refusal is itself the
  // answer to 5102.
  if (id === 5109) {
    await watch.answer(5102);
    await watch.say(5108, filled(8, 4));
  }
  await expect(watch.say(id, body)).rejects.toThrow(code);
  // Shares the store's content with the first session, so the 0 for "no key" in the reply shows
  // that the key was forgotten.
  const next = connect({}, kept);
  expect(await next.negotiate()).toEqual([next.ack(5101, [0, 0, 1, 0, 0, 0])]);
});

it('replaces the stored key when the watch asks to pair again', async () => {
  const old = { ...storedKey(), ltk: filled(16, 1) };
  const watch = connect({}, { key: old });
  await watch.negotiate();
  // Comes in place of an answer to 5102, which the session also accepts while it waits for one.
  await watch.say(5103, [0, 0, 0, 0, 0, 1]);
  await watch.confirm(filled(16, 0));
  await watch.secure();
  expect(watch.kept.key).toEqual(storedKey());
});

it('waits for a key from the other link, for half a minute', async () => {
  let waiting: Uint8Array | undefined;
  const requestOob = vi.fn();
  const timing = vi.fn();
  const watch = connect({ getOob: () => waiting, requestOob, timing });
  await watch.negotiate();
  const pair = () => watch.say(5103, [0, 0, 0, 0, 0, 2]);
  // The repeated wish is only acknowledged: it neither asks for the key again nor starts the time
  // anew.
  expect([await pair(), await pair()]).toEqual([
    [watch.ack(5103, [0, 255])],
    [watch.ack(5103, [0, 255])],
  ]);
  expect(requestOob).toHaveBeenCalledOnce();
  await watch.session.oobAvailable();
  expect(watch.session.state).toBe('passkey');
  // One second short of the limit. The key then starts a new half minute, so 58 seconds pass
  // without a failure.
  vi.advanceTimersByTime(29_000);
  waiting = filled(16, 3);
  await watch.session.oobAvailable();
  // The user now has the same time again to confirm it on the watch.
  vi.advanceTimersByTime(29_000);
  expect(timing).toHaveBeenLastCalledWith(true);
  // Needs an array of its own, because the session zeroes the one it was given.
  await watch.confirm(filled(16, 3));
  await watch.secure();
  expect(timing).toHaveBeenLastCalledWith(false);

  const alone = connect();
  await alone.negotiate();
  await alone.say(5103, [0, 0, 0, 0, 0, 2]);
  vi.advanceTimersByTime(30_000);
  expect(alone.fail).toHaveBeenCalledExactlyOnceWith(new Error('GARMIN_AUTH_OOB_REQUIRED'));
});

it('passes a key on that belongs to the other link', async () => {
  const receiveOob = vi.fn();
  const watch = connect({ receiveOob });
  // Works in any state, here even before the negotiation. Of the 17 bytes the first 16 are handed
  // on; 15 are too few.
  expect(await watch.say(5112, filled(17, 2))).toEqual([watch.ack(5112, [0])]);
  expect(receiveOob).toHaveBeenCalledExactlyOnceWith(filled(16, 2));
  expect(await watch.say(5112, filled(15, 2))).toEqual([watch.ack(5112, [1])]);
  expect(await connect().say(5112, filled(16, 2))).toEqual([watch.ack(5112, [1])]);
});

it('leaves a watch in the clear that wants no encryption, and notes it of a paired one', async () => {
  const noted = vi.spyOn(DebugLogger, 'error').mockImplementation(() => undefined);
  const watch = connect();
  const packet = gfdiPacket(5024, [1]);
  expect(await watch.say(5101, [0, 0, 0, 0, 0])).toEqual([watch.ack(5101, filled(6, 0))]);
  expect(watch.session.encode(packet)).toBe(packet);
  expect(watch.session.decode(packet)).toBe(packet);
  expect(await watch.session.message(5024, packet)).toBe(false);
  expect(noted).not.toHaveBeenCalled();
  // The session looks for a stored key without waiting for the result, so the note may come after
  // the reply.
  await connect({}, { key: storedKey() }).say(5101, [0, 0, 0, 0, 0]);
  await vi.waitFor(() => expect(noted).toHaveBeenCalledOnce());
});

it('lets nothing else pass between the wish for encryption and the encryption', async () => {
  const { session, negotiate } = connect();
  await negotiate();
  const security = gfdiPacket(5103, [0, 0, 0, 0, 0, 1]);
  expect(session.decode(security)).toBe(security);
  // An answer passes only if it belongs to 5102, 5104, 5105 or 5106, and 5050 is none of them. The
  // session's own messages do not go through encode, so that can refuse everything.
  for (const packet of [gfdiPacket(5024, [1]), gfdiPacket(5000, [...u16(5050), 0])]) {
    expect(() => session.decode(packet)).toThrow('GARMIN_AUTH_STATE');
    expect(() => session.encode(packet)).toThrow('GARMIN_AUTH_STATE');
  }
});

// Without a stored key the session now waits for 5103, so 5101 comes too late and 5108 too early.
// Mode 3 is above the highest known one, and a body of five bytes has no mode at all.
it.each([
  ['GARMIN_AUTH_STATE', [5101, [0, 1, 0, 0, 0]]],
  ['GARMIN_AUTH_STATE', [5108, filled(8, 1)]],
  ['GARMIN_AUTH_MODE', [5103, [0, 0, 0, 0, 0, 3]]],
  ['GARMIN_AUTH_MODE', [5103, [0, 0, 0, 0, 0]]],
  ['GARMIN_AUTH_PIN_REQUIRED', [5103, [0, 0, 0, 0, 0, 0]]],
] as const)('fails with %s on %j after the negotiation', async (code, [id, body]) => {
  const watch = connect();
  await watch.negotiate();
  await expect(watch.say(id, body)).rejects.toThrow(code);
});

it('refuses a watch that knows neither the cipher nor the passkey', async () => {
  const stranger = connect();
  // The value 2 lacks the lowest bit, which stands for the cipher. The reply names that bit before
  // the session fails, so the watch learns what would be accepted.
  await expect(stranger.say(5101, [0, 2, 0, 0, 0])).rejects.toThrow('GARMIN_AUTH_ALGORITHM');
  expect(stranger.sent[0]?.body).toEqual(join(u16(5101), [0, 1, 0, 1, 0, 0, 0]));

  const liar = connect();
  await liar.negotiate();
  await liar.say(5103, [0, 0, 0, 0, 0, 1]);
  await liar.answer(5104, filled(16, 1));
  await expect(liar.answer(5105, filled(16, 1))).rejects.toThrow('GARMIN_AUTH_CONFIRM');
  // The watch is told of the mismatch before the error is thrown.
  expect(liar.sent.at(-1)).toEqual({ id: 5106, body: Uint8Array.of(1) });
});

it('says at once when the phone cannot pair for lack of the address', async () => {
  const address = '6E400001-B5A3-F393';
  await expect(connect({ address }).negotiate()).rejects.toThrow('GARMIN_AUTH_NATIVE_REQUIRED');
  // The address matters only for confirm values, and coming back with a stored key needs none.
  const known = connect({ address }, { key: storedKey() });
  await known.negotiate();
  await known.answer(5102);
  await known.secure();
  expect(known.session.secure).toBe(true);
});

it('wipes its keys at the end, and nothing that was under way goes on', async () => {
  const key = storedKey();
  const watch = connect({}, { key });
  await watch.negotiate();
  await watch.answer(5102);
  // Holds the random bytes back until after close, so that the session wakes up closed and has to
  // stop there.
  let draw = (_: Uint8Array<ArrayBuffer>) => {};
  watch.store.random.mockReturnValue(new Promise((resolve) => (draw = resolve)));
  const underWay = expect(watch.say(5108, filled(8, 4))).rejects.toThrow('DEVICE_CANCELLED');
  watch.session.close();
  draw(filled(8, 5));
  await underWay;
  // The mocked store handed out this very array, so the wiping can be seen from here.
  expect(key.ltk).toEqual(filled(16, 0));
  expect(watch.session.state).toBe('closed');
  await expect(watch.say(5108, filled(8, 4))).rejects.toThrow('GARMIN_AUTH_STATE');
  vi.advanceTimersByTime(100_000);
  expect(watch.fail).not.toHaveBeenCalled();
});
