import { useEffect, useRef } from 'react';
import { FileNotOpened } from '#/backend/files/fileNotOpened';
import { openFile } from '#/backend/files/openFile';
import type { ServerFile } from '#/backend/files/serverFiles';
import { isCancelledRead } from '#/backend/http/readCache';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import { DebugLogger } from '#/backend/services/logger';
import type { Id, SavedAttachment } from '#/backend/types';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import type { LocalFile } from '#/platform/localFile';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';

/** A note's file as it is opened: the server sends it to anyone who has its address. */
export const noteFile = (
  noteId: Id,
  { id, file_name, file_path }: SavedAttachment,
): ServerFile => ({
  record: 'note',
  recordId: noteId,
  id,
  name: file_name ?? '',
  url: file_path ?? '',
});

/** Opens files one at a time, and none once the screen is gone. */
export function useFileOpener() {
  const { busy, write } = useRequestGuard();
  const visit = useRef<AbortController>(undefined);
  useEffect(() => {
    const controller = new AbortController();
    visit.current = controller;
    return () => controller.abort();
  }, []);

  const handlePress = (file: LocalFile | ServerFile) =>
    write(async ({ isSameSession }) => {
      try {
        await openFile(file, { signal: visit.current?.signal });
      } catch (failure) {
        if (isCancelledRead(failure) || !isSameSession()) return;
        const action = failure instanceof FileNotOpened ? 'opening' : 'downloading';
        DebugLogger.error('files', `Error ${action} file:`, String(failure));
        const why = extractApiErrorMessage(failure, t('auditFixes.fileFailedBody'));
        systemAlert(t('auditFixes.fileFailed'), why);
      }
    });
  return { isOpening: busy, handlePress };
}
