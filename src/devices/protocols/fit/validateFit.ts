import { takeTurns } from '#/platform/turns';
import { viewOf } from '#/platform/viewOf';
import { crc16 } from '../wire/crc16';

type FitCheckCode = 'IGP_FIT_HEADER' | 'IGP_FIT_LENGTH' | 'IGP_FIT_CRC';

export class FitCheckError extends Error {
  constructor(code: FitCheckCode) {
    super(code);
  }
}

const SHORTEST = 14;
const HEADER_SIZES = [12, 14];
/** ".FIT", read as a number. */
const MARK = 0x2e464954;
const PIECE = 64 * 1024;

function checkLength(bytes: Uint8Array): void {
  const view = viewOf(bytes);
  const header = bytes[0] ?? 0;
  if (bytes.length < SHORTEST || !HEADER_SIZES.includes(header) || view.getUint32(8) !== MARK) {
    throw new FitCheckError('IGP_FIT_HEADER');
  }
  if (header + view.getUint32(4, true) + 2 !== bytes.length) {
    throw new FitCheckError('IGP_FIT_LENGTH');
  }
}

/** The checksum at the end makes that of the whole file 0. */
function checkSum(crc: number): void {
  if (crc !== 0) throw new FitCheckError('IGP_FIT_CRC');
}

/** Fails unless the bytes are one whole FIT file; what it records is not looked at. */
export function validateFit(bytes: Uint8Array): void {
  checkLength(bytes);
  checkSum(crc16(bytes));
}

/** The same for long files: the screen stays alive meanwhile. */
export async function validateFitInTurns(bytes: Uint8Array): Promise<void> {
  checkLength(bytes);
  const nextTurn = takeTurns();
  let crc = 0;
  for (let from = 0; from < bytes.length; from += PIECE) {
    crc = crc16(bytes.subarray(from, from + PIECE), crc);
    await nextTurn();
  }
  checkSum(crc);
}
