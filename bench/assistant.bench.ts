import { act, cleanup } from '@testing-library/react';
import { createElement } from 'react';
import { AssistantVisualization } from '#/assistant/answer/AssistantVisualization';
import { ownTalk } from '#/assistant/ownTalk';
import type { TalkState } from '#/assistant/talk';
import { GET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import type { AssistantBlock } from '#/backend/types';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { compareDrawing } from './drawing';
import { type Figure, fastest } from './figure';

const COACH = 7;
const KEYS = ['power', 'heart_rate', 'cadence', 'speed'];

const table = (rows: number, type: AssistantBlock['type'] = 'table'): AssistantBlock => ({
  id: rows,
  type,
  title: 'Samples',
  x_key: 'time',
  value_keys: KEYS,
  dataset: {
    columns: ['time', ...KEYS].map((key) => ({ key, label: key })),
    rows: Array.from({ length: rows }, (_, at) => ({
      time: `2025-03-21 ${new Date(at * 1000).toISOString().slice(11, 19)}`,
      ...Object.fromEntries(KEYS.map((key, place) => [key, 100 + ((at * (place + 3)) % 90)])),
    })),
  },
});

const answers = (count: number): TalkState['conversation'] => ({
  id: 1,
  athlete_ids: [],
  messages: Array.from({ length: count }, (_, id) => ({
    id,
    role: 'assistant',
    content: 'The **lowest form** is on top.',
    blocks: [table(50 + id)],
  })),
});

/** What a key press in the question costs while that many answers stand above. */
async function keyPress(count: number): Promise<number> {
  const talk = ownTalk(COACH);
  const bootstrap = { available: true, athletes: [], tools: [], conversations: [] };
  await act(async () =>
    talk.state.set({ ...talk.state.get(), bootstrap, conversation: answers(count) }),
  );
  let typed = 'a';
  return fastest(() => {
    typed += 'a';
    act(() => talk.text.set(typed));
  });
}

export async function bench(): Promise<Figure[]> {
  process.env.EXPO_PUBLIC_ASSISTANT_USERS = String(COACH);
  const { AiAssistant } = await import('#/assistant/AiAssistant');
  dispatch({ type: GET_ME, payload: { user: { id: COACH, role: 'coach' } } });
  ownTalk(COACH).text.set('a');
  await showInTabs({ aiAssistant: AiAssistant }, 'aiAssistant');
  const empty = await keyPress(0);
  const full = await keyPress(30);
  cleanup();

  const draw = (block: AssistantBlock) => () => createElement(AssistantVisualization, { block });
  return [
    {
      name: 'a key press under 30 answers with tables, against an empty conversation',
      ratio: full / empty,
      aim: 'at most 1.2',
    },
    {
      name: 'a table of 3,600 rows on screen, against 50 rows',
      ratio: compareDrawing(draw(table(3600)), draw(table(50))),
      aim: 'at most 1.5',
    },
    {
      name: 'a chart of 3,600 rows on screen, against 50 rows',
      ratio: compareDrawing(draw(table(3600, 'line')), draw(table(50, 'line'))),
      aim: 'at most 3',
    },
  ];
}
