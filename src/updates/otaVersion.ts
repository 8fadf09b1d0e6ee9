/** The version name of the native build that this script was made for. */
export const APK_VERSION_NAME = '3.14.76';

export interface SemVer {
  major: number;
  minor: number;
  patch: number;
}

export function parseSemVer(text: string): SemVer | null {
  const match = /^(\d+)\.(\d+)\.(\d+)$/.exec(text.trim());
  return match && { major: Number(match[1]), minor: Number(match[2]), patch: Number(match[3]) };
}

const baselineOf = ({ major, minor }: SemVer): string => `${major}.${minor}`;

/** Major and minor number: a script runs only in native builds that have the same ones. */
export function getVersionBaseline(text: string): string | null {
  const version = parseSemVer(text);
  return version && baselineOf(version);
}

export function encodeOtaVersion({ major, minor, patch }: SemVer): number {
  if (minor > 99 || patch > 99) {
    throw new Error('OTA version supports minor and patch values from 0 to 99');
  }
  return major * 10000 + minor * 100 + patch;
}

/** Numbers below 10000 come from servers that gave the minor number a single digit. */
export function decodeOtaVersion(packed: number): SemVer {
  const majorUnit = packed < 10000 ? 1000 : 10000;
  return {
    major: Math.floor(packed / majorUnit),
    minor: Math.floor((packed % majorUnit) / 100),
    patch: packed % 100,
  };
}

export const formatSemVer = ({ major, minor, patch }: SemVer): string =>
  `${major}.${minor}.${patch}`;

export function encodeAppVersion(text: string): number | null {
  const version = parseSemVer(text);
  return version && encodeOtaVersion(version);
}

/** Also where a name goes on behind its numbers, as "3.15.0-beta" does. */
export function isNewerVersion(name: string, than: string): boolean {
  const count = (version: string) =>
    [0, 1, 2]
      .map((at) => Number.parseInt(version.split('.')[at] ?? '', 10) || 0)
      .reduce((sum, number) => sum * 1000 + number, 0);
  return count(name) > count(than);
}

export function isOtaBaselineCompatible(packed: number, runningVersion: string): boolean {
  return getVersionBaseline(runningVersion) === baselineOf(decodeOtaVersion(packed));
}
