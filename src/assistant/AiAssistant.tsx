/*
 * Shows the assistant to coaches who are let in, and a refusal to anyone else. The conversation
 * itself lives in the talk that `ownTalk` gives for the user; the screen draws its state and keeps
 * just the open sheet and the open writing field for itself. Header, scope panel, conversation,
 * composer and sheets act on that one talk. Speech arrives as a transcript and is sent to the same
 * talk, so steps that leave or change the conversation cancel the voice first.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useHeld } from '#/backend/store/held';
import { useAppSelector } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { ChartIconButton } from '#/charts/render/card/ChartIconButton';
import { Copy } from '#/design/feature/Copy';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { useKeyboardShown } from '#/design/surfaces/keyboardRoom';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { pageContent } from '#/shell/page/pageContent';
import { useNextLook } from '#/shell/requests/useSignals';
import { canUseCoachAssistant } from './access';
import { ownTalk } from './ownTalk';
import { Composer } from './screen/Composer';
import { Conversation } from './screen/Conversation';
import { ScopePanel } from './screen/ScopePanel';
import { type SheetName, Sheets } from './screen/Sheets';
import { useAssistantVoice } from './screen/useAssistantVoice';
import { Welcome } from './screen/Welcome';

/** On phones this low the conversation has the room of what else stands around it. */
const LOW = 700;
/**
 * A window 699 high is low, one of 700 isn't. The hook follows the window, so turning the device
 * can change the layout.
 */
const useIsLow = (): boolean => useWindowDimensions().height < LOW;

/** Where a coach asks about the training of the athletes. */
export function AiAssistant() {
  const { back } = useScreen<'aiAssistant'>();
  const user = useAppSelector(({ Me }) => Me?.user);
  const { locale } = useLocale();
  if (canUseCoachAssistant(user)) {
    // What was said is kept as it was drawn, but not in another language.
    return <AssistantTalk key={`${user?.id} ${locale}`} userId={user?.id ?? ''} />;
  }
  // The way back stays in the header even for a user who is refused.
  return (
    <Page header={false} top={<AssistantHeader onBack={back} />}>
      <Copy>{t('assistant.forbidden')}</Copy>
    </Page>
  );
}

/**
 * Mounted anew when user or language changes, by its key. The open sheet and writing field are
 * then forgotten, while what the talk holds outside this component stays.
 */
function AssistantTalk({ userId }: { userId: Id }) {
  const { back } = useScreen<'aiAssistant'>();
  const { locale } = useLocale();
  const talk = ownTalk(userId);
  const state = useHeld(talk.state);
  // Runs on opening and again if another talk takes its place, not on each drawing.
  useEffect(() => talk.look(), [talk]);
  useNextLook(talk.look);
  const [sheet, setSheet] = useState<SheetName>();
  const [writes, setWrites] = useState(false);
  const typing = useKeyboardShown();
  const low = useIsLow();

  const { bootstrap, pending, sending, loading } = state;
  const busy = sending || loading;
  // No question can be sent until the bootstrap says the assistant is available; before it has
  // arrived it is undefined, which locks too. A pending question also locks, even when nothing is
  // being sent or loaded.
  const locked = busy || !bootstrap?.available || pending !== undefined;
  // The voice obeys the same lock as the composer. A finished transcript goes out as a question at
  // once, without passing through the text field.
  const voice = useAssistantVoice({
    userId,
    locale,
    disabled: locked,
    onTranscript: (question) => void talk.send(locale, question),
  });
  // Ignored while an answer or a conversation is on its way. The voice is cancelled before the
  // reset, as a transcript that came later would be sent into the new conversation.
  const newChat = () => {
    if (busy) return;
    voice.cancel();
    void talk.reset();
  };
  // The history can't be opened while the talk is busy, as choosing from it would change the
  // conversation under a running request. The tools can be looked at any time.
  const hero = (
    <AssistantHeader
      onBack={() => {
        voice.cancel();
        back();
      }}
    >
      <ChartIconButton
        name="mci/message-plus-outline"
        label={t('assistant.newChat')}
        onPress={newChat}
      />
      <ChartIconButton
        name="mci/history"
        label={t('assistant.history')}
        onPress={() => !busy && setSheet('history')}
      />
      <ChartIconButton
        name="mci/tools"
        label={t('assistant.voice.tools')}
        onPress={() => setSheet('tools')}
      />
    </AssistantHeader>
  );
  // Unlike the composer, the panel isn't locked by a missing bootstrap, but it is by a busy voice:
  // the scope must not change while a question is being spoken.
  const scope = (
    <ScopePanel
      talk={talk}
      state={state}
      locked={busy || voice.isBusy || pending !== undefined}
      onChooseAthletes={() => setSheet('athletes')}
    />
  );
  const footnote = <Copy muted>{t('assistant.footnote')}</Copy>;
  // The keyboard takes the room of header, scope and footnote, so they go while someone types. On
  // a low window scope and footnote don't stand around the conversation at all but are handed to
  // it as its start and end.
  return (
    <Page header={false} scroll={false} top={!typing && hero}>
      <View style={styles.column}>
        {!typing && !low && <View style={styles.sides}>{scope}</View>}
        <Conversation
          talk={talk}
          state={state}
          onNewChat={newChat}
          start={low && scope}
          end={low && footnote}
          welcome={
            <Welcome
              disabled={loading || voice.isBusy || pending !== undefined}
              onStart={(prompt) => {
                // A starter is only written into the field, which is then opened, so the coach can
                // change it before sending.
                talk.text.set(prompt);
                setWrites(true);
              }}
            />
          }
        />
        <Composer
          talk={talk}
          voice={voice}
          locked={locked}
          open={writes}
          onToggle={() => setWrites(!writes)}
          // The answer needs the room.
          onSent={() => setWrites(false)}
          typing={typing}
        />
        {!typing && !low && <View style={styles.sides}>{footnote}</View>}
      </View>
      <Sheets
        talk={talk}
        state={state}
        shown={sheet}
        onClose={() => setSheet(undefined)}
        onOpen={(conversation) => {
          // A transcript still under way belongs to the conversation that is being left.
          voice.cancel();
          return talk.open(conversation);
        }}
      />
    </Page>
  );
}

/**
 * Used by both the talk and the refusal, which passes no further buttons. On a low window it names
 * no section to the hero. The arrow back points right where the language is read from right to
 * left.
 */
function AssistantHeader({ onBack, children }: { onBack: () => void; children?: ReactNode }) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  return (
    <SectionHero section={useIsLow() ? undefined : 'ai-assistant'} backgroundColor={theme.surface}>
      <Row ref={wayOut} style={styles.header}>
        <ChartIconButton
          name={isRtl ? 'ion/chevron-forward' : 'ion/chevron-back'}
          label={t('performance.close')}
          onPress={onBack}
        />
        <Heading ofScreen adjustsFontSizeToFit numberOfLines={1} style={styles.title}>
          {t('assistant.title')}
        </Heading>
        {children}
      </Row>
    </SectionHero>
  );
}

const styles = StyleSheet.create({
  header: { gap: 4, paddingHorizontal: 16, paddingVertical: 8 },
  title: { flex: 1, fontSize: 16, lineHeight: 27 },
  column: { ...pageContent, flex: 1, gap: 8, padding: 0, paddingBottom: 8 },
  sides: { paddingHorizontal: 16 },
});
