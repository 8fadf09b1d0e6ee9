import { StyleSheet, View } from 'react-native';
import { ChoiceRow } from '#/design/controls/ChoiceRow';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { sportEntryProfile } from '#/workout-model/entries/sportProfile';
import { sportGlyph } from '#/workout-model/sports/sportIconName';
import type { QuickEntry, SimpleWorkoutEntryProps } from '../formPieces';
import { EntryHeader } from './EntryHeader';
import { EntryMeasures } from './EntryMeasures';
import { manualEntryError } from './manualEntry';
import { usePacedMeasures } from './usePacedMeasures';

/** A session that is planned or done, in one card. The form holds what is entered here. */
export function SimpleWorkoutEntry(card: SimpleWorkoutEntryProps) {
  const { entry, onEntry, sportId, future, embedded, saving } = card;
  const theme = useXeltoTheme();
  const paced = usePacedMeasures(sportId, entry, onEntry, card.editing);
  const disabled = saving || card.disabled;
  const takes = sportEntryProfile(sportId);
  const error = card.kept
    ? undefined
    : manualEntryError(sportId, entry.minutes, entry.kilometers, entry, future);

  const content = (
    <>
      {takes.duration && !future && (
        <CompletedChoice mode={entry.mode} disabled={disabled} onChange={onEntry} />
      )}
      <DataText kind="mediumTight" tone="muted">
        {t(`manualEntry.${hintOf(entry.mode, future, takes.duration)}Hint`)}
      </DataText>
      {!embedded && <SportChoice {...card} disabled={disabled} />}
      <DSInput
        label={t('measurePicker.workoutName')}
        value={card.title}
        placeholder={card.sportName}
        editable={!disabled}
        onChangeText={card.onTitle}
      />
      {takes.duration && (
        <EntryMeasures
          entry={entry}
          onEntry={onEntry}
          sportId={sportId}
          paced={paced}
          disabled={disabled}
        />
      )}
      <DSGlassSurface style={[styles.notes, { backgroundColor: theme.surfaceRaised }]}>
        <DSInput
          multiline
          label={t('manualEntry.notes')}
          placeholder={t('manualEntry.notesPlaceholder')}
          value={card.description}
          editable={!disabled}
          onChangeText={card.onDescription}
        />
        {card.attachments}
      </DSGlassSurface>
    </>
  );
  const footer = (
    <>
      {error && (
        <DataText live kind="mediumTight" tone="error">
          {t(`manualEntry.${error}Error`)}
        </DataText>
      )}
      <DSButton
        label={t(`manualEntry.${saveLabel(card)}`)}
        loading={saving}
        disabled={disabled || error !== undefined || paced.waiting}
        onPress={card.onSave}
        style={styles.wide}
      />
    </>
  );
  if (embedded) {
    return (
      <View style={styles.embedded}>
        {content}
        {footer}
      </View>
    );
  }
  return (
    <View style={styles.screen}>
      <EntryHeader {...card} disabled={disabled} />
      <FormScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
        {content}
      </FormScrollView>
      <View style={styles.footer}>{footer}</View>
    </View>
  );
}

function hintOf(mode: QuickEntry['mode'], future: boolean, hasDuration: boolean) {
  if (future) return 'plan';
  if (!hasDuration) return 'rest';
  return mode === 'planned' ? 'plan' : 'done';
}

function saveLabel({ saving, editing, entry }: SimpleWorkoutEntryProps) {
  if (saving) return 'saving';
  if (editing) return 'saveChanges';
  return entry.mode === 'completed' ? 'saveDone' : 'savePlan';
}

interface CompletedChoiceProps {
  mode: QuickEntry['mode'];
  disabled: boolean;
  onChange: (part: Pick<QuickEntry, 'mode'>) => void;
}

function CompletedChoice({ mode, disabled, onChange }: CompletedChoiceProps) {
  const done = mode === 'completed';
  return (
    <ChoiceRow
      checked={done}
      disabled={disabled}
      onPress={() => onChange({ mode: done ? 'planned' : 'completed' })}
    >
      <DataText kind="title" bold style={styles.words}>
        {t('manualEntry.completedCheckbox')}
      </DataText>
    </ChoiceRow>
  );
}

/** Which sport it is, and whether it is only measured or built in steps. */
function SportChoice({
  sportId,
  sportName,
  entry,
  disabled,
  onSportPress,
  onStructured,
}: SimpleWorkoutEntryProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  return (
    <>
      <PressTarget
        accessibilityLabel={`${t('workoutFormUi.pickSport')}: ${sportName}`}
        disabled={disabled}
        onPress={onSportPress}
        style={({ pressed }) => [
          styles.sport,
          row,
          { backgroundColor: pressed ? theme.surfaceSunken : theme.control },
        ]}
      >
        <Icon name={sportGlyph(sportId, sportName)} size={24} color={theme.accentText} />
        <DataText kind="title" bold style={styles.words}>
          {sportName}
        </DataText>
        <Icon name="ion/chevron-down" size={18} color={theme.textMuted} />
      </PressTarget>
      {entry.mode === 'planned' && sportEntryProfile(sportId).structured && (
        <DSSegmented
          value="simple"
          onChange={(way) => {
            if (way === 'structured') onStructured();
          }}
          options={[
            { value: 'simple', label: t('simpleEntry.simple'), disabled },
            {
              value: 'structured',
              label: t('simpleEntry.structured'),
              icon: (color) => <Icon name="mci/pencil-ruler" size={18} color={color} />,
              disabled,
            },
          ]}
        />
      )}
    </>
  );
}

const column = { width: '100%', maxWidth: 560, alignSelf: 'center', gap: 16 } as const;

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { ...column, padding: 16 },
  embedded: column,
  footer: { ...column, gap: 8, paddingHorizontal: 16, paddingVertical: 12 },
  words: { flex: 1 },
  sport: { minHeight: 56, gap: 12, paddingHorizontal: 16, borderRadius: 16 },
  notes: { gap: 16, padding: 16, borderRadius: 20 },
  wide: { alignSelf: 'stretch' },
});
