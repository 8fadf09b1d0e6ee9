/*
 * Shows the form for one race in a bottom sheet and hands what is typed to `useRaceForm`, which
 * holds the draft and does the saving and deleting. The outer component decides when a fresh form
 * begins, by changing the key of the inner one. Inside, the fields for name, priority, date and
 * sport are controlled: each reports a change to the draft and shows what comes back. A busy form
 * locks its fields, while the button that closes the sheet stays usable.
 */
import { type ReactNode, useContext, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { sportTypeDisplayLabel } from '#/backend/catalogues/sports';
import { formatDateForApi, isoToJalaliPicker } from '#/charts/render/kit/pickerDates';
import { XeltoNeumorphicDatePicker } from '#/design/calendar/XeltoNeumorphicDatePicker';
import { DSButton } from '#/design/controls/DSButton';
import { DSFilterChip } from '#/design/controls/DSFilterChip';
import { DSInput } from '#/design/controls/DSInput';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ModalBase } from '#/design/sheets/ModalBase';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { NeuInsetWell } from '#/design/surfaces/NeuInsetWell';
import { NeuRaisedSurface } from '#/design/surfaces/NeuRaisedSurface';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { Unsaved } from '#/design/text/unsavedInput';
import { useXeltoTheme } from '#/design/theme/provider';
import { useWordTone } from '#/design/theme/wordTone';
import { formatDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { RACE_PRIORITY_OPTIONS, type RacePriority } from './priorities';
import { shownSport } from './raceDraft';
import { type RaceFormProps, useRaceForm } from './useRaceForm';

interface AtpEventModalProps extends RaceFormProps {
  /**
   * While this is false, changes of the `event` prop are ignored and the sheet keeps the race it
   * showed last.
   */
  visible: boolean;
  /** A picked date has to lie between them. */
  minDateISO: string;
  maxDateISO: string;
}

/** The sheet in which a race of the season is added, changed or deleted. */
export function AtpEventModal({ visible, ...form }: AtpEventModalProps) {
  // Follows the window, so the sheet's limit of 90% of the height adapts when the device is
  // turned.
  const { height } = useWindowDimensions();
  // What was typed belongs to one opening, and stays while the sheet slides away.
  const [opening, setOpening] = useState({ visible, event: form.event, count: 0 });
  // A parent may clear its event in the same step that hides the sheet; the remembered one keeps
  // the form from turning into an empty one during the slide.
  const event = visible ? form.event : opening.event;
  // Setting state while rendering makes React render again before it goes on to the children, so
  // no form with the wrong key appears. The new state makes this condition false, which ends the
  // repetition. Races are compared by id, so a reloaded copy of the same race doesn't discard what
  // was typed.
  if (opening.visible !== visible || opening.event?.id !== event?.id) {
    // Only a visible sheet raises the count. Opening takes it from 0 to 1, closing leaves it at 1,
    // and opening the same race again makes it 2, which mounts a new form with a new draft.
    // Another race given to an open sheet raises it too.
    setOpening({ visible, event, count: opening.count + Number(visible) });
  }
  return (
    <ModalBase
      avoidKeyboard
      presentation="bottom-sheet"
      animationType="slide"
      scrimColor="rgba(0,0,0,0.55)"
      visible={visible}
      onRequestClose={form.onClose}
      style={[styles.frame, { maxHeight: height * 0.9 }]}
    >
      <NeuRaisedSurface variant="raisedSm" radius={20} style={styles.sheet}>
        <RaceForm key={opening.count} {...form} event={event} />
      </NeuRaisedSurface>
    </ModalBase>
  );
}

/**
 * Must be mounted anew for each opening, since its draft lives in the hook's state; the key given
 * by the parent sees to that.
 */
function RaceForm(props: Omit<AtpEventModalProps, 'visible'>) {
  const theme = useXeltoTheme();
  const { height } = useWindowDimensions();
  // The context is null without a provider around it, hence the 0. The buttons then keep 2% of the
  // window height below them: 16 at a height of 800, whereas an inset of 34 would win over that.
  const bottomInset = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  const form = useRaceForm(props);
  // `askToDelete` is a flag as well as a handler: when it is there, the title changes and the
  // delete button appears. `deleting` tells the two kinds of busy apart, so that the save button
  // doesn't spin during a deletion.
  const { draft, change, busy, deleting, askToDelete } = form;
  return (
    <View style={styles.form}>
      <Unsaved when={form.changed && !busy} />
      <Heading style={[styles.title, { color: theme.text }]}>
        {t(askToDelete ? 'native.ne733532883f2' : 'native.n7a6c34f8f584')}
      </Heading>
      <FormScrollView
        bounces={false}
        showsVerticalScrollIndicator={false}
        style={styles.body}
        contentContainerStyle={styles.content}
      >
        <DSInput
          label={t('native.n69c1e5b1fe20')}
          placeholder={t('native.nb2df96b63dad')}
          value={draft.name}
          editable={!busy}
          onChangeText={(name) => change({ name })}
        />
        <Labelled label={t('native.nef621ef609a9')}>
          <Row accessibilityRole="radiogroup" style={styles.priorities}>
            {RACE_PRIORITY_OPTIONS.map((option) => (
              <PriorityChip
                key={option.code}
                option={option}
                chosen={option.value === draft.priority}
                disabled={busy}
                onPress={() => change({ priority: option.value })}
              />
            ))}
          </Row>
        </Labelled>
        <Labelled label={t('native.n3269d1b67747')}>
          <RaceDate
            {...props}
            date={draft.date}
            disabled={busy}
            onChange={(date) => change({ date })}
          />
        </Labelled>
        <SportChoice {...form} onChange={(sportId) => change({ sportId })} />
        {askToDelete && (
          <DSButton
            variant="danger"
            label={deleting ? '…' : t('native.n5b4f1b666b2c')}
            accessibilityLabel={t('native.n5b4f1b666b2c')}
            disabled={busy}
            onPress={askToDelete}
            style={styles.wide}
          />
        )}
      </FormScrollView>
      <Row style={[styles.buttons, { paddingBottom: Math.max(bottomInset, height * 0.02) }]}>
        <DSButton
          variant="ghost"
          label={t('native.nfa7af603d430')}
          onPress={props.onClose}
          style={styles.half}
        />
        <DSButton
          label={t('native.n8cfe257aece4')}
          loading={busy && !deleting}
          disabled={!form.canSave}
          onPress={form.save}
          style={styles.half}
        />
      </Row>
    </View>
  );
}

function Labelled({ label, children }: { label: string; children: ReactNode }) {
  const theme = useXeltoTheme();
  return (
    <View style={styles.labelled}>
      <DataText style={[styles.label, { color: theme.textMuted, fontFamily: theme.fontBold }]}>
        {label}
      </DataText>
      {children}
    </View>
  );
}

interface PriorityChipProps {
  option: RacePriority;
  chosen: boolean;
  disabled: boolean;
  onPress: () => void;
}

/**
 * Acts as one radio of a group: it holds no choice itself and shows the one that the draft gives
 * it.
 */
function PriorityChip({ option, chosen, disabled, onPress }: PriorityChipProps) {
  const theme = useXeltoTheme();
  const tone = useWordTone();
  const { code, color, label } = option;
  // The tint follows the background below: the suffix `22` is an alpha of 34 / 255, about 0.13.
  // Change both together, and keep the colours in the six-digit hex form, or the suffix no longer
  // reads as alpha.
  const word = tone(color, { tint: chosen ? 0.13 : 0 });
  return (
    <PressTarget
      accessibilityRole="radio"
      accessibilityLabel={`${code} ${label}`}
      checked={chosen}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.priority,
        {
          borderColor: chosen ? color : theme.hairline,
          backgroundColor: chosen ? `${color}22` : theme.control,
        },
        disabled && styles.disabled,
      ]}
    >
      <DataText style={[styles.code, { color: word, fontFamily: theme.fontBold }]}>{code}</DataText>
      <DataText style={[styles.codeLabel, { color: theme.textMuted }]}>{label}</DataText>
    </PressTarget>
  );
}

