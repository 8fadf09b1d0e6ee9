import { useRef, useState } from 'react';
import { type ScrollViewInstance, StyleSheet, View } from 'react-native';
import { Input } from '#/design/controls/Input';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { colors } from '#/design/theme/legacy';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { CommentEntry } from '../summary/comments/CommentEntry';
import { useOpenedWorkout } from '../useOpenedWorkout';
import { useWorkoutComments } from './useWorkoutComments';

/** All that was said about a workout. */
export function Comment() {
  const { params } = useScreen<'comment'>();
  // What was typed for one workout reaches no other.
  return <Thread key={params.data} />;
}

function Thread() {
  const { params } = useScreen<'comment'>();
  const workoutId = params.data;
  const opened = useOpenedWorkout(workoutId);
  const { workout } = opened;
  const thread = useWorkoutComments({
    workoutId,
    workout,
    onSaved: opened.recordSaved,
    added: 'native.n92db4e45b77e',
    deleted: 'native.n4d21ed7b1129',
  });
  const scroll = useRef<ScrollViewInstance>(null);
  return (
    <Page
      title={t('native.nead701d8fb83')}
      whose={workout?.user_id ?? undefined}
      scrollRef={scroll}
      loading={(!workout && !opened.error) || thread.busy}
      error={opened.error}
      tryAgain={opened.reload}
    >
      {/* The newest comment and the field stand at the end. */}
      <View style={styles.thread} onLayout={() => scroll.current?.scrollToEnd({ animated: false })}>
        {thread.comments.map((comment) => (
          <RecordBoundary key={comment.id}>
            <CommentEntry
              comment={comment}
              onDelete={(id) => void thread.remove(id).catch(() => undefined)}
            />
          </RecordBoundary>
        ))}
        <CommentField onSend={thread.add} />
      </View>
    </Page>
  );
}

interface CommentFieldProps {
  /** Fails when the comment wasn't stored: it then stays in the field. */
  onSend: (text: string) => Promise<unknown>;
}

function CommentField({ onSend }: CommentFieldProps) {
  const theme = useXeltoTheme();
  const [text, setText] = useState('');
  const isEmpty = text.trim() === '';
  const ready = theme.name === 'dark' ? theme.accentText : colors.primaryBlue;
  const send = () => {
    if (isEmpty) return;
    onSend(text).then(
      // What was written meanwhile is the next one.
      () => setText((now) => (now === text ? '' : now)),
      () => undefined,
    );
  };
  return (
    <Input
      multiline
      placeholder={t('native.n25df0954f935')}
      value={text}
      onChange={setText}
      iconName="feather/send"
      iconLabel={t('native.n0af8ea5bd05f')}
      iconColor={theme.surface}
      iconStyle={[styles.badge, { backgroundColor: isEmpty ? theme.textSubtle : ready }]}
      onPress={send}
      style={theme.name === 'light' && [styles.edge, { borderColor: theme.hairline }]}
    />
  );
}

const styles = StyleSheet.create({
  thread: { gap: 16 },
  edge: { borderWidth: 1 },
  badge: { width: 40, lineHeight: 40, borderRadius: 20, overflow: 'hidden' },
});
