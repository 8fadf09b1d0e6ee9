import { CONTROL, IGP_SERVICES } from './services';

// The control service is one that many makers use.
const OWN_SERVICES: readonly string[] = IGP_SERVICES.filter((_, service) => service !== CONTROL);
const BRAND = /^igpsport(?:$|[\s_-])/i;
const MODEL =
  /^(?:igpsport)?[\s_-]*(?:(?:igs|bsc)[\s_-]*\d[a-z\d]*(?:$|[\s_-])|binavi(?:$|[\s_-]|air))/i;

/** Whether a device that was found is an iGPSPORT computer. */
export function isIgpCandidate(
  name: string | null | undefined,
  services: readonly string[] | null | undefined,
): boolean {
  if (services?.some((uuid) => OWN_SERVICES.includes(uuid.toLowerCase()))) return true;
  const trimmed = (name ?? '').trim();
  return BRAND.test(trimmed) || MODEL.test(trimmed);
}