interface RaceDateProps extends Pick<AtpEventModalProps, 'minDateISO' | 'maxDateISO'> {
  date: string;
  disabled: boolean;
  onChange: (date: string) => void;
}

/**
 * Keeps only whether the picker is open; the date itself stays in the draft. The picker works with
 * another calendar than the draft, so dates are converted on the way in and on the way out.
 */
function RaceDate({ date, disabled, minDateISO, maxDateISO, onChange }: RaceDateProps) {
  const theme = useXeltoTheme();
  const [open, setOpen] = useState(false);
  const label = formatDay(date);
  const confirm = (picked: string) => {
    // Closes the picker for a refused date too; the field then goes on showing the earlier one.
    setOpen(false);
    const day = formatDateForApi(picked);
    // Compares text, which gives the order of the days as long as all three are written as
    // YYYY-MM-DD. Both limits are allowed: with a minimum of 2026-03-07 that day passes and
    // 2026-03-06 is refused.
    if (day >= minDateISO && day <= maxDateISO) onChange(day);
    else {
      const [text1, text2] = [t('native.ne4927b65d3f9'), t('native.n318599c52d07')];
      Toaster({ type: 'error', text1, text2 });
    }
  };
  return (
    <>
      <PressTarget
        accessibilityLabel={`${t('native.n3269d1b67747')} ${label}`}
        disabled={disabled}
        onPress={() => setOpen(true)}
        style={[styles.dateTarget, disabled && styles.disabled]}
      >
        <NeuInsetWell variant="sm" radius={12} style={styles.wide}>
          <Row style={styles.date}>
            <DataText calendar style={[styles.dateText, { color: theme.text }]}>
              {label}
            </DataText>
            <Icon name="ion/chevron-down" size={16} color={theme.textSubtle} />
          </Row>
        </NeuInsetWell>
      </PressTarget>
      <XeltoNeumorphicDatePicker
        visible={open}
        value={isoToJalaliPicker(date)}
        minYear={1400}
        maxYear={1415}
        onConfirm={confirm}
        onRequestClose={() => setOpen(false)}
      />
    </>
  );
}

