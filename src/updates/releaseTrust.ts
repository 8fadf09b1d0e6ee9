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
  /** The publisher's public key, as base64. */
  publicKey?: string;
  signedOnly?: boolean;
  plainHttp?: boolean;
}

export const buildTrustRules: TrustRules = {
  publicKey: process.env.EXPO_PUBLIC_UPDATE_KEY,
  signedOnly: process.env.EXPO_PUBLIC_SIGNED_UPDATES_ONLY === '1',
};

/** Why a release must not be installed, or null. Its digest is left to whoever has the file. */
export function refuseRelease(
  release: Release,
  rules: TrustRules = buildTrustRules,
): string | null {
  const { url, version, baseline, sha256, signature } = release;
  const { publicKey, signedOnly, plainHttp } = rules;
  if (!plainHttp && !/^https:\/\//i.test(url)) return 'It does not come over https';
  if (!signature || !publicKey) return signedOnly ? 'It is not signed' : null;
  const signed = [version, baseline, sha256?.toLowerCase()].join('\n');
  if (!sha256 || !isSignedBy(publicKey, signed, signature)) return 'Its signature is wrong';
  return null;
}

/** Texts that an answer may or may not carry. */
export const optionalText = (value: unknown): string | undefined =>
  value === undefined || value === null || value === '' ? undefined : String(value);
