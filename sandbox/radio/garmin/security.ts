/*
 * Runs the watch's side of pairing and then guards the messages that follow. The state is the
 * number of the one step awaited: hear drops anything else, and the steps move that number on. A
 * phone that is known goes from its name straight to the session, while a new one first exchanges
 * random numbers and receives a lasting key. Both ways meet in beginSession. Until the last step
 * is done, seal and open pass messages through unchanged; after it they encrypt, count and check
 * them.
 */
import { readU16, readU32, sameBytes, u16, u32 } from '../numbers.ts';
import { joined } from '../protobuf.ts';
import type { WatchMemory } from './memory.ts';
import { answerTo, Message, type Send } from './messages.ts';
import { decrypt, encrypt } from './xxtea.ts';

const Step = {
  negotiate: 5101,
  knownKey: 5102,
  pair: 5103,
  confirm: 5104,
  random: 5105,
  agreed: 5106,
  newKey: 5107,
  sessionKey: 5108,
  proof: 5109,
  begin: 5111,
} as const;

const WITHOUT_INPUT = 1;
const BY_CODE = 2;
const KEY = 16;
const HEAD = 8;

const random = (length: number) => crypto.getRandomValues(new Uint8Array(length));

/** Ties a random number to the code and to the watch, without telling either. */
export function confirmation(number: Uint8Array, code: Uint8Array, id: string): Uint8Array {
  // Filled up with zeros to the length of the number. The id C0:00:00:00:00:31 becomes 31 00 00 00
  // 00 C0 and ten zeros, the lowest byte first.
  const address = new Uint8Array(KEY);
  address.set(id.split(':').map((each) => Number.parseInt(each, 16)));
  address.subarray(0, 6).reverse();
  const mixed = encrypt(number, code).map(
    (byte, at) => byte ^ (number[at] ?? 0) ^ (address[at] ?? 0),
  );
  return encrypt(mixed, code);
}

