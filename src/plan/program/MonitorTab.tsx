/*
 * Shows the selected week's load, with a way to edit its target, and a card of fitness figures
 * that folds open. Both cards read from the shared program. The target's text while editing lives
 * there too: it is undefined when the editor is closed, and each keystroke goes to the program and
 * comes back as a prop.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Action } from '#/design/feature/Action';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { DataTextInput } from '#/design/text/DataTextInput';
import { Icon } from '#/design/text/Icon';
import { xeltoFonts } from '#/design/theme/tokens';
import { formatMeasure } from '#/locale/formatMeasure';
import { compactDayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { AtpLoadComparison } from './AtpLoadComparison';
import { named, planText } from './loadTexts';
import type { Program } from './useProgram';

interface MonitorTabProps {
  program: Program;
  /**
   * Comes from the plan itself and not from the program; null when the plan has none.
   */
  ctlTarget: number | null;
}

/** How the selected week goes, and where the plan leads. */
export const MonitorTab = ({ program, ctlTarget }: MonitorTabProps) => (
  <>
    <WeekLoadCard program={program} />
    <FitnessCard program={program} ctlTarget={ctlTarget} />
  </>
);

/**
 * Stays on screen when loading has failed: the message is added, and the planned target can still
 * be read and edited.
 */
function WeekLoadCard({ program }: { program: Program }) {
  // actualKnown tells a load that hasn't been read from one that is truly zero, so it is asked
  // before any actual figure is shown.
  const { selected, actualKnown, load } = program;
  // The actual load is withheld as null for a future week, even if the number there is 0, since a
  // zero would read as a week without training. The editor is tested against undefined because an
  // emptied field holds '', which must keep it open. The note on missing loads needs a count above
  // 0, so a week with 2 of them shows the note with count 2.
  return (
    <Card>
      <Row style={styles.head}>
        <View style={styles.title}>
          <Copy title>{planText('weekLoad')}</Copy>
        </View>
        <Action label={planText('refresh')} onPress={program.refresh} />
      </Row>
      {program.loadFailed && <Copy muted>{planText('loadFailed')}</Copy>}
      {selected && (
        <AtpLoadComparison
          compact
          target={selected.target}
          actual={actualKnown && !selected.future ? selected.actual : null}
          onEdit={load.open}
          editor={load.text !== undefined && <LoadEditor program={program} text={load.text} />}
        />
      )}
      {actualKnown && selected !== undefined && selected.missingActual > 0 && (
        <Copy muted>{planText('missingActual', { count: selected.missingActual })}</Copy>
      )}
    </Card>
  );
}

/**
 * The text arrives as its own prop because the caller has already ruled out undefined, which this
 * component's type then needn't allow for.
 */
function LoadEditor({ program, text }: { program: Program; text: string }) {
  const colors = useFeatureColors();
  const { busy, load } = program;
  // While a save runs, the field and both buttons are locked, so the text can't drift away from
  // what is being sent. Saving also needs load.changed, so it is disabled when the editor has just
  // been opened. The field takes focus with its text selected, and typing replaces the old target
  // at once.
  return (
    <View style={styles.editor}>
      <DataTextInput
        autoFocus
        selectTextOnFocus
        keyboardType="numeric"
        accessibilityLabel={planText('editTarget')}
        editable={!busy}
        value={text}
        onChangeText={load.type}
        style={[
          styles.input,
          { backgroundColor: colors.field, borderColor: colors.border, color: colors.text },
        ]}
      />
      <Row style={styles.buttons}>
        <Action
          main
          label={planText('save')}
          disabled={busy || !load.changed}
          onPress={load.save}
        />
        <Action label={t('common.cancel')} disabled={busy} onPress={load.close} />
      </Row>
    </View>
  );
}

/**
 * The figures can be absent one by one: fitness may not be there yet while the projection or the
 * target is, and each is formatted on its own.
 */
function FitnessCard({ program, ctlTarget }: MonitorTabProps) {
  const { muted, text } = useFeatureColors();
  const { row } = useAppLayout();
  // Local state, so the card is folded again after a visit to another tab, which unmounts it.
  const [open, setOpen] = useState(false);
  const { fitness } = program;
  // The const assertion keeps each name a literal, which lets it serve as a text key for planText
  // and as a React key below.
  const figures = [
    ['ctlActual', fitness?.ctl],
    ['ctlProjected', program.projected],
    ['ctlTarget', ctlTarget],
  ] as const;
  // The toggle tells screen readers whether it is expanded, as the chevron does for the eye. The
  // date line needs fitness, because the day shown is the day of that reading.
  return (
    <Card>
      <PressTarget
        accessibilityLabel={planText('ctl')}
        expanded={open}
        onPress={() => setOpen(!open)}
        style={[styles.toggle, row]}
      >
        <DataText style={[styles.toggleTitle, { color: text }]}>{planText('ctl')}</DataText>
        <Icon name={open ? 'ion/chevron-up' : 'ion/chevron-down'} size={18} color={muted} />
      </PressTarget>
      {open && (
        <>
          <Row style={styles.figures}>
            {figures.map(([name, value]) => (
              <View key={name} style={styles.figure}>
                <DataText style={[styles.figureLabel, { color: muted }]}>{planText(name)}</DataText>
                <DataText style={[styles.value, { color: text }]}>{formatMeasure(value)}</DataText>
              </View>
            ))}
          </Row>
          <Copy muted>{planText('projectionNote')}</Copy>
          {fitness && <Copy muted>{named('dataDate', compactDayText(fitness.day))}</Copy>}
        </>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  head: { gap: 10 },
  title: { flex: 1 },
  editor: { gap: 8 },
  input: {
    minHeight: 44,
    borderWidth: 1,
    borderRadius: 12,
    fontFamily: xeltoFonts.bold,
    fontSize: 18,
    textAlign: 'center',
  },
  buttons: { flexWrap: 'wrap', gap: 6 },
  toggle: { minHeight: 44, justifyContent: 'space-between', gap: 10 },
  toggleTitle: { flex: 1, fontFamily: xeltoFonts.bold, fontSize: 16, lineHeight: 27 },
  figures: { alignItems: 'flex-end', gap: 10 },
  figure: { flex: 1 },
  figureLabel: { fontSize: 11, lineHeight: 18 },
  value: { fontFamily: xeltoFonts.bold, fontSize: 22, lineHeight: 30 },
});
