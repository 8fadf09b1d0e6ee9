import { useEffect, useId, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { fieldTextDirection } from '#/design/controls/FieldFrame';
import { NumberField } from '#/design/controls/NumberField';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { leftToRight, normalizeZoneInput } from '#/workout-model/digits';
import {
  emptyThresholdForm,
  isNumberInput,
  thresholdFields,
} from '#/workout-model/zones/thresholdForm';
import { type ZoneKind, zoneKinds } from '#/workout-model/zones/zoneKinds';
import type { CustomZoneMode, ZoneBounds } from './customBounds';
import {
  type CustomZoneEntry,
  customZonesBody,
  entryBounds,
  validateCustomZone,
} from './customZones';
import { ThresholdFields } from './ThresholdFields';
import type { ZoneEditorState } from './useZoneEditor';

/** With blanks at which no line ends. */
const DASH = '\u00A0–\u2060\u00A0';
const emptyZone = { label: '', minimum: '', maximum: '' };

const modes: readonly [CustomZoneMode, TextKey][] = [
  ['absolute', 'athleteSettings.trainingEditor.customInputAbsolute'],
  ['percent', 'athleteSettings.trainingEditor.customInputPercent'],
];

interface CustomZonesPanelProps {
  kind: ZoneKind;
  editor: ZoneEditorState;
  /** Told whether something stands here that isn't saved. */
  onTyped: (typed: boolean) => void;
}

/** Zones that are typed one by one, in place of calculated ones. Closed, it keeps its contents. */
export function CustomZonesPanel({ kind, editor, onTyped }: CustomZonesPanelProps) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  const [open, setOpen] = useState(false);
  const [form, setForm] = useState(emptyThresholdForm);
  const [mode, setMode] = useState<CustomZoneMode>('percent');
  const [zone, setZone] = useState(emptyZone);
  const [entries, setEntries] = useState<readonly CustomZoneEntry[]>([]);

  const typed = entries.length > 0 || Object.values({ ...zone, ...form }).some(Boolean);
  useEffect(() => onTyped(typed), [typed, onTyped]);

  const layout = useAppLayout();
  const direction = fieldTextDirection(isRtl);
  const title = t('athleteSettings.powerEditor.custom');
  const kindUnit = t(zoneKinds[kind].unit);
  const [threshold] = thresholdFields(kind);
  const inPercent = kind !== 'speed' && mode === 'percent';
  const unit = inPercent ? '%' : kindUnit;
  const bounds = entryBounds(kind, { ...zone, mode }, form);
  const hint = [styles.hint, direction, { color: theme.textMuted, fontFamily: theme.fontRegular }];
  const numbers = { color: theme.text, fontFamily: xeltoFonts.bold } as const;

  const add = () => {
    const fault = validateCustomZone(zone.label, zone.minimum, zone.maximum);
    if (fault || !bounds) {
      editor.setError(`athleteSettings.trainingEditor.${fault ?? 'customInputInvalid'}`);
      return;
    }
    setEntries([...entries, { ...zone, label: zone.label.trim(), mode }]);
    setZone(emptyZone);
    editor.setError('');
  };

  const save = async () => {
    const request = customZonesBody(kind, form, entries);
    if ('error' in request) {
      editor.setError(request.error);
    } else if (await editor.saveCustom(request.body)) {
      setEntries([]);
      setForm(emptyThresholdForm);
      setOpen(false);
    }
  };

  const newZone = t('athleteSettings.powerEditor.addZone');
  const newZoneId = useId();
  const boundField = (name: 'minimum' | 'maximum', label: string) => (
    <NumberField
      label={`${label} (${unit})`}
      accessibilityLabel={label}
      accessibilityHint={`${newZone}, ${unit}`}
      // Browsers know no hints.
      aria-describedby={newZoneId}
      value={zone[name]}
      containerStyle={styles.half}
      onChangeText={(typed) => {
        const text = normalizeZoneInput(typed);
        if (isNumberInput(text)) setZone({ ...zone, [name]: text });
      }}
    />
  );

  return (
    <View style={styles.panel}>
      <PressTarget
        accessibilityLabel={title}
        expanded={open}
        onPress={() => setOpen(!open)}
        style={[styles.toggle, layout.row]}
      >
        <DataText kind="title" bold>
          {title}
        </DataText>
        <Icon name={open ? 'ion/chevron-up' : 'ion/chevron-down'} size={18} color={theme.text} />
      </PressTarget>
      {open && (
        <>
          <ThresholdFields
            fields={thresholdFields(kind)}
            form={form}
            onChange={setForm}
            unit={kind === 'speed' ? undefined : kindUnit}
            group={title}
            locked={editor.locked}
          />
          {kind === 'speed' ? (
            <DataText style={hint}>{t('athleteSettings.trainingEditor.speedCustomHint')}</DataText>
          ) : (
            <>
              <DataText style={hint}>
                {t('athleteSettings.trainingEditor.customInputMode')}
              </DataText>
              <Row style={styles.row}>
                {modes.map(([value, label]) => (
                  <DSButton
                    key={value}
                    size="sm"
                    variant={mode === value ? 'primary' : 'neutral'}
                    selected={mode === value}
                    label={t(label)}
                    disabled={editor.locked}
                    onPress={() => setMode(value)}
                    style={styles.half}
                  />
                ))}
              </Row>
              <DataText style={hint}>
                {[
                  t('athleteSettings.trainingEditor.customInputHintPrefix'),
                  threshold && t(threshold.label),
                  t('athleteSettings.trainingEditor.customInputHintSuffix'),
                ].join('')}
              </DataText>
            </>
          )}
          <Heading id={newZoneId} kind="title" style={direction}>
            {newZone}
          </Heading>
          <DSInput
            label={t('athleteSettings.powerEditor.zoneName')}
            value={zone.label}
            onChangeText={(label) => setZone({ ...zone, label })}
          />
          <Row style={[styles.row, styles.bounds]}>
            {boundField('minimum', t('athleteSettings.powerEditor.min'))}
            {boundField('maximum', t('athleteSettings.powerEditor.max'))}
          </Row>
          {inPercent && bounds && (
            <DataText live style={[styles.preview, numbers]}>
              {rangeText(bounds, kindUnit)}
            </DataText>
          )}
          <DSButton
            variant="neutral"
            label={t('athleteSettings.powerEditor.add')}
            disabled={editor.locked}
            onPress={add}
            style={styles.wide}
          />
          {entries.map((entry, index) => {
            const text = entryText(kind, entry, entryBounds(kind, entry, form), kindUnit);
            return (
              // biome-ignore lint/suspicious/noArrayIndexKey: two zones may be the same
              <Row key={index} style={styles.row}>
                <DataText style={[styles.entry, direction, { color: theme.text }]}>{text}</DataText>
                <PressTarget
                  accessibilityLabel={`${t('athleteSettings.powerEditor.zoneName')} ${index + 1} ×`}
                  value={text}
                  onPress={() => setEntries(entries.filter((_, place) => place !== index))}
                >
                  <Icon name="ion/close" size={18} color={theme.textSubtle} />
                </PressTarget>
              </Row>
            );
          })}
          <DSButton
            label={t(`athleteSettings.powerEditor.${editor.busy ? 'saving' : 'saveCustom'}`)}
            disabled={editor.locked || entries.length === 0}
            onPress={save}
            style={styles.wide}
          />
        </>
      )}
    </View>
  );
}

