/** One activity file that a device has. */
export interface DeviceWorkoutItem {
  /** Tells the files of one device apart; not always a time. */
  timestamp: number;
  size: number;
  /** Under which it is uploaded and found again on the server. */
  filename: string;
  /** ISO text, or empty when the device doesn't know. */
  startedAt: string;
  /** Where a watch keeps it. */
  fileIndex?: number;
  fileNumber?: number;
  wireTime?: number;
  /** By what newer watches know it, and the entry of their list in base64. */
  uuid?: string;
  reference?: string;
}