interface SportChoiceProps
  extends Pick<ReturnType<typeof useRaceForm>, 'sports' | 'sportId' | 'busy'> {
  onChange: (id: number) => void;
}

/**
 * Shows one row for the main sports and a second one for the branches of the chosen sport, though
 * the draft keeps a single id for both.
 */
function SportChoice({ sports, sportId, busy, onChange }: SportChoiceProps) {
  const theme = useXeltoTheme();
  const label = t('native.n0b49eedf2f87');
  // Until the list is there, a line of text stands in for the chips, under the same label.
  if (!sports) {
    return (
      <Labelled label={label}>
        <DataText style={{ color: theme.textSubtle }}>{t('native.nb20cf7e4de8f')}</DataText>
      </Labelled>
    );
  }
  // Splits the single id into the chip to mark in each row.
  const { parent, sub } = shownSport(sports, sportId);
  const branches = parent?.child ?? [];
  // Serves both rows and tells them apart by the identity of the list, so the first row must be
  // given `sports` itself, not a copy. A main sport with branches passes on the id of its first
  // branch: for sport 1 with branches 11 and 12, a press gives 11. Without branches it gives 1.
  const chips = (list: typeof sports, chosen: number | undefined) => (
    <Row accessibilityRole="radiogroup" style={styles.sports}>
      {list.map((sport) => (
        <DSFilterChip
          key={sport.id}
          accessibilityRole="radio"
          label={sportTypeDisplayLabel(sport)}
          active={sport.id === chosen}
          disabled={busy}
          onPress={() => onChange(list === sports ? (sport.child?.[0]?.id ?? sport.id) : sport.id)}
        />
      ))}
    </Row>
  );
  return (
    <>
      <Labelled label={label}>{chips(sports, parent?.id)}</Labelled>
      {branches.length > 0 && (
        <Labelled label={t('native.n24a462237ddc')}>{chips(branches, sub?.id)}</Labelled>
      )}
    </>
  );
}

/**
 * The sheet, form and body all have to be able to shrink; under the frame's height limit this
 * makes the fields scroll while the title and buttons stay in view.
 */
const styles = StyleSheet.create({
  frame: { overflow: 'visible' },
  sheet: { flexShrink: 1, borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
  form: { flexShrink: 1 },
  title: { paddingHorizontal: 20, paddingTop: 16, paddingBottom: 6, fontSize: 17 },
  body: { flexGrow: 0, flexShrink: 1 },
  content: { gap: 12, paddingHorizontal: 20, paddingVertical: 8 },
  labelled: { gap: 6 },
  label: { fontSize: 13 },
  priorities: { gap: 8 },
  priority: { flex: 1, paddingVertical: 8, borderWidth: 1, borderRadius: 12 },
  code: { fontSize: 18, textAlign: 'center' },
  codeLabel: { fontSize: 12, textAlign: 'center' },
  // As the chips of the sports.
  disabled: { opacity: 0.45 },
  dateTarget: { alignItems: 'stretch', borderRadius: 12 },
  date: { minHeight: 44, paddingHorizontal: 14, gap: 8 },
  dateText: { flex: 1, fontSize: 14 },
  sports: { flexWrap: 'wrap', gap: 8 },
  wide: { alignSelf: 'stretch' },
  buttons: { gap: 10, paddingHorizontal: 20, paddingTop: 8 },
  half: { flex: 1 },
});
