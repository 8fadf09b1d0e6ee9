import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Action, Choices } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { ownAthleteName } from '../message/draft';
import { PERIODS, type Talk, type TalkState } from '../talk';

/** Whom a question is about. Only an empty list means everybody. */
function scopeText({ conversation, athleteIds, bootstrap }: TalkState): string {
  const ids = conversation ? conversation.athlete_ids : athleteIds;
  if (ids.length === 0) return t('assistant.allAthletes');
  return ids.map((id) => ownAthleteName(bootstrap?.athletes, id) ?? MISSING).join('، ');
}

interface ScopePanelProps {
  talk: Talk;
  state: TalkState;
  /** Nothing may be changed now. */
  locked: boolean;
  onChooseAthletes: () => void;
}

/** The athletes and the days that a question is about. */
export function ScopePanel({ talk, state, locked, onChooseAthletes }: ScopePanelProps) {
  const { isRtl } = useLocale();
  const colors = useFeatureColors();
  const [unfolded, setUnfolded] = useState(false);
  // A question and its answer need the room.
  const { conversation } = state;
  const asked = state.pending ?? conversation;
  const [seen, setSeen] = useState(asked);
  if (seen !== asked) {
    setSeen(asked);
    setUnfolded(false);
  }
  const days = (count: number) => t('assistant.days', { count });
  const athletes = scopeText(state);
  const arrow = unfolded ? '⌄' : isRtl ? '◂' : '▸';
  const summary = `${t('assistant.starters.context')} · ${days(state.days)}\u00A0${arrow}`;
  return (
    <DSGlassSurface style={[styles.panel, { backgroundColor: colors.panel }]}>
      <PressTarget expanded={unfolded} onPress={() => setUnfolded(!unfolded)} style={styles.header}>
        <Copy muted>{summary}</Copy>
        <Copy>{athletes}</Copy>
      </PressTarget>
      {unfolded && (
        <View style={styles.choices}>
          <Action
            label={athletes}
            disabled={locked || conversation !== undefined}
            onPress={onChooseAthletes}
          />
          <Choices
            items={PERIODS.map((value) => ({ value, label: days(value) }))}
            value={state.days}
            disabled={locked}
            onChange={talk.choosePeriod}
          />
        </View>
      )}
    </DSGlassSurface>
  );
}

const styles = StyleSheet.create({
  panel: { paddingHorizontal: 14, paddingVertical: 6, borderRadius: 18 },
  header: { minHeight: 44, alignItems: 'stretch', justifyContent: 'center' },
  choices: { gap: 8, paddingVertical: 8 },
});