const rangeText = ({ minimum, maximum }: ZoneBounds, unit: string): string =>
  `${leftToRight(`${minimum} – ${maximum}`)} ${unit}`;

/** "Tempo · 190 – 225 W (76 – 90%)" */
function entryText(
  kind: ZoneKind,
  entry: CustomZoneEntry,
  bounds: ZoneBounds | null,
  unit: string,
): string {
  const range = bounds ? rangeText(bounds, unit) : '—';
  const typed =
    kind !== 'speed' && entry.mode === 'percent'
      ? ` (${leftToRight(`${entry.minimum}${DASH}${entry.maximum}%`)})`
      : '';
  // The name may run either way, whatever stands around it.
  return `\u2068${entry.label}\u2069 · ${workoutDigits(range + typed)}`;
}

const styles = StyleSheet.create({
  panel: { gap: 14 },
  toggle: { alignSelf: 'stretch', justifyContent: 'space-between' },
  hint: { fontSize: 13, lineHeight: 21 },
  row: { gap: 12 },
  bounds: { alignItems: 'flex-start' },
  half: { flex: 1 },
  wide: { alignSelf: 'stretch' },
  preview: { fontSize: 15, textAlign: 'center', writingDirection: 'ltr' },
  entry: { flex: 1, fontSize: 14, lineHeight: 22 },
});
