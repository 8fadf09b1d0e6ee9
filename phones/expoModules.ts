import { randomFillSync } from 'node:crypto';
import { DatabaseSync, type SQLInputValue, type StatementSync } from 'node:sqlite';
import { type Modules, NativeObject, SharedObject } from './nativeObjects.ts';
import { positionModules } from './positions.ts';

/** What lies on the phone outlives the scripts that run there. */
export const files = new Map<string, Uint8Array>();
const databases = new Map<string, DatabaseSync>();
const secrets = new Map<string, string>();

class File extends SharedObject {
  uri: string;

  constructor(uri: string) {
    super();
    this.uri = uri;
  }
  get exists() {
    return files.has(this.uri);
  }
  get size() {
    return files.get(this.uri)?.length ?? 0;
  }
  validatePath() {}
  create = () => void files.set(this.uri, new Uint8Array());
  writeSync = (content: Uint8Array) => void files.set(this.uri, content);
  write = async (content: Uint8Array) => this.writeSync(content);
  delete = () => files.delete(this.uri);
}

class Database extends SharedObject {
  private sql: DatabaseSync;

  constructor(path: string) {
    super();
    this.sql = databases.get(path) ?? new DatabaseSync(':memory:');
    databases.set(path, this.sql);
  }
  initSync() {}
  execSync = (sql: string) => this.sql.exec(sql);
  prepareSync(statement: Statement, sql: string) {
    // Only the phones' own library encrypts.
    const encrypts = sql.includes('cipher_version');
    statement.sql = this.sql.prepare(encrypts ? "SELECT '4' AS cipher_version" : sql);
  }
}

class Statement extends SharedObject {
  declare sql: StatementSync;
  private rows: unknown[][] = [];

  runSync(_database: Database, values: Record<string, SQLInputValue>) {
    this.rows = this.sql.all(...Object.values(values)).map((row) => Object.values(row));
    return { lastInsertRowId: 0, changes: 0, firstRowValues: this.rows.shift() ?? [] };
  }
  stepSync = () => this.rows.shift() ?? null;
  getAllSync = () => this.rows.splice(0);
  getColumnNamesSync = () => this.sql.columns().map(({ name }) => name);
  finalizeSync() {}
}

class Player extends SharedObject {
  currentTime = 0;
  play() {}
}

/** The app only asks by it whether anybody answers. */
class Probe extends SharedObject {
  async start() {}
  cancel() {}
}

const modules = {
  ExpoAsset: { downloadAsync: async (uri: string) => uri },
  ExpoAudio: {
    AudioPlayer: Player,
    AudioRecorder: SharedObject,
    setAudioModeAsync: async () => {},
    setIsAudioActiveAsync: async () => {},
  },
  ExpoBackgroundNotificationTasksModule: { registerTaskAsync: async () => null },
  ExpoBlur: {},
  ExpoCrypto: { getRandomValues: randomFillSync },
  ExpoCryptoAES: {},
  ExpoFetchModule: { NativeRequest: Probe, NativeResponse: SharedObject },
  ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: async () => {} },
  ExpoLinearGradient: {},
  ExpoLocalization: {
    getLocales: () => [{ languageTag: 'fa-IR', languageCode: 'fa', textDirection: 'rtl' }],
    getCalendars: () => [{ timeZone: 'Asia/Tehran' }],
  },
  ExpoNotificationChannelManager: { setNotificationChannelAsync: async () => ({}) },
  ExpoNotificationPermissionsModule: { getPermissionsAsync: async () => ({ granted: true }) },
  ExpoNotificationsEmitter: { getLastNotificationResponse: () => null },
  ExpoNotificationsHandlerModule: {},
  ExpoPushTokenManager: { getDevicePushTokenAsync: async () => 'token' },
  ExpoSecureStore: {
    getValueWithKeySync: (name: string) => secrets.get(name) ?? null,
    setValueWithKeySync: (text: string, name: string) => void secrets.set(name, text),
  },
  ExpoSQLite: {
    defaultDatabaseDirectory: '/files',
    ensureDatabasePathExistsSync() {},
    NativeDatabase: Database,
    NativeStatement: Statement,
  },
  ExponentConstants: { appOwnership: null, executionEnvironment: 'bare', manifest: '{}' },
  FileSystem: {
    availableDiskSpace: 1e10,
    cacheDirectory: 'file:///cache/',
    documentDirectory: 'file:///files/',
    info: (uri: string) => ({ exists: files.has(uri), isDirectory: false }),
    FileSystemDirectory: File,
    FileSystemFile: File,
  },
};

const withEvents = (known: object | null) =>
  known instanceof NativeObject ? known : Object.assign(new NativeObject(), known);

/** Modules of Expo's packages, new for each script. */
export const expoModules = (): Modules => ({
  ...Object.fromEntries(
    Object.entries({ ...modules, ...positionModules() }).map(([name, known]) => [
      name,
      withEvents(known),
    ]),
  ),
  EXDevLauncher: null,
  ExpoGo: null,
  ExpoUpdates: null,
});
