/*
 * Draws a sheet that asks for a feeling and an effort and hands both to the caller in one answer.
 * The stored values come in as props, and only what the user touches is kept in state and laid
 * over them, so the two rows always draw the merged answer. Saving passes that answer on and
 * closes the sheet once the promise is fulfilled; after a failure the sheet stays open with the
 * choices in it.
 */
import { useContext, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSSlider } from '#/design/controls/DSSlider';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { ScreenInFront } from '#/design/sheets/modalTurns';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import {
  WORKOUT_FEELING_EMOJIS,
  WORKOUT_FEELING_LABEL_KEYS,
  WORKOUT_RPE_MAX,
  WORKOUT_RPE_MIN,
  type WorkoutFeeling,
} from '#/workout-model/outcomes/feeling';

interface WorkoutFeelingModalProps {
  /**
   * Whether the caller wants the question asked; it is drawn only while its screen is also in
   * front.
   */
  visible: boolean;
  /**
   * Counted from 1, or null when there is no answer. The same goes for the effort, except that 0
   * is an answer there.
   */
  initialFeeling: number | null;
  initialRpe: number | null;
  /**
   * Set by the caller while the answer is on its way; the modal doesn't track its own promise.
   */
  saving?: boolean;
  /**
   * Called by the first button, by the sheet itself and after an answer was stored.
   */
  onClose: () => void;
  /** Fails when the answer was not stored. */
  onSave: (answer: WorkoutFeeling) => Promise<unknown>;
}

/** Asks how a workout felt and how hard it was. Every opening begins with what is stored. */
export function WorkoutFeelingModal(props: WorkoutFeelingModalProps) {
  // Renamed to the field names of the answer, so that the spread below can lay the choices over
  // them.
  const { initialFeeling: feeling, initialRpe: rpe, saving = false } = props;
  // It comes by itself, perhaps under a finger that opens another screen: then it waits for its own.
  const inFront = useContext(ScreenInFront);
  const visible = props.visible && inFront;
  // Holds only the fields that were touched. A field set to null still wins over the stored one:
  // with a stored feeling of 4, a tap on the fourth face takes it back, and the answer holds null
  // instead of 4.
  const [chosen, setChosen] = useState<Partial<WorkoutFeeling>>({});
  // The prop as it was at the last render, kept to notice an opening.
  const [wanted, setWanted] = useState(props.visible);
  // Compares the caller's prop and not the combined value, so that a screen which comes in front
  // for a while doesn't count as a new opening and wipe the choices. Setting state during render
  // makes React render again at once, before old choices can be painted; storing the prop first in
  // the branch ends the repetition.
  if (props.visible !== wanted) {
    setWanted(props.visible);
    if (props.visible) setChosen({});
  }
  // What is stored may become known only now.
  const answer = { feeling, rpe, ...chosen };
  // Whoever reports the failure also says so; the answer stays.
  const save = () => props.onSave(answer).then(props.onClose, () => undefined);

  // Both rows add to the choices through an updater, so that a change to one keeps the other.
  // While saving, the rows and the first button are disabled and the second shows that it is
  // loading.
  return (
    <DSBottomSheet
      visible={visible}
      onClose={props.onClose}
      title={t('native.nbedc58cb087c')}
      subtitle={t('native.n2df24d5d946e')}
      footer={
        <>
          <DSButton
            variant="ghost"
            label={t('native.nfa7af603d430')}
            disabled={saving}
            onPress={props.onClose}
            style={styles.button}
          />
          <DSButton
            label={t(saving ? 'native.na143258455bb' : 'native.n8cfe257aece4')}
            loading={saving}
            onPress={save}
            style={styles.button}
          />
        </>
      }
    >
      <Heading style={styles.heading}>{t('native.n1aae0cd19a54')}</Heading>
      <FeelingRow
        chosen={answer.feeling}
        disabled={saving}
        onChoose={(next) => setChosen((before) => ({ ...before, feeling: next }))}
      />
      <Divider />
      <Heading style={styles.heading}>{t('native.n6dcfe80a964d')}</Heading>
      <EffortCard
        rpe={answer.rpe}
        disabled={saving}
        onChange={(next) => setChosen((before) => ({ ...before, rpe: next }))}
      />
    </DSBottomSheet>
  );
}

function Divider() {
  const theme = useXeltoTheme();
  return <View style={[styles.divider, { backgroundColor: theme.hairline }]} />;
}

interface FeelingRowProps {
  chosen: number | null;
  disabled: boolean;
  /**
   * Gets null when the chosen face is pressed again.
   */
  onChoose: (feeling: number | null) => void;
}

/**
 * A group of radio buttons, with the difference that a second press on the chosen one clears it.
 */
