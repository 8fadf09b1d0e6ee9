import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { recordsOf, textOf } from '#/backend/api/readers';
import type { AssistantMessage } from '#/backend/types';
import { Copy } from '#/design/feature/Copy';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { AssistantMessageContent } from '../answer/AssistantMessageContent';
import { AssistantVisualization } from '../answer/AssistantVisualization';
import { uniqueAssistantBlocks } from '../answer/blocks';
import type { AssistantAthletes } from './draft';
import { Evidence } from './Evidence';
import { WorkoutCard } from './WorkoutCard';

interface MessageProps {
  message: AssistantMessage;
  athletes: AssistantAthletes;
}

/** One message, drawn anew only when it is another one: what is typed below concerns none. */
export const Message = memo(function Message({ message, athletes }: MessageProps) {
  const content = textOf(message.content);
  if (message.role === 'user') return <Question>{content}</Question>;
  return (
    <View style={styles.column}>
      <Copy title>{t('assistant.title')}</Copy>
      <AssistantMessageContent content={content} />
      {uniqueAssistantBlocks(message.blocks).map((block, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a model may give an id twice
        <RecordBoundary key={`${at} ${block.id}`}>
          <AssistantVisualization block={block} />
        </RecordBoundary>
      ))}
      {recordsOf(message.workouts).map((card, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a model may give an id twice
        <RecordBoundary key={`${at} ${card.id}`}>
          <WorkoutCard card={card} athletes={athletes} />
        </RecordBoundary>
      ))}
      <RecordBoundary>
        <Evidence message={message} />
      </RecordBoundary>
    </View>
  );
});

/** Stands on the side where reading begins. */
function Question({ children }: { children: string }) {
  const { isRtl } = useLocale();
  const { panel, border } = useFeatureColors();
  const side = isRtl ? styles.right : styles.left;
  return (
    <View style={[styles.bubble, side, { backgroundColor: panel, borderColor: border }]}>
      <Copy title>{t('assistant.you')}</Copy>
      <AssistantMessageContent content={children} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 10 },
  bubble: { maxWidth: '94%', gap: 4, padding: 12, borderWidth: 1, borderRadius: 18 },
  left: { alignSelf: 'flex-start' },
  right: { alignSelf: 'flex-end' },
});
