/*
 * A dialog for choosing how the length and the intensity of a workout's steps are measured. It
 * holds no settings of its own: each choice is merged into the `settings` prop and handed to
 * `onChange`, and the marked tile moves only when the parent renders again with the new object.
 * Both groups of tiles come from one generic radio group, fed by the constant tables below.
 * Confirming and cancelling carry no data, so by then the parent has already been given every
 * choice that was made.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ModalBase } from '#/design/sheets/ModalBase';
import { SheetCross } from '#/design/sheets/SheetCross';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { workoutEditorTheme } from '../editorTheme';
import type { WorkoutSettings } from '../formPieces';

interface WorkoutBuilderSetupModalProps {
  visible: boolean;
  settings: WorkoutSettings;
  /**
   * Gets the whole settings object at each press of a tile, not only when the dialog is confirmed.
   */
  onChange: (settings: WorkoutSettings) => void;
  onConfirm: () => void;
  /**
   * Reached in three ways: the cross, the ghost button and the close request of the modal itself.
   */
  onCancel: () => void;
  /** The workout has its settings already. */
  confirmed: boolean;
}

/**
 * Each entry pairs a settings value with a text key. The keys are translated while rendering,
 * since a text made here would be fixed once, when the module loads. `as const` keeps the values
 * as literal types, so `Choices` can infer them and `onChoose` gets 'duration' or 'distance'
 * instead of any string.
 */
const lengths = [
  ['duration', 'native.n9699c34220a4'],
  ['distance', 'native.n53e4b74e582d'],
] as const;

const metrics = [
  ['percentOfFtp', 'builder.setup.ftp'],
  ['percentOfMaxHr', 'builder.setup.maxHr'],
  ['percentOfLTHR', 'builder.setup.ltHr'],
  ['percentOfThresholdSpeed', 'builder.setup.speed'],
] as const;

/** How the steps of a workout are measured. Every choice leads back to ranges. */
export function WorkoutBuilderSetupModal({
  visible,
  settings,
  onChange,
  onConfirm,
  onCancel,
  confirmed,
}: WorkoutBuilderSetupModalProps) {
  useLocale();
  const theme = useXeltoTheme();
  // The hook renders the dialog again when the window turns or is resized, so both limits of the
  // card stay current. A window 390 wide gives a card of 358, one 1024 wide stops at 440. At a
  // height of 800 the card ends at 720, and its content scrolls.
  const window = useWindowDimensions();
  // The order of the spread matters: the choice replaces its old value, and the range entry comes
  // last so that no choice can override it. Choosing 'distance' keeps the intensity metric as it
  // was, but still sets the target to 'range'.
  const choose = (choice: Partial<WorkoutSettings>) =>
    onChange({ ...settings, ...choice, primaryIntensityTargetOrRange: 'range' });
  return (
    <ModalBase visible={visible} animationType="fade" closeLabel={null} onRequestClose={onCancel}>
      <DSGlassSurface
        modal
        style={[
          styles.card,
          { backgroundColor: theme.surfaceRaised, maxHeight: 0.9 * window.height },
          { width: Math.min(440, window.width - 32) },
        ]}
      >
        <FormScrollView bounces={false} contentContainerStyle={styles.content}>
          <Row style={styles.head}>
            <Heading style={styles.title}>{t('builder.setup.title')}</Heading>
            <SheetCross onClose={onCancel} />
          </Row>
          <DataText kind="medium" tone="muted">
            {t('builder.setup.intro')}
          </DataText>
          <Choices
            title={t('builder.setup.length')}
            choices={lengths}
            value={settings.primaryLengthMetric}
            onChoose={(primaryLengthMetric) => choose({ primaryLengthMetric })}
          />
          <Choices
            title={t('builder.setup.intensity')}
            choices={metrics}
            value={settings.primaryIntensityMetric}
            onChoose={(primaryIntensityMetric) => choose({ primaryIntensityMetric })}
          />
          <Row style={styles.buttons}>
            <DSButton
              variant="ghost"
              shape="rectangular"
              label={t('native.n8d4525dba8b6')}
              onPress={onCancel}
            />
            <DSButton
              shape="rectangular"
              label={t(confirmed ? 'native.n8cfe257aece4' : 'builder.setup.confirm')}
              onPress={onConfirm}
              style={styles.confirm}
            />
          </Row>
        </FormScrollView>
      </DSGlassSurface>
    </ModalBase>
  );
}

interface ChoicesProps<Value extends string> {
  title: string;
  choices: readonly (readonly [value: Value, key: TextKey])[];
  /**
   * Wider than `Value` on purpose of the types: a string that isn't among the choices is accepted,
   * and then no tile is marked.
   */
  value: string;
  onChoose: (value: Value) => void;
}

function Choices<Value extends string>({ title, choices, value, onChoose }: ChoicesProps<Value>) {
  const theme = workoutEditorTheme(useXeltoTheme());
  const { row } = useAppLayout();
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={title} style={styles.group}>
      <DataText style={{ color: theme.text, fontFamily: theme.fontBold }}>{title}</DataText>
      <View style={[row, styles.tiles]}>
        {choices.map(([choice, key]) => {
          // Worked out at each render from `value`, so the tiles can't disagree with the settings.
          // The press handler doesn't look at it: pressing the marked tile calls `onChoose` again.
          const chosen = choice === value;
          return (
            <PressTarget
              key={choice}
              accessibilityRole="radio"
              accessibilityLabel={t(key)}
              checked={chosen}
              onPress={() => onChoose(choice)}
              style={[
                styles.tile,
                { borderColor: chosen ? theme.accentBorder : theme.hairline },
                chosen && { backgroundColor: theme.accentSoft },
              ]}
            >
              <DataText style={[styles.label, { color: chosen ? theme.accentText : theme.text }]}>
                {t(key)}
              </DataText>
            </PressTarget>
          );
        })}
      </View>
    </View>
  );
}

/**
 * A tile starts at 45% of the width and grows: two fit in a line with their gap and a third wraps,
 * so the four metrics stand two by two.
 */
const styles = StyleSheet.create({
  card: { borderRadius: 24, overflow: 'hidden' },
  content: { gap: 16, padding: 20 },
  head: { justifyContent: 'space-between' },
  title: { fontSize: 18, lineHeight: 28 },
  group: { gap: 8 },
  tiles: { flexWrap: 'wrap', gap: 8 },
  tile: {
    flexGrow: 1,
    flexBasis: '45%',
    minHeight: 56,
    paddingHorizontal: 10,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  label: { fontSize: 13, lineHeight: 20, textAlign: 'center' },
  buttons: { gap: 12 },
  confirm: { flex: 1 },
});
