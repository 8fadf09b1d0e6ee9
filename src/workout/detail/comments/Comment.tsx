import { useRef, useState } from 'react';
import { type ScrollViewInstance, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Input } from '#/design/controls/Input';
import { DataText } from '#/design/text/DataText';
import { ResFont } from '#/design/text/digits';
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
  const theme = useXeltoTheme();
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
      scrollRef={scroll}
      loading={(!workout && !opened.error) || thread.busy}
      error={opened.error}
      tryAgain={opened.reload}
    >
      {/* The newest comment and the field stand at the end. */}
      <View style={styles.thread} onLayout={() => scroll.current?.scrollToEnd({ animated: false })}>
        <DataText
          accessibilityRole="header"
          style={[styles.title, { color: theme.text, fontFamily: theme.fontBold }]}
        >
          {t('native.nead701d8fb83')}
        </DataText>
        {thread.comments.map((comment) => (
          <CommentEntry
            key={comment.id}
            comment={comment}
            onDelete={(id) => void thread.remove(id).catch(() => undefined)}
          />
        ))}
        <CommentField onSend={thread.add} />
      </View>
    </Page>
  );
}

/** Fails when the comment wasn't stored: it then stays in the field. */
function CommentField({ onSend }: { onSend: (text: string) => Promise<unknown> }) {
  const theme = useXeltoTheme();
  const { height } = useWindowDimensions();
  const [text, setText] = useState('');
  const [lines, setLines] = useState(2);
  const lineHeight = Math.round(ResFont(5));
  const isEmpty = text.trim() === '';
  const ready = theme.name === 'dark' ? theme.accentText : colors.primaryBlue;
  const send = () => {
    if (isEmpty) return;
    onSend(text).then(
      () => setText(''),
      () => undefined,
    );
  };
  return (
    <Input
      multiline
      placeholder={t('native.n25df0954f935')}
      value={text}
      onChange={setText}
      onContentSizeChange={({ nativeEvent }) =>
        setLines(Math.round(nativeEvent.contentSize.height / lineHeight))
      }
      iconName="feather/send"
      iconLabel={t('native.n0af8ea5bd05f')}
      iconColor={isEmpty ? theme.textSubtle : ready}
      onPress={send}
      inputStyle={{ minHeight: height * 0.03 + lines * lineHeight }}
    />
  );
}

const styles = StyleSheet.create({
  thread: { gap: 16 },
  title: { fontSize: 18, lineHeight: 27 },
});
