import { expect, test } from 'vitest';
import { ApiError } from '#/backend/http/errors';
import { createDraftSender } from './createDraftSender';

interface Entry {
  id: number;
  text: string;
}

/** Lists of which the next answers get lost as told: those of writes, and then those of reads. */
function listsWith(lists: Record<string, Entry[]>, lostWrites: boolean[], lostReads: boolean[]) {
  const sendDraft = createDraftSender<Entry, Entry>();
  let ids = 10;
  const answer = async <T>(lost: boolean[], found?: T) => {
    if (lost.shift()) throw new ApiError('', '', {});
    return found as T;
  };
  const textsOf = (owner: string) => lists[owner]?.map(({ text }) => text);
  const save = (owner: string, text: string, replaces = false) => {
    const list = (lists[owner] ??= []);
    return sendDraft({
      owner,
      content: text,
      read: () => answer(lostReads, [...list]),
      send() {
        ids += 1;
        list.push({ id: ids, text });
        return answer(lostWrites);
      },
      find: (added) => added.find((entry) => entry.text === text),
      async change(stored) {
        const at = list.findIndex(({ id }) => id === stored.id);
        if (at < 0) throw new ApiError('', '', { status: 404 });
        if (replaces) list.splice(at, 1);
        else list.splice(at, 1, { ...stored, text });
        return answer(lostWrites, !replaces);
      },
    }).then(
      (others) => ['saved', ...others].join(', also for '),
      () => 'failed',
    );
  };
  return { lists, textsOf, save };
}

test('what went to one list without an answer isn’t looked for in another one', async () => {
  const { textsOf, save } = listsWith({ his: [{ id: 1, text: 'Run' }] }, [true], [false, true]);
  expect(await save('hers', 'Run')).toBe('failed');
  expect(await save('his', 'Run')).toBe('saved, also for hers');
  expect(textsOf('his')).toEqual(['Run', 'Run']);
  // Nor is it forgotten there.
  expect(await save('hers', 'Long run')).toBe('saved');
  expect(textsOf('hers')).toEqual(['Long run']);
});

test('an entry that somebody has deleted before it could be changed is added again', async () => {
  const { lists, textsOf, save } = listsWith({}, [true, true], [false, true]);
  expect(await save('hers', 'Run')).toBe('failed');
  expect(await save('hers', 'Long run')).toBe('failed');
  lists.hers?.splice(0);
  expect(await save('hers', 'Long run')).toBe('saved');
  expect(textsOf('hers')).toEqual(['Long run']);
});

test('an entry that takes the place of another one is there once, also when its answer is lost', async () => {
  const { textsOf, save } = listsWith({}, [true, false, true], [false, true, false, false, true]);
  expect(await save('hers', '70 kg', true)).toBe('failed');
  expect(await save('hers', '71 kg', true)).toBe('failed');
  expect(await save('hers', '71 kg', true)).toBe('saved');
  expect(textsOf('hers')).toEqual(['71 kg']);
});
