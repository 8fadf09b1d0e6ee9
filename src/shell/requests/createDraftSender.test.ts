import { expect, test, vi } from 'vitest';
import { ApiError } from '#/backend/http/errors';
import { createDraftSender } from './createDraftSender';

/** Lists of which the next answers get lost as told: those of writes, and then those of reads. */
function listsWith(lists: Record<string, string[]>, lostWrites: boolean[], lostReads: boolean[]) {
  const sendDraft = createDraftSender<{ id: number; text: string }>();
  const answer = async <T>(lost: boolean[], found?: T) => {
    if (lost.shift()) throw new ApiError('', '', {});
    return found as T;
  };
  const save = (owner: string, text: string) => {
    const list = (lists[owner] ??= []);
    return sendDraft({
      owner,
      content: text,
      read: () =>
        answer(
          lostReads,
          list.map((each, id) => ({ id, text: each })),
        ),
      send() {
        list.push(text);
        return answer(lostWrites);
      },
      isIn: (added) => added.some((entry) => entry.text === text),
    }).then(
      (owners) => ['saved', ...owners].join(', maybe also for '),
      () => 'failed',
    );
  };
  return { lists, save };
}

test('what went to one list without an answer isn’t looked for in another one', async () => {
  const { lists, save } = listsWith({ his: ['Run'] }, [true], [false, true]);
  expect(await save('hers', 'Run')).toBe('failed');
  expect(await save('his', 'Run')).toBe('saved, maybe also for hers');
  // Nor is it forgotten there.
  expect(await save('hers', 'Run')).toBe('saved');
  expect(lists).toEqual({ his: ['Run', 'Run'], hers: ['Run'] });
});

test('what was written after an attempt without an answer is another entry', async () => {
  const { lists, save } = listsWith({}, [true, true], [false, true, false, true]);
  expect(await save('hers', 'Run')).toBe('failed');
  expect(await save('hers', 'Long run')).toBe('failed');
  expect(await save('hers', 'Long run')).toBe('saved, maybe also for hers');
  expect(lists.hers).toEqual(['Run', 'Long run']);
});

test('an earlier entry that a look hasn’t found is named no more', async () => {
  const { lists, save } = listsWith({}, [true], [false, false]);
  const push = Array.prototype.push;
  lists.hers = Object.assign([], { push: () => 0 });
  expect(await save('hers', 'Run')).toBe('failed');
  lists.hers.push = push;
  expect(await save('hers', 'Long run')).toBe('saved');
});

test('what was sent anew because the list names too little may stand there twice', async () => {
  const silence = new ApiError('', '', {});
  const sendDraft = createDraftSender<{ id: number }>();
  const read = vi.fn(async () => [{ id: 1 }]);
  read.mockRejectedValueOnce(silence).mockRejectedValueOnce(silence);
  const send = vi.fn().mockRejectedValueOnce(silence);
  const press = () =>
    sendDraft({ owner: 'hers', content: 'Run', read, send, isVague: true, isIn: () => true });
  await expect(press()).rejects.toBe(silence);
  expect(await press()).toEqual(['hers']);
  expect(send).toHaveBeenCalledTimes(2);
});
