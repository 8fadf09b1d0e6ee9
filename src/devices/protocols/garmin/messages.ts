import { viewOf } from '#/platform/viewOf';

/** What the numbered messages between phone and watch are about. */
export const Gfdi = {
  reply: 5000,
  download: 5002,
  upload: 5003,
  fileData: 5004,
  createFile: 5005,
  filter: 5007,
  fileReady: 5009,
  deviceInformation: 5024,
  deviceSettings: 5026,
  systemEvent: 5030,
  supportedTypes: 5031,
  synchronization: 5037,
  protobufRequest: 5043,
  protobufResponse: 5044,
  configuration: 5050,
} as const;

/** Sends one whole message; it seals and frames it as the link needs. */
export type SendGfdi = (packet: Uint8Array) => Promise<void>;

/** The message that this one answers; nothing when it is no answer. */
export const answeredId = (id: number, body: Uint8Array): number | undefined =>
  id === Gfdi.reply && body.length >= 2 ? viewOf(body).getUint16(0, true) : undefined;
