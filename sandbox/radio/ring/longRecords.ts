/*
 * Answers requests for sleep, oxygen and warmth with one long message about all days held. Each
 * kind has a function that turns a day into bytes, and the results are strung together behind a
 * header of six bytes. A request of another kind, or one whose length doesn't add up, gets an
 * empty answer.
 */
import { readU16, u16 } from '../numbers.ts';
import { joined } from '../protobuf.ts';
import { measured, type RingDay, type RingMemory, ringClock } from './week.ts';

const MARK = 188;
const Kind = { warmth: 37, sleep: 39, oxygen: 42 };

function nightRecord({ night }: RingDay, ago: number): number[] {
  // Today's night counts only once its end has passed; until then its length is 0.
  const over = night && (ago > 0 || night.end <= ringClock().minute);
  if (!over) return [ago, 0];
  const body = [...u16(night.start), ...u16(night.end), ...night.stages.flat()];
  return [ago, body.length, ...body];
}

const records: Record<number, (held: RingDay, ago: number, day: number) => number[]> = {
  [Kind.sleep]: nightRecord,
  [Kind.oxygen]: ({ oxygen }, ago, day) => [ago, ...measured(oxygen, day)],
  [Kind.warmth]: ({ warmth }, ago, day) => [ago, 30, ...measured(warmth, day)],
};

/** All days in one piece, which is cut only for the way. */
export function longAnswer({ days }: RingMemory, request: Uint8Array): Uint8Array {
  const [mark, kind = 0] = request;
  const record = records[kind];
  const whole = mark === MARK && request.length === readU16(request, 2) + 6;
  if (!record || !whole) return new Uint8Array();
  const today = ringClock().day;
  const content = [...days].flatMap(([day, held]) => record(held, today - day, day));
  // Only sleep begins with the number of days.
  if (kind === Kind.sleep) content.unshift(days.size);
  return joined(Uint8Array.of(MARK, kind), u16(content.length), u16(0), Uint8Array.from(content));
}
