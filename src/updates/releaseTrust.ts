import { BASE_HOST } from '#/backend/config';
import { after } from '#/platform/after';
import { isSignedBy } from '#/platform/signature';

/** What the server says about a script bundle or an installer package that it offers. */
export interface Release {
  url: string;
  version: string;
  /** Major and minor number of the native build it belongs to. */
  baseline: string;
  /** Digest of the file, in hexadecimal digits. */
  sha256?: string;
  /** The publisher's Ed25519 signature of version, baseline and digest, a line each; base64. */
  signature?: string;
}

export interface TrustRules {
  /** The publisher's public key, as base64. With one, whatever isn't signed is refused. */
  publicKey?: string;
  /** Without a key: the only hosts that a release may come from. */
  hosts: readonly string[];
  plainHttp?: boolean;
}

/** The host of an address with its port, or "": also where clients could read it in several ways. */
export const hostOf = (url: string): string =>
  (/^https?:\/\/([a-z\d.-]+(?::\d+)?)(?:[/?#]|$)/i.exec(url)?.[1] ?? '').toLowerCase();

export const buildTrustRules: TrustRules = {
  publicKey: process.env.EXPO_PUBLIC_UPDATE_KEY,
  hosts: [
    hostOf(BASE_HOST),
    ...(process.env.EXPO_PUBLIC_UPDATE_HOSTS ?? '')
      .toLowerCase()
      .split(/[\s,]+/)
      .map((host: string) => hostOf(host) || host),
  ],
};

/** A signature says more than the host. */
export function isKnownSource(url: string, rules: TrustRules = buildTrustRules): boolean {
  const host = hostOf(url);
  return Boolean(rules.publicKey || (host && rules.hosts.includes(host)));
}

const PATIENCE_MS = 15_000;

/** Where the file lies in the end, if that counts: a known host may send the phone on to any other. */
export async function sourceOf(
  url: string,
  { publicKey }: TrustRules = buildTrustRules,
  wait = after,
): Promise<string> {
  if (publicKey) return url;
  const timeout = new AbortController();
  const stopTimer = wait(PATIENCE_MS, () => timeout.abort());
  try {
    return (await fetch(url, { method: 'HEAD', signal: timeout.signal })).url || url;
  } finally {
    stopTimer();
  }
}

/** Why a release must not be installed, or null. Its digest is left to whoever has the file. */
export function refuseRelease(
  release: Release,
  rules: TrustRules = buildTrustRules,
): string | null {
  const { url, version, baseline, sha256, signature } = release;
  const { publicKey, plainHttp } = rules;
  if (!plainHttp && !/^https:\/\//i.test(url)) return 'It does not come over https';
  if (!isKnownSource(url, rules)) return 'Its host is not one of those that send updates';
  if (!publicKey) return null;
  if (!signature) return 'It is not signed';
  const signed = [version, baseline, sha256?.toLowerCase()].join('\n');
  if (!sha256 || !isSignedBy(publicKey, signed, signature)) return 'Its signature is wrong';
  return null;
}

/** Texts that an answer may or may not carry. */
export const optionalText = (value: unknown): string | undefined =>
  value === undefined || value === null || value === '' ? undefined : String(value);
