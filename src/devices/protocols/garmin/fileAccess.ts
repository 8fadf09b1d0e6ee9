/*
 * Lists and fetches a watch's files through protobuf questions inside Gfdi messages. Both list and
 * download go through request, which allows one open question at a time; message puts arriving
 * pieces together, acknowledges them and resolves that question. The file itself does not come as
 * an answer: the watch grants a transfer number, the pipe receives the bytes for it, and they are
 * inflated and measured against the listed size.
 */
import { fromBase64 } from '#/platform/base64';
import { viewOf } from '#/platform/viewOf';
import type { DeviceWorkoutItem } from '../deviceWorkout';
import { cancelled, type DeviceRequest, openRequest } from '../wire/deviceRequest';
import { ACTIVITY_TYPE, GarminFileList } from './fileList';
import { inflateGarminFile } from './inflate';
import { Gfdi, type SendGfdi } from './messages';
import { garminReply, gfdiPacket } from './packets';
import {
  garminReferenceUuid,
  protoBytes,
  protoConcat,
  protoFields,
  protoGetBytes,
  protoGetNumber,
  protoNumber,
} from './protobuf';
import { ProtobufPieces, readPiece, wholePiece } from './protobufPieces';

/** Receives the file of a transfer number over a channel of its own. */
type ReceiveFile = (
  transfer: number,
  signal: AbortSignal | undefined,
  progress: (received: number) => void,
) => Promise<Uint8Array>;

/** The numbers of the fields that hold the file service and what is said in it. */
const FILE_SERVICE = 43;
const Field = {
  download: 1,
  downloadAnswer: 2,
  /** The watch asks whether the phone listens. */
  presence: 5,
  list: 9,
  listAnswer: 10,
  presenceAnswer: 21,
} as const;

const SILENCE_MS = 30_000;
const LONGEST_MESSAGE = 3000;
/**
 * Request numbers run from 1 to 65534 and then start again at 1, so they fit the 16 bits of the
 * header and 0 is not used.
 */
const LAST_REQUEST = 65_534;
const PAGE_SIZE = 100;
const MOST_PAGES = 512;
const DEFAULT_WINDOW = 15;

interface Pending {
  id: number;
  /**
   * Number of the field in the file service that has to hold the answer.
   */
  awaited: number;
  request: DeviceRequest<Uint8Array>;
}

/** The files of newer watches, which are listed and asked for in protobuf messages. */
export class GarminFileAccess {
  private readonly send: SendGfdi;
  private readonly pipe: ReceiveFile;
  private readonly pieces = new ProtobufPieces();
  private sequence = 0;
  private pending: Pending | null = null;

  constructor(send: SendGfdi, pipe: ReceiveFile) {
    this.send = send;
    this.pipe = pipe;
  }

  /**
   * Follows the token of each page to the next until a page has none.
   */
  async list(signal?: AbortSignal): Promise<DeviceWorkoutItem[]> {
    const found = new GarminFileList();
    const asked = new Set<number>();
    let wish = protoNumber(3, PAGE_SIZE);
    for (let page = 0; page < MOST_PAGES; page += 1) {
      const before = found.items.length;
      const next = found.addPage(await this.request(Field.list, wish, Field.listAnswer, signal));
      if (next === undefined) return found.items;
      // A token may come back as long as the page brought new items. Only a repeated token without
      // any gain is a loop, and MOST_PAGES bounds the rest.
      if (asked.has(next) && found.items.length === before) {
        throw new Error('GARMIN_FILE_LIST_LOOP');
      }
      asked.add(next);
      wish = protoConcat(protoNumber(1, next), protoNumber(3, PAGE_SIZE));
    }
    throw new Error('GARMIN_FILE_LIST_LIMIT');
  }

