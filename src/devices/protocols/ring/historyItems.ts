/*
 * Builds the list of questions that a history read puts to a ring. Each question has a key, a
 * channel and a function that makes the request bytes together with the reader for its reply.
 * Kinds kept by day are asked once for each day over the command channel, and snapshots once for
 * several days over the big data channel. Bytes and parser are made when the question is put,
 * since both can depend on the moment.
 */
import { joinBytes } from '#/platform/joinBytes';
import { CMD_GET_STEP_SOMEDAY, readStepsPacket, SportDetailParser } from './activity';
import {
  BIG_DATA_SLEEP_ID,
  BIG_DATA_SPO2_ID,
  BIG_DATA_TEMPERATURE_ID,
  bigDataRequestPacket,
  sleepRequest,
} from './bigData';
import { RING_DAY, ringDate } from './clock';
import { CMD_READ_HEART_RATE, HeartRateLogParser, readHeartRatePacket } from './heartRate';
import { CMD_READ_HRV, HrvLogParser, readHrvPacket } from './hrv';
import { parseSpo2Payload } from './oxygen';
import { type RecordingReader, readBigData, readPackets } from './replies';
import { parseSleepFrames } from './sleep';
import { CMD_READ_STRESS, StressHistoryParser, stressHistoryRequest } from './stress';
import { parseTemperatureHistory } from './temperature';

/** When a question is put: the real time, the ring's clock and the midnight before it. */
export interface Moment {
  now: number;
  ringNow: number;
  today: number;
}

export interface Question {
  request: Uint8Array;
  reader: RecordingReader;
}

/** One question to the ring. */
export interface HistoryItem {
  key: string;
  channel: 'commands' | 'bigData';
  ask(moment: Moment): Question;
}

/** The ring counts days back from its own today, which may have changed since the read began. */
const dayItems = (day: number): HistoryItem[] => {
  const item = (kind: string, ask: (daysAgo: number, moment: Moment) => Question): HistoryItem => ({
    key: `${kind}:${ringDate(day)}`,
    channel: 'commands',
    // The day stays fixed while the offset is worked out anew: 9 May asked on 10 May gives 1, and
    // asked after the next midnight gives 2. Both values must be midnights of the ring's clock, or
    // the quotient is no whole number and readHrvPacket throws.
    ask: (moment) => ask((moment.today - day) / RING_DAY, moment),
  });
  // Heart rate is requested by the time of the day itself, the other kinds by their offset.
  // Parsers collect a reply over several packets, so each call of ask makes a new one.
  return [
    item('heart_rate', (_, { ringNow }) => ({
      request: readHeartRatePacket(day),
      reader: readPackets(CMD_READ_HEART_RATE, new HeartRateLogParser(ringNow)),
    })),
    item('activity', (daysAgo) => ({
      request: readStepsPacket(daysAgo),
      reader: readPackets(CMD_GET_STEP_SOMEDAY, new SportDetailParser()),
    })),
    item('hrv_proxy', (daysAgo) => ({
      request: readHrvPacket(daysAgo),
      reader: readPackets(CMD_READ_HRV, new HrvLogParser(day, daysAgo)),
    })),
    item('stress', (daysAgo, { now }) => ({
      request: stressHistoryRequest(daysAgo),
      reader: readPackets(CMD_READ_STRESS, new StressHistoryParser(daysAgo, now)),
    })),
  ];
};

const snapshotItems = (ringName: string): HistoryItem[] => [
  {
    key: 'sleep',
    channel: 'bigData',
    ask: () => ({
      request: sleepRequest(ringName),
      reader: readBigData(BIG_DATA_SLEEP_ID, parseSleepFrames),
    }),
  },
  {
    key: 'spo2',
    channel: 'bigData',
    // The payloads are joined first because parseSpo2Payload steps through days of 49 bytes and
    // would lose a day split between two payloads.
    ask: () => ({
      request: bigDataRequestPacket(BIG_DATA_SPO2_ID),
      reader: readBigData(BIG_DATA_SPO2_ID, (payloads) => parseSpo2Payload(joinBytes(payloads))),
    }),
  },
  {
    key: 'temperature',
    channel: 'bigData',
    ask: ({ now }) => ({
      request: bigDataRequestPacket(BIG_DATA_TEMPERATURE_ID),
      reader: readBigData(BIG_DATA_TEMPERATURE_ID, (payloads) =>
        parseTemperatureHistory(joinBytes(payloads), now),
      ),
    }),
  },
];

/** All that is asked of a ring, the newest day first. */
export const historyItems = (today: number, days: number, ringName: string): HistoryItem[] => [
  ...Array.from({ length: days }, (_, back) => dayItems(today - back * RING_DAY)).flat(),
  ...snapshotItems(ringName),
];