/** Pairs with new phones, recognises those it knows and then speaks in sealed messages only. */
export function security(memory: WatchMemory, id: string, send: Send, established: () => void) {
  const code = memory.code ?? new Uint8Array(KEY);
  let awaited: number = Step.negotiate;
  let own: Uint8Array = new Uint8Array();
  let confirmed = own;
  let secret = own;
  let session = own;
  let ownMark = own;
  let phoneMark = own;
  let sealed = 0;
  // Below the first count, which is 0, so that the first sealed message is accepted.
  let lastOpened = -1;
  let secure = false;

  const ask = (step: number, body: Uint8Array) => {
    // Set before sending, so that a reply that comes while send is still running is already in
    // turn.
    awaited = step;
    send(step, body);
  };
  const answer = (step: number, status: number, content: Uint8Array = new Uint8Array()) =>
    send(Message.answer, answerTo(step, status, joined(Uint8Array.of(status), content)));
  const beginSession = () => {
    own = random(8);
    ask(Step.sessionKey, own);
  };

  const steps: Record<number, (content: Uint8Array) => void> = {
    [Step.negotiate]([refused, known]) {
      if (refused) return;
      // A phone that says it is known speaks next, with its name; to any other the watch sends the
      // request to pair.
      awaited = known ? Step.knownKey : Step.pair;
      const mode = memory.code ? BY_CODE : WITHOUT_INPUT;
      if (!known) send(Step.pair, Uint8Array.of(0, 0, 0, 0, 0, mode));
    },
    [Step.knownKey](name) {
      const phone = memory.phones.find((each) => sameBytes(each.name, name));
      answer(Step.knownKey, phone ? 0 : 1);
      if (!phone) return;
      secret = phone.secret.slice();
      beginSession();
    },
    [Step.pair]() {
      awaited = Step.confirm;
    },
    [Step.confirm](value) {
      // The phone has only bound itself to a number here. It is kept until the number itself
      // arrives in the next step and can be checked against it.
      confirmed = value.slice();
      own = random(KEY);
      awaited = Step.random;
      answer(Step.confirm, 0, confirmation(own, code, id));
    },
    [Step.random](value) {
      const right = sameBytes(confirmation(value, code, id), confirmed);
      awaited = Step.agreed;
      answer(Step.random, right ? 0 : 1, own);
      // Half of each side's number, the phone's first; the order matters, as the phone has to
      // arrive at the same key.
      secret = encrypt(joined(value.subarray(0, 8), own.subarray(0, 8)), code);
    },
    [Step.agreed]([mismatch]) {
      answer(Step.agreed, 0);
      if (mismatch) return;
      const phone = { secret: random(KEY), name: random(10) };
      // 16, 10 and 6 bytes make 32, since the cipher needs whole words of four bytes.
      const plain = joined(phone.secret, phone.name, new Uint8Array(6));
      // The lasting key travels under the key just agreed, while the session that follows is
      // already built on the lasting one.
      const first = secret;
      secret = phone.secret;
      // Kept first: a phone that has the key must find it known, wherever the link breaks.
      memory.phones.push(phone);
      ask(Step.newKey, joined(Uint8Array.of(0), encrypt(plain, first)));
    },
    [Step.newKey]: beginSession,
    [Step.sessionKey]([, ...half]) {
      // The first byte is skipped and the rest is the phone's half. Both halves under the lasting
      // key give a session key that differs with each connection.
      session = encrypt(joined(own, Uint8Array.from(half)), secret);
      const proof = encrypt(joined(session, random(8)), session);
      ask(Step.proof, joined(Uint8Array.of(0), proof));
    },
    [Step.proof]([refused]) {
      if (refused) return;
      ownMark = random(4);
      // The mark stands at bytes 8 to 11 of 16, the same place from which the phone's mark is read
      // in the next step.
      const plain = joined(Uint8Array.of(1), new Uint8Array(7), ownMark, random(4));
      ask(Step.begin, encrypt(plain, session));
    },
    [Step.begin](block) {
      phoneMark = decrypt(block, session).slice(8, 12);
      // Comes before the callback, so that whatever is sealed from there on is encrypted.
      secure = true;
      established();
    },
  };

  return {
    begin: () => ask(Step.negotiate, joined(Uint8Array.of(0), u32(1))),

    /** A step out of turn gets no further. */
    hear(message: number, body: Uint8Array): void {
      const isAnswer = message === Message.answer;
      // An answer starts with the two bytes of the step and its status. A refusal leaves the
      // awaited step as it is.
      if (isAnswer && body[2] !== 0) return;
      const step = isAnswer ? readU16(body, 0) : message;
      if (step === awaited) steps[step]?.(isAnswer ? body.subarray(3) : body);
    },

    seal(message: Uint8Array): Uint8Array {
      if (!secure) return message;
      // From one to four bytes, never none: a message of 5 gets 3 and one of 8 gets 4. With the 8
      // bytes of count and mark the block stays in whole words.
      const padding = new Uint8Array(4 - (message.length % 4));
      const block = encrypt(joined(u32(sealed++), ownMark, message, padding), session);
      return joined(u16(block.length + 2), block);
    },

    /** Gives nothing for what the paired phone didn't send, or sent before. */
    open(frame: Uint8Array): Uint8Array | undefined {
      if (!secure) return frame;
      // The length counts its own two bytes, so a frame is 2 more than a multiple of four, and 18
      // is the least.
      if (frame.length < 18 || frame.length % 4 !== 2 || readU16(frame, 0) !== frame.length) {
        return undefined;
      }
      const block = decrypt(frame.subarray(2), session);
      const count = readU32(block, 0);
      // Counts may skip but must rise: after 7 comes 8 or 12, while another 7 is dropped.
      if (count <= lastOpened || !sameBytes(block.subarray(4, HEAD), phoneMark)) return undefined;
      lastOpened = count;
      // A message begins with its own length, which cuts off the padding.
      return block.slice(HEAD, HEAD + readU16(block, HEAD));
    },

    isSecure: () => secure,
  };
}
