import { type ReactNode, useEffect, useRef } from 'react';
import {
  type HostInstance,
  type ScrollViewInstance,
  StyleSheet,
  View,
  type ViewInstance,
} from 'react-native';
import { textOf } from '#/backend/api/readers';
import { Action } from '#/design/feature/Action';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { EnterOnce } from '#/design/motion/cardEntrance';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { FormScrollView, scrollToView } from '#/design/surfaces/FormScrollView';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { announce } from '#/design/text/announce';
import { t } from '#/locale/translate';
import { pageContent } from '#/shell/page/pageContent';
import { Message } from '../message/Message';
import type { Talk, TalkState } from '../talk';

interface ConversationProps {
  talk: Talk;
  state: TalkState;
  onNewChat: () => void;
  /** Stands where nothing was said yet. */
  welcome: ReactNode;
  /** What stands above everything, and what below it. */
  start: ReactNode;
  end: ReactNode;
}

/** All that was said, and how the last question fares. */
export function Conversation({ talk, state, onNewChat, welcome, start, end }: ConversationProps) {
  const { bootstrap, conversation, pending, sending, loading } = state;
  const messages = conversation?.messages ?? [];
  const scroll = useRef<ScrollViewInstance>(null);
  const last = useRef<ViewInstance>(null);
  const question = useRef<ViewInstance>(null);

  // The reader is only moved to what is new, and to its beginning. What was said before stands at its
  // end at once, whether the reader comes back to it or opens it.
  const newest = messages.at(-1);
  const waited = useRef(false);
  useEffect(() => {
    if (!newest) return;
    reveal(scroll.current, last.current, !waited.current);
    if (waited.current) announce(t('assistant.answered'));
  }, [newest]);
  const { trouble } = state;
  const problem = useRef<ViewInstance>(null);
  useEffect(() => {
    if (trouble) reveal(scroll.current, problem.current);
  }, [trouble]);
  const asked = pending?.request_id;
  useEffect(() => {
    waited.current = asked !== undefined;
    if (asked) reveal(scroll.current, question.current);
  }, [asked]);

  return (
    <FormScrollView
      ref={scroll}
      showsVerticalScrollIndicator={false}
      keyboardDismissMode="on-drag"
      style={styles.fill}
      contentContainerStyle={pageContent}
    >
      {start}
      {!conversation && !pending && welcome}
      {/* A long conversation is there at once, not one card after the other. */}
      <EnterOnce id="messages" kept>
        <View style={styles.messages}>
          {messages.map((message, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a server may give an id twice
            <View key={`${at} ${message.id}`} ref={message === newest ? last : undefined}>
              <RecordBoundary>
                <Message message={message} athletes={bootstrap?.athletes} />
              </RecordBoundary>
            </View>
          ))}
          {pending && (
            <View ref={question}>
              <Card>
                <Copy>{pending.message}</Copy>
              </Card>
            </View>
          )}
        </View>
      </EnterOnce>
      {(sending || loading) && (
        <Row style={styles.waiting}>
          <NmActivityIndicator />
          <Copy live>{t(sending ? 'assistant.voice.checking' : 'assistant.loading')}</Copy>
        </Row>
      )}
      <View ref={problem}>
        <Trouble talk={talk} state={state} onNewChat={onNewChat} />
      </View>
      {bootstrap && !bootstrap.available && <Copy>{t('assistant.unavailable')}</Copy>}
      {end}
    </FormScrollView>
  );
}

/** Once the new message has its place. */
function reveal(
  scroll: ScrollViewInstance | null,
  view: HostInstance | null,
  atOnce?: boolean,
): void {
  requestAnimationFrame(() => view && scrollToView(scroll, view, atOnce));
}

const HELPED_BY_ASKING_AGAIN = ['inProgress', 'answerFailed'];

function Trouble({ talk, state, onNewChat }: Omit<ConversationProps, 'welcome' | 'start' | 'end'>) {
  const { trouble, pending, sending, loading } = state;
  if (!trouble) return null;
  const { code, reason, opening } = trouble;
  const loadAgain = () => void (opening ? talk.open(opening) : talk.load());
  return (
    <View style={styles.trouble}>
      {opening && <Copy title>{textOf(opening.title)}</Copy>}
      <Copy live>{reason ?? t(`assistant.${code === 'refused' ? 'answerFailed' : code}`)}</Copy>
      {pending && HELPED_BY_ASKING_AGAIN.includes(code) && (
        <Action label={t('assistant.retry')} disabled={sending} onPress={() => void talk.retry()} />
      )}
      <Action
        label={t(code === 'loadFailed' ? 'assistant.retry' : 'assistant.newChat')}
        disabled={sending || loading}
        onPress={code === 'loadFailed' ? loadAgain : onNewChat}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  messages: { gap: 16 },
  waiting: { gap: 10 },
  trouble: { gap: 10 },
});
