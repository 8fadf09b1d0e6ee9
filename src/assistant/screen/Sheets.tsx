import { useState } from 'react';
import { View } from 'react-native';
import { recordsOf, textOf } from '#/backend/api/readers';
import { hasId } from '#/backend/store/ids';
import { Action } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { Field } from '#/design/feature/Field';
import { Sheet } from '#/design/feature/Sheet';
import { t } from '#/locale/translate';
import { normalizeAthleteSearch } from '#/shell/chrome/coachRoster';
import { textsOf } from '../message/draft';
import { toolLabel } from '../message/Evidence';
import type { Talk, TalkState } from '../talk';

export type SheetName = 'tools' | 'athletes' | 'history';

interface SheetsProps {
  talk: Talk;
  state: TalkState;
  shown: SheetName | undefined;
  onClose: () => void;
  /** Opens a conversation of the history. */
  onOpen: Talk['open'];
}

/** What the assistant can do, whom it may be asked about, and what it was asked before. */
export function Sheets({ talk, state, shown, onClose, onOpen }: SheetsProps) {
  const titles = {
    tools: t('assistant.voice.tools'),
    athletes: t('assistant.allAthletes'),
    history: t('assistant.history'),
  };
  // Keeps its content while it leaves.
  const [last, setLast] = useState<SheetName>('tools');
  if (shown && shown !== last) setLast(shown);
  return (
    <Sheet visible={shown !== undefined} onClose={onClose} title={titles[last]}>
      {last === 'tools' && <Tools names={textsOf(state.bootstrap?.tools)} />}
      {last === 'athletes' && <Athletes talk={talk} state={state} />}
      {last === 'history' && (
        <>
          <Copy muted>{t('assistant.historyHint')}</Copy>
          <View style={column}>
            {recordsOf(state.bootstrap?.conversations).map((conversation) => (
              <Action
                key={conversation.id}
                label={textOf(conversation.title)}
                onPress={() => {
                  onClose();
                  void onOpen(conversation);
                }}
              />
            ))}
          </View>
        </>
      )}
    </Sheet>
  );
}

const column = { gap: 10 };

function Tools({ names }: { names: string[] }) {
  return (
    <>
      <Copy muted>{t('assistant.voice.toolsHint')}</Copy>
      {names.length === 0 && <Copy muted>{t('assistant.voice.noTools')}</Copy>}
      {names.map((name) => (
        <Copy key={name}>{toolLabel(name)}</Copy>
      ))}
    </>
  );
}

function Athletes({ talk, state }: Pick<SheetsProps, 'talk' | 'state'>) {
  const [search, setSearch] = useState('');
  const wanted = normalizeAthleteSearch(search);
  const { athleteIds } = state;
  const found = recordsOf(state.bootstrap?.athletes).filter(({ name }) =>
    normalizeAthleteSearch(textOf(name)).includes(wanted),
  );
  return (
    <>
      <Field
        losesNothing
        value={search}
        onChange={setSearch}
        placeholder={t('assistant.searchAthletes')}
      />
      <Action
        label={t('assistant.allAthletes')}
        selected={athleteIds.length === 0}
        onPress={() => talk.chooseAthletes([])}
      />
      <View style={column}>
        {found.map(({ id, name }) => (
          <Action
            key={id}
            label={textOf(name)}
            selected={hasId(athleteIds, id)}
            onPress={() => talk.toggleAthlete(id)}
          />
        ))}
      </View>
    </>
  );
}
