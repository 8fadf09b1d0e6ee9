import { userFiles } from '#/backend/files/userFiles';
import { files } from '#/platform/files';
import { ownNativeModule } from '#/platform/nativeModules';
import { saveFile } from '#/platform/share';
import type { RecordingExportInput } from '../types';
import { encodeFit } from './encodeFit';
import { encodeGpx } from './encodeGpx';

export type RecordingFormat = 'fit' | 'gpx';

const encoders: Record<RecordingFormat, (recording: RecordingExportInput) => Uint8Array> = {
  fit: encodeFit,
  gpx: (recording) => new TextEncoder().encode(encodeGpx(recording)),
};

/** Makes a file of the recording, without any network, and lets the user keep it. */
export async function saveRecordingFile(
  recording: RecordingExportInput,
  format: RecordingFormat,
): Promise<void> {
  const content = encoders[format](recording);
  const name = `XELTO-${recording.startedAt.replace(/[^\dT]/g, '-')}.${format}`;
  // Takes the place of the export before: routes begin at home, and only one may lie about.
  const file = await userFiles.put('recording', name, async (path) => {
    if (!path) return new Blob([content as BlobPart]);
    await files.writeBytes(path, content);
  });
  const phone = ownNativeModule('XeltoRecordingExport');
  const path = decodeURIComponent(file.path.replace(/^file:\/\//, ''));
  if (phone?.save) await phone.save(path, name, file.type);
  else await saveFile(file);
}
