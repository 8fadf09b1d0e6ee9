import { t } from '#/locale/translate';

/** Why the app doesn't open a file, or the phone can't. The message is for the user. */
export class FileNotOpened extends Error {
  constructor(readonly code: 'FILE_REFUSED' | 'NO_VIEWER') {
    super(t(code === 'FILE_REFUSED' ? 'files.refused' : 'auditFixes.fileFailedBody'));
  }
}
