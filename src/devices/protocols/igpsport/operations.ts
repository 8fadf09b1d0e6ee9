/*
 * Turns the link's operations into requests on one exchange, each with a match function that picks
 * its answer from the incoming frames. Devices with split frames take another path for downloads
 * and workouts: files are put together from several frames, and workouts go out in blocks. Whether
 * workouts are possible is found out once and kept for the life of the link. An upload that fails
 * closes the exchange, unless the exchange was merely busy.
 */
import { cancelled } from '../wire/deviceRequest';
import type { IgpExchange } from './exchange';
import { decodeIgpFile, FILE_COMMAND, FileStep, isFileFrame } from './file';
import { decodeIgpList, igpFileRequest, igpListRequest } from './fileList';
import { HEADER, Kind, Marker } from './frame';
import { isIgp520 } from './igp520';
import type { IgpDeviceIdentity, IgpLink } from './link';
import { TRAINING } from './services';
import { Igp520File } from './splitFile';
import {
  igp520WorkoutBlock,
  igp520WorkoutResult,
  igpTrainingCapability,
  igpTrainingProbe,
  igpWorkoutPacket,
  igpWorkoutResult,
  validateIgp520Workout,
} from './workoutPackets';

const PROBE_PATIENCE_MS = 8000;
const WORKOUT_PATIENCE_MS = 30_000;

/**
 * Leaves the marker open, as the two kinds of device mark their file frames differently.
 */
const isFileAnswer = (frame: Uint8Array, step: number) =>
  frame[0] === Kind.data && frame[1] === FILE_COMMAND && frame[4] === step;

/** What the app does with a connected computer, made of requests. */
export function createIgpLink(
  exchange: IgpExchange,
  name: string | null | undefined,
  identity: IgpDeviceIdentity | undefined,
): IgpLink {
  const { channels, legacy, request } = exchange;
  // Undefined until the device was asked successfully. A false is kept as well; an error is not,
  // so the next call asks again.
  let takesWorkouts: boolean | undefined;

  const list: IgpLink['list'] = (signal) =>
    request(igpListRequest(), {
      signal,
      match: (frame) =>
        isFileAnswer(frame, FileStep.list) && frame[3] === Marker.plain
          ? decodeIgpList(frame.subarray(HEADER)).items
          : undefined,
    });

  const download: IgpLink['download'] = async ({ timestamp }, signal, progress) => {
    const question = igpFileRequest(timestamp);
    if (legacy) {
      const file = new Igp520File(timestamp);
      return request(question, {
        signal,
        // Stays undefined, and so keeps the request open, until the last piece has made the file
        // whole.
        match(frame) {
          if (!isFileAnswer(frame, FileStep.file)) return undefined;
          const whole = file.push(frame);
          progress?.(file.receivedBytes);
          return whole;
        },
      });
    }
    const match = (frame: Uint8Array) => (isFileFrame(frame) ? frame : undefined);
    const frame = await request(question, { signal, match, received: progress });
    const file = await decodeIgpFile(frame, timestamp);
    // The request is over by now, but checking the file takes time in which the caller may have
    // cancelled.
    if (signal?.aborted) throw cancelled();
    progress?.(file.length);
    return file;
  };

  async function askForWorkouts(signal: AbortSignal | undefined): Promise<boolean> {
    if (!channels.has(TRAINING)) return false;
    // These devices are not asked; the name or the model they report decides.
    if (legacy) return isIgp520(name) || isIgp520(identity?.model);
    try {
      return await request(igpTrainingProbe(), {
        signal,
        service: TRAINING,
        patienceMs: PROBE_PATIENCE_MS,
        match: igpTrainingCapability,
      });
    } catch (error) {
      // Silence counts as a no, but not when the caller has cancelled. Other errors go up.
      if ((error as Error).message === 'DEVICE_TIMEOUT' && !signal?.aborted) return false;
      throw error;
    }
  }

  const supportsWorkouts: IgpLink['supportsWorkouts'] = async (signal) => {
    if (signal?.aborted) throw cancelled();
    takesWorkouts ??= await askForWorkouts(signal);
    return takesWorkouts;
  };

  /** One packet with a workout, until the device has taken it. */
  async function send(
    packet: Uint8Array,
    result: (frame: Uint8Array) => true | undefined,
    signal: AbortSignal | undefined,
    progress?: (bytes: number) => void,
  ): Promise<void> {
    let handedOver = 0;
    await request(packet, {
      signal,
      service: TRAINING,
      patienceMs: WORKOUT_PATIENCE_MS,
      sent(bytes) {
        handedOver = bytes;
        progress?.(bytes);
      },
      match(frame) {
        const taken = result(frame);
        // A device can't have taken what it wasn't sent yet. With a packet of 10,043 bytes, an
        // answer after the first 244 fails here.
        if (taken && handedOver < packet.length) throw new Error('IGP_WORKOUT_EARLY_ACK');
        return taken;
      },
    });
  }

  const uploadWorkout: IgpLink['uploadWorkout'] = async (file, id, title, signal, progress) => {
    if (!(await supportsWorkouts(signal))) throw new Error('IGP_WORKOUT_UNSUPPORTED');
    if (legacy) {
      validateIgp520Workout(file);
      await orReconnect(async () => {
        // Each block waits for the device's answer to the one before. A file of 10,000 bytes moves
        // the offset to 4096, 8192 and 10,000.
        for (let offset = 0; offset < file.length; ) {
          const { packet, next } = igp520WorkoutBlock(file, id, title, offset);
          await send(packet, igp520WorkoutResult, signal);
          progress?.(next);
          offset = next;
        }
      });
      return;
    }
    const { packet, fileOffset } = igpWorkoutPacket(file, id, title);
    // Progress counts bytes of the file, not of the packet. With 43 bytes ahead of the file, the
    // first 244 sent count as 201, and the first 20 as 0.
    await orReconnect(() =>
      send(packet, igpWorkoutResult, signal, (bytes) =>
        progress?.(Math.max(0, bytes - fileOffset)),
      ),
    );
    progress?.(file.length);
  };

  /** A device that got half a workout can't be asked for anything else. */
  async function orReconnect(sending: () => Promise<void>): Promise<void> {
    try {
      await sending();
    } catch (error) {
      // Busy means that another request is under way, and closing would end that one too. After
      // any other failure, later requests fail with the code given here.
      if ((error as Error).message !== 'DEVICE_BUSY') await exchange.close('IGP_WORKOUT_RECONNECT');
      throw error;
    }
  }

  return {
    identity,
    list,
    download,
    supportsWorkouts,
    uploadWorkout,
    disconnect: () => exchange.close(),
  };
}
