import { Inflate, strFromU8 } from 'fflate';
import type { FileSystem } from './files';
import { takeTurns } from './turns';
import { viewOf } from './viewOf';

interface UnzipLimits {
  entries: number;
  bytes: number;
}

interface Entry {
  path: string;
  packed: boolean;
  checksum: number;
  packedSize: number;
  size: number;
  headerAt: number;
}

const PIECE = 64 * 1024;
const LONGEST_COMMENT = 0xffff;
const END_SIZE = 22;
const ENTRY_SIZE = 46;
const HEADER_SIZE = 30;

const damaged = () => new Error('The archive is empty or damaged');

/**
 * Unpacks an archive into a folder piece by piece, so that neither is ever whole in memory.
 * Before the first file is written the whole list of contents is checked: an entry that would
 * leave the folder, a link, or more content than the limits or the phone allow, fails it all.
 */
export async function unzipFile(
  files: FileSystem,
  archive: string,
  folder: string,
  limits: UnzipLimits,
): Promise<void> {
  const entries = await listEntries(files, archive, limits.entries);
  const total = entries.reduce((sum, { size }) => sum + size, 0);
  if (total > limits.bytes) throw new Error('The archive unpacks to more than allowed');
  if (total > (await files.freeSpace()))
    throw new Error('The archive needs more space than is free');

  await files.makeDirectory(folder);
  const nextTurn = takeTurns();
  for (const entry of entries) {
    if (!entry.path.endsWith('/')) await unpack(files, archive, entry, folder, nextTurn);
  }
}

async function listEntries(files: FileSystem, archive: string, most: number): Promise<Entry[]> {
  const total = await files.size(archive);
  const tailAt = Math.max(0, total - END_SIZE - LONGEST_COMMENT);
  const tail = viewOf(await files.readBytes(archive, tailAt, total - tailAt));
  let end = tail.byteLength - END_SIZE;
  while (end >= 0 && tail.getUint32(end, true) !== 0x06054b50) end -= 1;
  if (end < 0) throw damaged();

  const count = tail.getUint16(end + 10, true);
  if (count === 0) throw damaged();
  if (count > most) throw new Error('The archive holds too many files');
  const length = tail.getUint32(end + 12, true);
  const from = tail.getUint32(end + 16, true);
  if (from + length > total) throw damaged();
  const list = await files.readBytes(archive, from, length);

  const entries: Entry[] = [];
  const paths = new Set<string>();
  for (let at = 0; entries.length < count; ) {
    const record = viewOf(list.subarray(at));
    if (record.byteLength < ENTRY_SIZE || record.getUint32(0, true) !== 0x02014b50) throw damaged();
    const nameEnd = ENTRY_SIZE + record.getUint16(28, true);
    const entry = readEntry(record, strFromU8(list.subarray(at + ENTRY_SIZE, at + nameEnd)));
    if (paths.has(entry.path)) throw new Error('The archive holds a file twice');
    paths.add(entry.path);
    entries.push(entry);
    at += nameEnd + record.getUint16(30, true) + record.getUint16(32, true);
  }
  return entries;
}

function readEntry(record: DataView, name: string): Entry {
  const method = record.getUint16(10, true);
  const encrypted = record.getUint16(8, true) & 1;
  if (encrypted || (method !== 0 && method !== 8)) {
    throw new Error('The archive is packed in an unknown way');
  }
  // The upper half holds the file's kind where the archive was made on a Unix system.
  if (((record.getUint32(38, true) >>> 16) & 0xf000) === 0xa000) {
    throw new Error('The archive holds a link');
  }
  return {
    path: safeEntryPath(name),
    packed: method === 8,
    checksum: record.getUint32(16, true),
    packedSize: record.getUint32(20, true),
    size: record.getUint32(24, true),
    headerAt: record.getUint32(42, true),
  };
}

async function unpack(
  files: FileSystem,
  archive: string,
  entry: Entry,
  folder: string,
  nextTurn: () => Promise<void>,
): Promise<void> {
  // Paths are addresses: a name that looks encoded must not turn into another one.
  const target = `${folder}/${entry.path.split('/').map(encodeURIComponent).join('/')}`;
  const header = viewOf(await files.readBytes(archive, entry.headerAt, HEADER_SIZE));
  if (header.byteLength < HEADER_SIZE || header.getUint32(0, true) !== 0x04034b50) throw damaged();
  let from = entry.headerAt + HEADER_SIZE + header.getUint16(26, true) + header.getUint16(28, true);
  let left = entry.packedSize;
  let written = 0;
  let checksum = 0;

  const unpacked: Uint8Array[] = [];
  const inflate = entry.packed ? new Inflate((bytes) => unpacked.push(bytes)) : null;
  if (entry.size === 0) await files.writeBytes(target, new Uint8Array());
  while (left > 0) {
    const piece = await files.readBytes(archive, from, Math.min(PIECE, left));
    if (piece.length === 0) throw damaged();
    from += piece.length;
    left -= piece.length;
    if (inflate) inflate.push(piece, left === 0);
    else unpacked.push(piece);
    for (const bytes of unpacked.splice(0)) {
      if (bytes.length === 0) continue;
      if (written + bytes.length > entry.size) throw damaged();
      if (written === 0) await files.writeBytes(target, bytes);
      else await files.appendBytes(target, bytes);
      written += bytes.length;
      checksum = crc32(bytes, checksum);
    }
    await nextTurn();
  }
  if (written !== entry.size || checksum !== entry.checksum) throw damaged();
}

/** The entry's path inside the folder, or a failure for one that points anywhere else. */
function safeEntryPath(name: string): string {
  const path = name.replaceAll('\\', '/');
  const steps = path.split('/');
  if (
    path.startsWith('/') ||
    /^[a-z]:/i.test(path) ||
    steps.includes('..') ||
    path.includes('\0')
  ) {
    throw new Error('The archive holds a path outside its folder');
  }
  return steps
    .filter((step, at) => (step !== '' || at === steps.length - 1) && step !== '.')
    .join('/');
}

const crcTable = Uint32Array.from({ length: 256 }, (_, byte) => {
  let crc = byte;
  for (let bit = 0; bit < 8; bit += 1) crc = crc & 1 ? 0xedb88320 ^ (crc >>> 1) : crc >>> 1;
  return crc;
});

function crc32(bytes: Uint8Array, before: number): number {
  let crc = ~before;
  for (let at = 0; at < bytes.length; at += 1) {
    crc = (crcTable[(crc ^ (bytes[at] ?? 0)) & 0xff] ?? 0) ^ (crc >>> 8);
  }
  return ~crc >>> 0;
}
