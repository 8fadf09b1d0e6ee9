import type { FileSystem } from '#/platform/files';
import { DebugLogger } from '../services/logger';
import { type DurableStore, StorageKeys } from '../storage/durableStore';
import type { SealedTexts } from '../storage/sealedTexts';
import {
  isValidToken,
  latestRecord,
  parseSessionRecord,
  type SessionRecord,
} from './sessionRecord';

const RECORD_KEY = 'xelto_auth_session_v2';
const SESSION_FILE = '.xelto-auth-session-v3.json';
const ENDED_KEY = 'xelto_ended_sessions';
const ENDED_FILE = '.xelto-ended-sessions.json';
const CLEANED_KEY = 'xelto_cleaned_after_session';

interface SessionCopiesParts {
  durable: DurableStore;
  files: Pick<FileSystem, 'documents' | 'exists' | 'readText' | 'writeText' | 'remove'>;
  texts: SealedTexts;
}

interface FoundSessions {
  /** Records of sessions that nobody ended, from the place read first to the one read last. */
  records: SessionRecord[];
  /** Bare tokens as they were stored before there were records. */
  legacy: string[];
  /** How many copies of the bare token there were, whatever they held. */
  legacyCopies: number;
  /** Copies that a sign-out could not remove. */
  leftovers: boolean;
  /** Whether the last thing known is a sign-out. */
  ended: boolean;
}

/** Needed only once somebody has signed out, so a start doesn't load it. */
const loadDigest = async () => (await import('#/platform/hash')).sha256Hex;

