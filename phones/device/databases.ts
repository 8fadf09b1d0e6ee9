import { DatabaseSync, type SQLInputValue, type StatementSync } from 'node:sqlite';
import type { Files } from './files.ts';
import { SharedObject } from './nativeObjects.ts';

interface Kept {
  sql: DatabaseSync;
  /** It was encrypted by. */
  key?: string;
}

/** The phone's databases, and expo-sqlite's way to them. Each has its file among the others. */
export function createDatabases({ contents }: Files) {
  const known = new Map<string, Kept>();

  class Database extends SharedObject {
    private kept: Kept;
    private key = '';

    constructor(path: string) {
      super();
      this.kept = known.get(path) ?? { sql: new DatabaseSync(':memory:') };
      known.set(path, this.kept);
      contents.set(`file://${path}`, new Uint8Array(4096));
    }
    private open(): DatabaseSync {
      this.kept.key ??= this.key;
      if (this.kept.key !== this.key) throw new Error('file is not a database');
      return this.kept.sql;
    }
    initSync() {}
    closeSync() {}
    execSync(sql: string) {
      if (sql.startsWith('PRAGMA key')) this.key = sql;
      else this.open().exec(sql);
    }
    prepareSync(statement: Statement, sql: string) {
      // Only the phones' own library encrypts. It says so also where the key is another one.
      const asks = sql.includes('cipher_version');
      statement.sql = asks
        ? this.kept.sql.prepare("SELECT '4' AS cipher_version")
        : this.open().prepare(sql);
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

  return {
    defaultDatabaseDirectory: '/files/SQLite',
    ensureDatabasePathExistsSync() {},
    deleteDatabaseSync(path: string) {
      known.delete(path);
      contents.delete(`file://${path}`);
    },
    NativeDatabase: Database,
    NativeStatement: Statement,
  };
}
