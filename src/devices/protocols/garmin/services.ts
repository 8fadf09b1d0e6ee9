import { standardUuid } from '../wire/standardUuid';

/** The id of one of the services and characteristics that watches offer over Bluetooth. */
export const garminUuid = (digits: string): string => `6a4e${digits}-667b-11e3-949a-0800200c9a66`;

export const GARMIN_V0 = '9b012401-bc30-ce9a-e111-0f67e491abde';
export const GARMIN_V1 = garminUuid('2401');
/** The multi-link service: several channels over one pair of characteristics. */
export const GARMIN_ML = garminUuid('2800');

const OWN_SERVICE = new RegExp(`^${garminUuid('[0-9a-f]{4}')}$`);
const CANDIDATE_SERVICES = [GARMIN_V0, 'fe1f', standardUuid('fe1f')];

/** The maker's number, 135 in two bytes, as the first letters of base64. */
const MAKER = /^hw[A-D]/;
const MAKER_NAME = /(^|[\s_-])garmin([\s_-]|$)/i;
const FAMILIES =
  'Edge|Forerunner|f[eē]nix|v[ií]voactive|v[ií]vosmart|v[ií]vosport|v[ií]vofit|v[ií]vomove|Venu|' +
  'Instinct|Enduro|Descent|quatix|tactix|Approach|MARQ|epix|D2|GPSMAP|inReach|HRM|Varia';
const FAMILY_NAME = new RegExp(`^((BT|BLE)[\\s_-]+)?(${FAMILIES})([\\s_\\d-]|$)`, 'i');

/** Whether a device seen in a scan is one of theirs; manufacturer data comes as base64. */
export function isGarminCandidate(
  name?: string | null,
  services?: readonly string[] | null,
  manufacturerData?: string | null,
): boolean {
  if (manufacturerData && MAKER.test(manufacturerData)) return true;
  const offered = services?.map((service) => service.toLowerCase()) ?? [];
  if (offered.some((uuid) => OWN_SERVICE.test(uuid) || CANDIDATE_SERVICES.includes(uuid))) {
    return true;
  }
  return MAKER_NAME.test(name ?? '') || FAMILY_NAME.test(name?.trim() ?? '');
}