function FeelingRow({ chosen, disabled, onChoose }: FeelingRowProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  return (
    <View accessibilityRole="radiogroup" style={[styles.feelings, row]}>
      {WORKOUT_FEELING_EMOJIS.map((emoji, index) => {
        // Feelings begin at 1 while the lists begin at 0: the third face stands for 3.
        const feeling = index + 1;
        const isChosen = feeling === chosen;
        // Faces and labels are matched by position, so both lists must keep the same order. A face
        // without a key is drawn without words.
        const key = WORKOUT_FEELING_LABEL_KEYS[index];
        const label = key && t(key);
        return (
          <PressTarget
            key={emoji}
            accessibilityRole="radio"
            accessibilityLabel={label}
            checked={isChosen}
            disabled={disabled}
            onPress={() => onChoose(isChosen ? null : feeling)}
            style={styles.feeling}
          >
            <NeumorphicSurface
              variant={isChosen ? 'raisedSm' : 'inset'}
              radius={14}
              style={styles.face}
              innerStyle={[styles.faceContent, isChosen && styles.chosen]}
            >
              <Text style={styles.emoji}>{emoji}</Text>
              <DataText
                numberOfLines={2}
                style={[
                  styles.label,
                  { color: theme.text, fontFamily: isChosen ? theme.fontBold : theme.fontRegular },
                ]}
              >
                {label}
              </DataText>
            </NeumorphicSurface>
          </PressTarget>
        );
      })}
    </View>
  );
}

/** From easy to the most there is. */
const EFFORT_COLORS = ['#4A90D9', '#16A34A', '#FACC15', '#F97316', '#EF4444'] as const;
/**
 * Literal values rather than a range, because the text keys below are built from them and checked
 * by type.
 */
const EFFORTS = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10] as const;

interface EffortCardProps {
  /**
   * Null until there is an answer; 0 is a real one and must not be treated as missing.
   */
  rpe: number | null;
  disabled: boolean;
  /**
   * Takes numbers only: unlike a feeling, an effort can be changed but not taken back.
   */
  onChange: (rpe: number) => void;
}

/**
 * Shows the effort three ways: as a number, in words and on the slider. The slider needs a number,
 * so without an answer it rests at the minimum while the badge and the spoken value say that there
 * is none.
 */
function EffortCard({ rpe, disabled, onChange }: EffortCardProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  // Undefined for null and for a stored value that is not a whole step. With 7.5 the badge and the
  // slider still say 7.5, but the title is missing and the general text stands in for the
  // description.
  const effort = EFFORTS.find((each) => each === rpe);
  const title = effort === undefined ? MISSING : t(`workoutDetail.feeling.rpe.${effort}.title`);
  // The numbers under the slider are hidden from screen readers, which get the value from the
  // slider itself.
  return (
    <NeumorphicSurface variant="inset" entrance radius={18} innerStyle={styles.effort}>
      <View style={[styles.effortHead, row]}>
        <View style={[styles.badge, { backgroundColor: theme.control }]}>
          <DataText style={[styles.badgeText, { color: theme.text }]}>{rpe ?? MISSING}</DataText>
        </View>
        <View style={styles.effortWords}>
          <DataText style={[styles.effortTitle, { color: theme.text, fontFamily: theme.fontBold }]}>
            {title}
          </DataText>
          <DataText style={[styles.effortText, { color: theme.textMuted }]}>
            {t(
              effort === undefined
                ? 'workoutDetail.feeling.rpeTitle'
                : `workoutDetail.feeling.rpe.${effort}.description`,
            )}
          </DataText>
        </View>
      </View>
      <DSSlider
        surface="flat"
        smooth
        accessibilityLabel={t('native.n6dcfe80a964d')}
        minimumValue={WORKOUT_RPE_MIN}
        maximumValue={WORKOUT_RPE_MAX}
        value={rpe ?? WORKOUT_RPE_MIN}
        valueText={effort === undefined ? String(rpe ?? MISSING) : `${effort}, ${title}`}
        accentColor={brandAction.background}
        scaleColors={EFFORT_COLORS}
        disabled={disabled}
        onValueChange={onChange}
      />
      <View aria-hidden style={styles.ticks}>
        {EFFORTS.map((value) => (
          <DataText key={value} numberOfLines={1} style={[styles.tick, { color: theme.textMuted }]}>
            {value}
          </DataText>
        ))}
      </View>
    </NeumorphicSurface>
  );
}

/**
 * Every face has a border of 2 that is transparent until it is chosen, so choosing changes a
 * colour and moves nothing. The description keeps room for two lines of 17, hence 34, and the
 * slider below doesn't jump between short and long texts.
 */
const styles = StyleSheet.create({
  button: { flex: 1 },
  heading: { marginTop: 8, marginBottom: 10, fontSize: 14 },
  divider: { height: 1, marginVertical: 14 },
  feelings: { gap: 6 },
  feeling: { flex: 1, minWidth: 0, alignItems: 'stretch' },
  face: { flex: 1 },
  chosen: { borderColor: brandAction.background },
  faceContent: {
    flex: 1,
    alignItems: 'center',
    gap: 4,
    paddingVertical: 8,
    paddingHorizontal: 2,
    borderWidth: 2,
    borderColor: 'transparent',
  },
  emoji: { fontSize: 24, lineHeight: 30 },
  label: { fontSize: 10, lineHeight: 14, textAlign: 'center' },
  effort: { padding: 12 },
  effortHead: { alignItems: 'center', gap: 12 },
  badge: {
    minWidth: 44,
    height: 44,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
  },
  badgeText: { fontSize: 20, fontWeight: '700' },
  effortWords: { flex: 1, minWidth: 0, gap: 2 },
  effortTitle: { fontSize: 13 },
  effortText: { fontSize: 11, lineHeight: 17, minHeight: 34 },
  /** Under the middle of the thumb at each value, and wide enough for large letters. */
  ticks: { flexDirection: 'row', justifyContent: 'space-between' },
  tick: { width: 24, fontSize: 10, textAlign: 'center' },
});
