import { randomFillSync } from 'node:crypto';
import { DatabaseSync, type SQLInputValue, type StatementSync } from 'node:sqlite';
import { type Modules, NativeObject, SharedObject } from './nativeObjects.ts';

/** No file is there yet. */
class NewFile extends SharedObject {
  exists = false;
  uri: string;

  constructor(uri: string) {
    super();
    this.uri = uri;
  }
  validatePath() {}
}

class Database extends SharedObject {
  private sql = new DatabaseSync(':memory:');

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
  getColumnNamesSync = () => this.sql.columns().map(({ name }) => name);
  finalizeSync() {}
}

/** The app only asks by it whether anybody answers. */
class Probe extends SharedObject {
  async start() {}
  cancel() {}
}

const modules = {
  ExpoAsset: { downloadAsync: async (uri: string) => uri },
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
  ExpoLocation: { hasStartedLocationUpdatesAsync: async () => false },
  ExpoNotificationChannelManager: { setNotificationChannelAsync: async () => ({}) },
  ExpoNotificationPermissionsModule: { getPermissionsAsync: async () => ({ granted: true }) },
  ExpoNotificationsEmitter: { getLastNotificationResponse: () => null },
  ExpoNotificationsHandlerModule: {},
  ExpoPushTokenManager: { getDevicePushTokenAsync: async () => 'token' },
  ExpoSecureStore: { getValueWithKeySync: () => null, setValueWithKeySync() {} },
  ExpoSQLite: {
    defaultDatabaseDirectory: '/files',
    ensureDatabasePathExistsSync() {},
    NativeDatabase: Database,
    NativeStatement: Statement,
  },
  ExpoTaskManager: { EVENT_NAME: 'task' },
  ExponentConstants: { appOwnership: null, executionEnvironment: 'bare', manifest: '{}' },
  FileSystem: {
    availableDiskSpace: 1e10,
    cacheDirectory: 'file:///cache/',
    documentDirectory: 'file:///files/',
    info: () => ({ exists: false, isDirectory: null }),
    FileSystemDirectory: NewFile,
    FileSystemFile: NewFile,
  },
  LocationModuleNext: {},
};

const withEvents = (known: object) => Object.assign(new NativeObject(), known);

/** Modules of Expo's packages. */
export const expoModules: Modules = {
  ...Object.fromEntries(Object.entries(modules).map(([name, known]) => [name, withEvents(known)])),
  EXDevLauncher: null,
  ExpoGo: null,
  ExpoUpdates: null,
};
