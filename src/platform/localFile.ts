/** A file on this device: chosen by the user, received or made by the app. */
export interface LocalFile {
  /** A `file:` address on phones, an object URL in browsers; pictures are drawn from either. */
  path: string;
  /** The name people know it by, with its ending. */
  name: string;
  /** Its MIME type. */
  type: string;
  size: number;
  /** The content itself, which browsers send and share in place of a path. */
  blob?: Blob;
}

/** As much of a file as a multipart body takes. */
export type FormFile = Omit<LocalFile, 'size'>;

/** A name as it can be sent: some signs would end the header that it stands in. */
export const sentName = (name: string): string =>
  name.toWellFormed().replace(/["/\\\p{Cc}]/gu, '_');

export const UNKNOWN_TYPE = 'application/octet-stream';
