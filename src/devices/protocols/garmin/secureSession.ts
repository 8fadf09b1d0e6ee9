import { equalBytes } from '@noble/ciphers/utils.js';
import { DebugLogger } from '#/backend/services/logger';
import { after } from '#/platform/after';
import { joinBytes } from '#/platform/joinBytes';
import { cancelled } from '../wire/deviceRequest';
import { garminConfirm, isHardwareAddress } from './confirm';
import type { GarminKey, GarminKeyStore } from './keyStore';
import { answeredId } from './messages';
import { garminReply, gfdiPacket, parseGfdi } from './packets';
import { openSealed, sealPacket } from './sealing';
import { garminXxtea } from './xxtea';

/** What a secure session needs of the connection that it belongs to. */
export interface GarminSecureLink {
  /** Of the Bluetooth link in use, as the watch knows it: it is part of what proves the pairing. */
  address: string;
  store: GarminKeyStore;
  writePlain(packet: Uint8Array): Promise<unknown>;
  /** Hears of failures outside of `message`. */
  fail(error: Error): void;
  /** A key that waits on this phone; the session owns it from then on. */
  getOob?(): Uint8Array | undefined;
  /** Takes a key that the device gives for pairing over its other link. */
  receiveOob?(key: Uint8Array): void;
  /** Asks for such a key. */
  requestOob?(): void;
  /** Told when the session begins and ends to watch the time itself: no other time-out may cut it. */
  timing?(running: boolean): void;
}

type State =
  | 'negotiation'
  | 'plain'
  | 'reconnect'
  | 'stk-begin'
  | 'passkey'
  | 'confirm'
  | 'random'
  | 'ltk'
  | 'skd'
  | 'verification'
  | 'secure-begin'
  | 'established'
  | 'closed';

const NEGOTIATE = 5101;
const RECONNECT = 5102;
const PAIR = 5103;
const CONFIRM = 5104;
const RANDOM = 5105;
const CONFIRMED = 5106;
const DISTRIBUTE_KEY = 5107;
const SESSION_KEY = 5108;
const VERIFY = 5109;
const START = 5111;
const OUT_OF_BAND_KEY = 5112;
const ANSWERED = [RECONNECT, CONFIRM, RANDOM, CONFIRMED];

/** The one cipher that the phone speaks, as a bit in the watch's choice. */
const XXTEA = 1;
const PAIRING = { pin: 0, noInput: 1, outOfBand: 2 };
const KEY_BYTES = 16;
const LAST_COUNTER = 0xffffffff;
const TIMEOUT_MS = 30_000;

const wipe = (...secrets: (Uint8Array | undefined)[]) => {
  for (const secret of secrets) secret?.fill(0);
};

/** Which of the phone's security messages this one answers, if any. */
function answeredBy(id: number, body: Uint8Array): number | undefined {
  const answered = body.length < 3 ? undefined : answeredId(id, body);
  return answered && ANSWERED.includes(answered) ? answered : undefined;
}

/** Pairs with watches that ask for it, and seals all messages from then on. */
export class GarminSecureSession {
  state: State = 'negotiation';
  closed = false;
  /** From then on no other message may pass unsealed. */
  encryptionRequired = false;
  txCounter = 0;
  rxCounter = -1;
  private passkey?: Uint8Array;
  private hostRandom?: Uint8Array;
  private peerConfirm?: Uint8Array;
  /** Protects the key while the watch hands it over. */
  private stk?: Uint8Array;
  private key?: GarminKey;
  /** A new key that has not proved itself yet. */
  private pendingKey?: GarminKey;
  private session?: Uint8Array;
  private hostIv?: Uint8Array;
  private deviceIv?: Uint8Array;
  private waitTimer?: () => void;

  constructor(private readonly link: GarminSecureLink) {}

  get secure(): boolean {
    return this.state === 'established';
  }

  /** Handles a message; the answer says whether it was one about security. */
  async message(id: number, body: Uint8Array): Promise<boolean> {
    const answered = answeredBy(id, body);
    if (answered) await this.answer(answered, body);
    else if (id === NEGOTIATE) await this.negotiate(body);
    else if (id === PAIR) await this.pair(body);
    else if (id === DISTRIBUTE_KEY) await this.takeKey(body);
    else if (id === SESSION_KEY) await this.agreeOnSession(body);
    else if (id === VERIFY) await this.verify(body);
    else if (id === START) await this.start(body);
    else if (id === OUT_OF_BAND_KEY) await this.passOn(body);
    else return false;
    return true;
  }

  /** Begins to pair with a key that both sides know. */
  async begin(passkey: Uint8Array): Promise<void> {
    this.expect('passkey');
    this.rest();
    this.passkey = passkey;
    const random = await this.link.store.random(KEY_BYTES);
    this.live();
    this.hostRandom = random;
    this.state = 'confirm';
    this.wait('GARMIN_AUTH_TIMEOUT');
    await this.send(CONFIRM, garminConfirm(random, passkey, this.link.address));
  }