  async download(
    item: DeviceWorkoutItem,
    signal?: AbortSignal,
    progress: (received: number) => void = () => {},
  ): Promise<Uint8Array> {
    const entry = fromBase64(item.reference ?? '');
    const fileId = protoGetBytes(protoFields(entry), 1);
    // The reference has to give the same uuid as the item, so that a mixed-up item doesn't fetch
    // another file.
    if (!fileId || garminReferenceUuid(entry) !== item.uuid) {
      throw new Error('GARMIN_FILE_REFERENCE');
    }
    const answer = protoFields(
      await this.request(
        Field.download,
        downloadWish(fileId, item.size),
        Field.downloadAnswer,
        signal,
      ),
    );
    // A missing status counts as 0, since protobuf may omit a default value. A grant without a
    // transfer number therefore fails as GARMIN_PULL_REJECTED_0.
    const status = protoGetNumber(answer, 1) ?? 0;
    const transfer = protoGetNumber(answer, 3);
    if (status !== 0 || transfer === undefined || transfer > 0xffff) {
      throw new Error(`GARMIN_PULL_REJECTED_${status}`);
    }
    const bytes = await this.pipe(transfer, signal, progress);
    // The signal may have been aborted while the bytes came in; then they are not inflated.
    if (signal?.aborted) throw cancelled();
    const file = await inflateGarminFile(bytes, protoGetNumber(answer, 7) ?? DEFAULT_WINDOW);
    if (file.length !== item.size) throw new Error('GARMIN_FILE_SIZE');
    return file;
  }

  /** Whether it was a protobuf message: all of them are taken, also those about other things. */
  async message(id: number, body: Uint8Array): Promise<boolean> {
    if (id !== Gfdi.protobufRequest && id !== Gfdi.protobufResponse) return false;
    const piece = readPiece(body);
    // Added before the receipt is sent: a piece that doesn't fit throws here and is not
    // acknowledged. There is a message only once the last piece is in.
    const message = this.pieces.add(id, piece);
    await this.send(garminReply(id, receipt(piece.request, piece.offset)));
    const content = message && protoGetBytes(protoFields(message), FILE_SERVICE);
    if (!content) return true;
    const service = protoFields(content);
    if (service.has(Field.presence)) {
      const here = protoBytes(Field.presenceAnswer, protoNumber(1, 1));
      await this.envelope(here, piece.request, Gfdi.protobufResponse);
    }
    const { pending } = this;
    // Both the request number and the awaited field must match, so an answer to an earlier
    // question can't settle the present one.
    const answer = pending?.id === piece.request && protoGetBytes(service, pending.awaited);
    if (answer) pending?.request.resolve(answer);
    return true;
  }

  /**
   * Half-received messages go as well, so their pieces are not joined to what comes later.
   */
  cancel(error: unknown = cancelled()): void {
    this.pieces.clear();
    this.pending?.request.reject(error);
  }

  async request(
    field: number,
    payload: Uint8Array,
    awaited: number,
    signal?: AbortSignal,
  ): Promise<Uint8Array> {
    if (this.pending) throw new Error('GARMIN_TRANSFER_BUSY');
    const request = openRequest<Uint8Array>(
      { signal, silence: SILENCE_MS, late: 'GARMIN_PROTOBUF_TIMEOUT' },
      () => {
        // Makes room for the next question; until then every other one fails as
        // GARMIN_TRANSFER_BUSY.
        this.pending = null;
      },
    );
    this.sequence = (this.sequence % LAST_REQUEST) + 1;
    // Set before sending, because the answer may arrive before the send has finished.
    this.pending = { id: this.sequence, awaited, request };
    // Not awaited, so the timeout and the signal already count while sending. A failed send, or a
    // message that is too long, rejects the request.
    this.envelope(protoBytes(field, payload), this.sequence).catch(request.reject);
    return request.answer;
  }

  async envelope(
    service: Uint8Array,
    request: number,
    id: number = Gfdi.protobufRequest,
  ): Promise<void> {
    const message = protoBytes(FILE_SERVICE, service);
    if (message.length > LONGEST_MESSAGE) throw new Error('GARMIN_PROTOBUF_SIZE');
    await this.send(gfdiPacket(id, wholePiece(request, message)));
  }
}

/**
 * Names the file by the id and size from the list, with the type as a name.
 */
const downloadWish = (fileId: Uint8Array, size: number) =>
  protoConcat(
    protoBytes(
      1,
      protoConcat(
        protoBytes(1, fileId),
        protoBytes(2, protoBytes(2, new TextEncoder().encode(ACTIVITY_TYPE))),
        protoNumber(3, size),
      ),
    ),
    protoNumber(2, 24),
    protoNumber(3, 0),
    protoNumber(4, 0),
    protoNumber(5, 15),
  );

/**
 * The last two of the eight bytes stay zero: request 1 at offset 9 gives 1, 0, 9, 0, 0, 0, 0, 0.
 */
function receipt(request: number, offset: number): Uint8Array {
  const answer = new Uint8Array(8);
  viewOf(answer).setUint16(0, request, true);
  viewOf(answer).setUint32(2, offset, true);
  return answer;
}
