/*
 * Lists below an answer the sources and tool steps it rests on, folded away behind a button until
 * someone asks. A source opens its workout; a step is plain text. Both lists come from the message
 * as the server sent it, so they are read as records first and ids are checked before use.
 */
import { useState } from 'react';
import { recordsOf, textOf } from '#/backend/api/readers';
import { validUserId } from '#/backend/store/ids';
import type { AssistantMessage } from '#/backend/types';
import { Action } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { t, textFor } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { dayLabel } from './draft';

/** A tool that the app has no name for shows the key of one. */
export const toolLabel = (name: unknown): string => textFor(`assistant.tools.${textOf(name)}`);

/**
 * Any status but "complete" gets the cross, even a missing one; the words about failure are added
 * for "error" alone.
 */
const stepText = ({ name, status }: { name: string; status?: string | null }): string =>
  [
    `${status === 'complete' ? '✓' : '×'} ${toolLabel(name)}`,
    ...(status === 'error' ? [t('assistant.toolFailed')] : []),
  ].join(' · ');

/** What an answer rests on. */
export function Evidence({ message }: { message: AssistantMessage }) {
  const [unfolded, setUnfolded] = useState(false);
  const { openWorkout } = useScreen<'aiAssistant'>();
  const sources = recordsOf(message.sources);
  const tools = recordsOf(message.tools);
  // An answer that used nothing gets no button. One with steps but no sources does, and it shows a
  // count of 0.
  if (sources.length + tools.length === 0) return null;
  // The count is of sources, not steps. A source stays visible but can't be pressed unless both
  // its workout and its athlete have valid ids, as opening needs the two as numbers.
  return (
    <>
      <Action
        label={`${t('assistant.voice.evidence')} · ${sources.length}`}
        expanded={unfolded}
        onPress={() => setUnfolded(!unfolded)}
      />
      {unfolded &&
        sources.map(({ id, athlete_name, tool, from, workout_id, athlete_id }, at) => (
          <Action
            // biome-ignore lint/suspicious/noArrayIndexKey: a model may give an id twice
            key={`${at} ${id}`}
            label={[textOf(athlete_name), toolLabel(tool), dayLabel(from)].join(' · ')}
            disabled={!validUserId(workout_id) || !validUserId(athlete_id)}
            onPress={() => openWorkout({ id: Number(workout_id), userId: Number(athlete_id) })}
          />
        ))}
      {unfolded &&
        tools.map((step, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a step may be taken twice
          <Copy key={at} muted>
            {stepText(step)}
          </Copy>
        ))}
    </>
  );
}