  /** A key for this device has come in over its other link. */
  async oobAvailable(): Promise<void> {
    const key = this.state === 'passkey' ? this.link.getOob?.() : undefined;
    if (key) await this.begin(key);
  }

  encode(packet: Uint8Array): Uint8Array {
    const { session, hostIv } = this;
    if (!this.secure || !session || !hostIv) {
      if (this.encryptionRequired) throw new Error('GARMIN_AUTH_STATE');
      return packet;
    }
    if (this.txCounter > LAST_COUNTER) throw new Error('GARMIN_AUTH_COUNTER');
    const sealed = sealPacket(packet, this.txCounter, hostIv, session);
    this.txCounter += 1;
    return sealed;
  }

  decode(frame: Uint8Array): Uint8Array {
    const { session, deviceIv } = this;
    if (this.secure && session && deviceIv) {
      const { packet, counter } = openSealed(frame, this.rxCounter, deviceIv, session);
      this.rxCounter = counter;
      return packet;
    }
    if (this.encryptionRequired) {
      const { id, body } = parseGfdi(frame);
      const isSecurity = (id >= NEGOTIATE && id <= OUT_OF_BAND_KEY) || answeredBy(id, body);
      if (!isSecurity) throw new Error('GARMIN_AUTH_STATE');
    }
    return frame;
  }

  close(): void {
    this.closed = true;
    this.state = 'closed';
    this.waitTimer?.();
    wipe(this.session, this.stk, this.passkey, this.hostRandom, this.peerConfirm);
    wipe(this.hostIv, this.deviceIv, this.key?.ltk, this.pendingKey?.ltk);
    this.session = this.stk = this.passkey = this.hostRandom = this.peerConfirm = undefined;
    this.hostIv = this.deviceIv = undefined;
    this.key = this.pendingKey = undefined;
  }

  private async negotiate(body: Uint8Array): Promise<void> {
    this.expect('negotiation');
    if (body.length < 5) throw new Error('GARMIN_AUTH_LENGTH');
    const schemes = body.subarray(1, 5);
    if (schemes.every((byte) => byte === 0)) {
      this.state = 'plain';
      await this.ack(NEGOTIATE, [0, 0, 0, 0, 0, 0]);
      void this.noteMissingEncryption();
      return;
    }
    if (!((schemes[0] as number) & XXTEA)) {
      await this.ack(NEGOTIATE, [1, 0, XXTEA, 0, 0, 0]);
      throw new Error('GARMIN_AUTH_ALGORITHM');
    }
    this.encryptionRequired = true;
    const key = await this.link.store.load();
    if (this.closed) wipe(key?.ltk);
    this.live();
    if (!key && !isHardwareAddress(this.link.address)) {
      // Pairing could only fail, after the user has confirmed it on the watch.
      throw new Error('GARMIN_AUTH_NATIVE_REQUIRED');
    }
    this.key = key;
    this.state = key ? 'reconnect' : 'stk-begin';
    this.wait('GARMIN_AUTH_TIMEOUT');
    await this.ack(NEGOTIATE, [0, key ? 1 : 0, XXTEA, 0, 0, 0]);
    if (key) await this.send(RECONNECT, joinBytes([key.ediv, key.rand]));
  }

  /** Newer software may have given encryption up, but it may also be another device. */
  private async noteMissingEncryption(): Promise<void> {
    const key = await this.link.store.load().catch(() => undefined);
    if (!key) return;
    wipe(key.ltk);
    DebugLogger.error('GarminLink', 'A watch that was paired speaks without encryption');
  }

  private async pair(body: Uint8Array): Promise<void> {
    if (this.state === 'passkey') {
      await this.ack(PAIR, [0, 255]);
      return;
    }
    this.expect('stk-begin', 'reconnect');
    const mode = body[5];
    if (mode === undefined || mode > PAIRING.outOfBand) throw new Error('GARMIN_AUTH_MODE');
    this.state = 'passkey';
    await this.ack(PAIR, [0, 255]);
    if (mode === PAIRING.pin) throw new Error('GARMIN_AUTH_PIN_REQUIRED');
    const key = mode === PAIRING.noInput ? new Uint8Array(KEY_BYTES) : this.link.getOob?.();
    if (key) {
      await this.begin(key);
      return;
    }
    this.wait('GARMIN_AUTH_OOB_REQUIRED');
    this.link.requestOob?.();
  }

  private async answer(answered: number, body: Uint8Array): Promise<void> {
    if (answered === RECONNECT) this.expect('reconnect');
    if (answered === CONFIRM) this.expect('confirm');
    if (answered === RANDOM) this.expect('random');
    if (body[2] !== 0 || body[3]) {
      if (answered === RECONNECT) await this.forgetKey();
      throw new Error('GARMIN_AUTH_REJECTED');
    }
    const data = body.slice(4);
    if (answered === RECONNECT) this.state = 'skd';
    if (answered === CONFIRM) await this.reveal(data);
    if (answered === RANDOM) await this.compare(data);
  }