/** The session's copies on the phone: a record and a bare token in the durable store, and a file. */
export function createSessionCopies({ durable, files, texts }: SessionCopiesParts) {
  const inDocuments = (name: string) => files.documents && `${files.documents}/${name}`;
  const sessionFile = inDocuments(SESSION_FILE);
  const endedFile = inDocuments(ENDED_FILE);
  let fileFaultLogged = false;

  async function openSessionFile(path: string): Promise<SessionRecord | null> {
    if (!(await files.exists(path))) return null;
    const text = await texts.unseal(await files.readText(path));
    try {
      return parseSessionRecord(JSON.parse(text ?? ''));
    } catch {
      await files.remove(path).catch(() => undefined);
      // Not the parser's own message: it may quote what it read.
      throw new Error('The session file is damaged');
    }
  }

  async function readSessionFile(): Promise<SessionRecord | null> {
    if (!sessionFile) return null;
    try {
      return await openSessionFile(sessionFile);
    } catch (error) {
      // Every read of the token may come past here.
      if (!fileFaultLogged) {
        DebugLogger.exception('AuthSession', error, { operation: 'read-session-file' });
      }
      fileFaultLogged = true;
      return null;
    }
  }

  async function writeSessionFile(record: SessionRecord): Promise<void> {
    if (!sessionFile) throw new Error('Private session file is unavailable');
    await files.writeText(sessionFile, await texts.seal(JSON.stringify(record)));
    const written = await readSessionFile();
    if (written?.token !== record.token || written.persistedAt !== record.persistedAt) {
      throw new Error('Private session file verification failed');
    }
  }

  async function records(): Promise<SessionRecord[]> {
    const [copies, file] = await Promise.all([
      durable.getStorageCopies({ key: RECORD_KEY }),
      readSessionFile(),
    ]);
    return [...copies.map(({ value }) => parseSessionRecord(value)), file].filter(
      (record) => record !== null,
    );
  }

  async function bareTokens(): Promise<{ tokens: string[]; copies: number }> {
    const copies = await durable.getStorageCopies({ key: StorageKeys.TOKEN });
    const tokens = copies.map(({ value }) => value).filter(isValidToken);
    return { tokens: tokens.map((token) => token.trim()), copies: copies.length };
  }

  const readEndedFile = async (): Promise<unknown> =>
    endedFile && (await files.exists(endedFile)) ? JSON.parse(await files.readText(endedFile)) : [];

  /** Digests of the tokens that were signed out. */
  async function endedSessions(): Promise<Set<unknown>> {
    const [stored, inFile] = await Promise.all([
      durable.getStorageCopies({ key: ENDED_KEY }),
      // Without it, what the durable store says must do.
      readEndedFile().catch(() => []),
    ]);
    return new Set([...stored.map(({ value }) => value), inFile].flat());
  }

  /** What is done to each place; the file only where the phone has a directory for it. */
  async function inEachPlace(
    record: () => Promise<void>,
    legacy: () => Promise<void>,
    file: () => Promise<void>,
    message: string,
  ): Promise<{ recordDone: boolean; legacyDone: boolean; fileDone: boolean }> {
    const outcomes = await Promise.allSettled([
      record(),
      legacy(),
      ...(sessionFile ? [file()] : []),
    ]);
    const failures = outcomes.filter((outcome) => outcome.status === 'rejected');
    if (failures.length === outcomes.length) {
      const first: unknown = failures[0]?.reason;
      throw first instanceof Error ? first : new Error(message);
    }
    const [recordDone, legacyDone, fileDone = true] = outcomes.map(
      ({ status }) => status === 'fulfilled',
    );
    return { recordDone: recordDone === true, legacyDone: legacyDone === true, fileDone };
  }

  const removeRecord = () => durable.removeFromStorage({ key: RECORD_KEY });
  const removeLegacy = () => durable.removeFromStorage({ key: StorageKeys.TOKEN });
  const removeSessionFile = async () => {
    if (sessionFile) await files.remove(sessionFile);
  };

  async function writeSessionCopies(token: string, persistedAt: number) {
    const record: SessionRecord = { version: 2, token, persistedAt };
    const done = await inEachPlace(
      () => durable.addToStorage({ key: RECORD_KEY, value: record }),
      () => durable.addToStorage({ key: StorageKeys.TOKEN, value: token }),
      () => writeSessionFile(record),
      'Failed to persist authentication session',
    );
    const { recordDone, legacyDone, fileDone } = done;
    if (!recordDone || !legacyDone || !fileDone) {
      DebugLogger.error('AuthSession', 'Session persistence degraded', {
        recordSaved: recordDone,
        legacySaved: legacyDone,
        fileSaved: fileDone,
      });
    }
    return done;
  }

  return {
    async find(): Promise<FoundSessions> {
      const [found, bare, ended] = await Promise.all([records(), bareTokens(), endedSessions()]);
      const digest = ended.size > 0 && found.length + bare.copies > 0 ? await loadDigest() : null;
      const isOpen = (token: string) => !digest || !ended.has(digest(token));
      const open = found.filter(({ token }) => isOpen(token));
      const legacy = bare.tokens.filter(isOpen);
      return {
        records: open,
        legacy,
        legacyCopies: bare.copies,
        leftovers: open.length < found.length || legacy.length < bare.tokens.length,
        ended: ended.size > 0,
      };
    },

    /** Writes the same session to every place again. */
    heal: writeSessionCopies,

    /** Puts a new session in the place of whatever is stored. */
    async replace(token: string, now: number): Promise<void> {
      // A clock that was set back must not make the session before this one look newer.
      const known = latestRecord(await records())?.persistedAt ?? 0;
      const done = await writeSessionCopies(token, Math.max(now, known + 1));
      // What could not be overwritten still holds the session before.
      await Promise.allSettled([
        done.recordDone || removeRecord(),
        done.legacyDone || removeLegacy(),
        done.fileDone || removeSessionFile(),
      ]);
    },

    async remove(): Promise<void> {
      const message = 'Failed to clear authentication session';
      await inEachPlace(removeRecord, removeLegacy, removeSessionFile, message);
    },

    /**
     * Notes that every session stored here, and the given one, has ended: should one of its
     * copies outlive the removal, it signs nobody in.
     */
    async noteEnded(token: string | null): Promise<void> {
      const [found, bare] = await Promise.all([records(), bareTokens()]);
      const tokens = [...found.map((record) => record.token), ...bare.tokens];
      if (token) tokens.push(token);
      if (tokens.length === 0) return;
      const digests = [...new Set(tokens)].map(await loadDigest());
      try {
        await durable.addToStorage({ key: ENDED_KEY, value: digests });
      } catch {
        if (endedFile)
          await files.writeText(endedFile, JSON.stringify(digests)).catch(() => undefined);
      }
    },

    /** What has been cleaned up behind the sessions that have ended; null where none has. */
    async cleaned(): Promise<string[] | null> {
      const ended = [...(await endedSessions())];
      if (ended.length === 0) return null;
      const noted = (await durable.getFromStorage<unknown[]>({ key: CLEANED_KEY })) ?? [];
      // A note without them is about a sign-out before this one.
      return ended.every((digest) => noted.includes(digest)) ? noted.map(String) : [];
    },

    async noteCleaned(parts: string[]): Promise<void> {
      const value = [...new Set([...(await endedSessions()), ...parts])];
      await durable.addToStorage({ key: CLEANED_KEY, value });
    },

    async forgetEnded(): Promise<void> {
      await Promise.allSettled([
        durable
          .removeFromStorage({ key: ENDED_KEY })
          .catch(() => durable.addToStorage({ key: ENDED_KEY, value: [] })),
        endedFile ? files.remove(endedFile) : undefined,
        durable.removeFromStorage({ key: CLEANED_KEY }),
      ]);
    },
  };
}

export type SessionCopies = ReturnType<typeof createSessionCopies>;