  private async reveal(peerConfirm: Uint8Array): Promise<void> {
    const { hostRandom } = this;
    if (peerConfirm.length !== KEY_BYTES || !hostRandom) throw new Error('GARMIN_AUTH_LENGTH');
    this.peerConfirm = peerConfirm;
    this.state = 'random';
    await this.send(RANDOM, hostRandom);
  }

  private async compare(peerRandom: Uint8Array): Promise<void> {
    const { hostRandom, passkey, peerConfirm } = this;
    if (peerRandom.length !== KEY_BYTES || !hostRandom || !passkey || !peerConfirm) {
      throw new Error('GARMIN_AUTH_LENGTH');
    }
    if (!equalBytes(garminConfirm(peerRandom, passkey, this.link.address), peerConfirm)) {
      await this.send(CONFIRMED, [1]);
      throw new Error('GARMIN_AUTH_CONFIRM');
    }
    const halves = joinBytes([hostRandom.subarray(0, 8), peerRandom.subarray(0, 8)]);
    this.stk = garminXxtea(halves, passkey);
    wipe(passkey, hostRandom);
    this.passkey = this.hostRandom = undefined;
    this.state = 'ltk';
    await this.send(CONFIRMED, [0]);
  }

  private async takeKey(body: Uint8Array): Promise<void> {
    this.expect('ltk');
    if (body.length !== 33 || !this.stk) throw new Error('GARMIN_AUTH_LENGTH');
    const plain = garminXxtea(body.subarray(1), this.stk, true);
    this.pendingKey = {
      ltk: plain.slice(0, 16),
      ediv: plain.slice(16, 18),
      rand: plain.slice(18, 26),
    };
    wipe(plain, this.stk, this.key?.ltk);
    this.key = this.pendingKey;
    this.stk = undefined;
    this.state = 'skd';
    await this.ack(DISTRIBUTE_KEY, [0]);
  }

  private async agreeOnSession(body: Uint8Array): Promise<void> {
    this.expect('skd');
    if (body.length !== 8 || !this.key) throw new Error('GARMIN_AUTH_LENGTH');
    const half = await this.link.store.random(8);
    this.live();
    this.session = garminXxtea(joinBytes([body, half]), this.key.ltk);
    this.state = 'verification';
    await this.ack(SESSION_KEY, [0, ...half]);
  }

  private async verify(body: Uint8Array): Promise<void> {
    this.expect('verification');
    if (body.length !== 25 || !this.session) throw new Error('GARMIN_AUTH_LENGTH');
    const proof = garminXxtea(body.subarray(1), this.session, true).subarray(0, KEY_BYTES);
    if (!equalBytes(proof, this.session)) {
      await this.ack(VERIFY, [2]);
      if (!this.pendingKey) await this.forgetKey();
      throw new Error('GARMIN_AUTH_VERIFICATION');
    }
    await this.ack(VERIFY, [0]);
    this.live();
    if (this.pendingKey) await this.link.store.save(this.pendingKey);
    this.live();
    this.pendingKey = undefined;
    this.state = 'secure-begin';
  }

  private async start(body: Uint8Array): Promise<void> {
    this.expect('secure-begin');
    const { session } = this;
    if (body.length !== 16 || !session) throw new Error('GARMIN_AUTH_LENGTH');
    const plain = garminXxtea(body, session, true);
    const random = await this.link.store.random(8);
    this.live();
    this.deviceIv = plain.slice(8, 12);
    this.hostIv = random.slice(0, 4);
    const block = new Uint8Array(16);
    block.set(plain.subarray(0, 1));
    block.set(random, 8);
    await this.ack(START, garminXxtea(block, session));
    this.live();
    this.state = 'established';
    this.rest();
  }

  private async passOn(body: Uint8Array): Promise<void> {
    const taken = body.length >= KEY_BYTES && this.link.receiveOob !== undefined;
    if (taken) this.link.receiveOob?.(body.slice(0, KEY_BYTES));
    await this.ack(OUT_OF_BAND_KEY, [taken ? 0 : 1]);
  }

  /**
   * Somebody who removed the phone in the watch's menu must be able to pair anew: offered again,
   * the key would be refused at every attempt.
   */
  private async forgetKey(): Promise<void> {
    await this.link.store.forget().catch((error) => DebugLogger.exception('GarminLink', error));
  }

  private expect(...states: State[]): void {
    if (this.closed || !states.includes(this.state)) throw new Error('GARMIN_AUTH_STATE');
  }

  /** To be asked after every wait. */
  private live(): void {
    if (this.closed) throw cancelled();
  }

  private wait(code: string): void {
    this.rest();
    this.link.timing?.(true);
    this.waitTimer = after(TIMEOUT_MS, () => this.link.fail(new Error(code)));
  }

  private rest(): void {
    if (!this.waitTimer) return;
    this.waitTimer();
    this.waitTimer = undefined;
    this.link.timing?.(false);
  }

  private send(id: number, body: ArrayLike<number>): Promise<unknown> {
    return this.link.writePlain(gfdiPacket(id, body));
  }

  private ack(id: number, answer: ArrayLike<number>): Promise<unknown> {
    return this.link.writePlain(garminReply(id, answer));
  }
}
