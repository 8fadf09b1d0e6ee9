import { type ReactNode, useEffect, useRef, useState } from 'react';
import { type ScrollViewInstance, StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSSelect } from '#/design/controls/DSSelect';
import { fieldTextDirection } from '#/design/controls/FieldFrame';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import type { KeyBelow } from '#/locale/texts';
import { t, textFor } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { useScreen } from '#/shell/navigation/useScreen';
import { useUnsavedChanges } from '#/shell/navigation/useUnsavedChanges';
import { pageContent } from '#/shell/page/pageContent';
import { useAppReturn, useNextLook, useSaves } from '#/shell/requests/useSignals';
import { zoneMethodName } from '#/workout-model/zones/methodName';
import {
  buildSpeedZoneCalculatePayload,
  isDistanceTimeMethod,
} from '#/workout-model/zones/speedZones';
import { thresholdFields } from '#/workout-model/zones/thresholdForm';
import { type ZoneKind, zoneKinds } from '#/workout-model/zones/zoneKinds';
import { CustomZonesPanel } from './CustomZonesPanel';
import { calculatedText, calculationBody } from './calculation';
import type { EditableZones } from './editableZones';
import { ThresholdFields } from './ThresholdFields';
import { useZoneEditor, type ZoneEditorState, type ZoneTarget } from './useZoneEditor';
import { ZoneList } from './ZoneList';
import { estimatedPace } from './zoneRows';

interface PartProps {
  kind: ZoneKind;
  data: EditableZones;
  editor: ZoneEditorState;
}

function Card({ children }: { children: ReactNode }) {
  const theme = useXeltoTheme();
  return (
    <DSGlassSurface style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      {children}
    </DSGlassSurface>
  );
}

function Note({ children }: { children: string }) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  return (
    <DataText
      style={[
        styles.note,
        fieldTextDirection(isRtl),
        { color: theme.textMuted, fontFamily: theme.fontRegular },
      ]}
    >
      {children}
    </DataText>
  );
}

/** The method and the thresholds that the server calculates the zones from. */
function Calculation({ kind, data, editor }: PartProps) {
  const { locale } = useLocale();
  const { methods, methodId, form, savedPace } = data;
  const method = methods.find(({ id }) => id === methodId);
  const speed = kind === 'speed';
  const fromRaces = isDistanceTimeMethod(method?.calculation_type_id);
  const fields = (
    <ThresholdFields
      fields={thresholdFields(kind, fromRaces)}
      form={form}
      onChange={(changed) => editor.change({ form: changed })}
      locked={editor.locked}
      unit={speed ? undefined : t(zoneKinds[kind].unit)}
    />
  );
  const estimate =
    speed && method
      ? estimatedPace(
          buildSpeedZoneCalculatePayload(method, form.race5, form.race10, form.pace).speed,
          savedPace,
        )
      : null;
  const paceNote = (label: KeyBelow<'athleteSettings.trainingEditor'>, pace: string) =>
    `${t(`athleteSettings.trainingEditor.${label}`)} ${pace} ${t('athleteSettings.trainingEditor.perKm')}`;

  return (
    <Card>
      {!speed && fields}
      <DSSelect
        label={t('athleteSettings.powerEditor.method')}
        placeholder={t('athleteSettings.powerEditor.chooseMethod')}
        options={methods.map((each) => ({
          value: Number(each.id),
          label: kind === 'power' ? workoutDigits(each.name ?? '') : zoneMethodName(each, locale),
        }))}
        value={methodId ?? undefined}
        disabled={editor.locked}
        onChange={(chosen) => {
          editor.change({ methodId: chosen });
          editor.setError('');
        }}
      />
      {speed && method && (
        <>
          <Note>{t(`athleteSettings.trainingEditor.${fromRaces ? 'race' : 'pace'}Hint`)}</Note>
          {fields}
          {estimate && <Note>{paceNote('estimated', estimate)}</Note>}
        </>
      )}
      {savedPace !== '' && <Note>{paceNote('savedThreshold', savedPace)}</Note>}
    </Card>
  );
}

function SavedZones({ kind, data, editor }: PartProps) {
  const theme = useXeltoTheme();
  const { zones } = data;
  const { names, busy, locked } = editor;
  const saveNames = () =>
    editor.saveNames((now) => {
      const labels = now.zones.map(({ label }, index) => ({ index, label: names[index] ?? label }));
      return { zone_type: kind, labels };
    });
  return (
    <Card>
      <Row style={styles.headingRow}>
        <Heading style={styles.heading}>{t('athleteSettings.powerEditor.zones')}</Heading>
        <DataText style={[styles.note, { color: theme.textSubtle }]}>
          {t('athleteSettings.powerEditor.count', { count: zones.length })}
        </DataText>
      </Row>
      {zones.length === 0 ? (
        <Note>{t(zoneKinds[kind].empty)}</Note>
      ) : (
        <ZoneList
          kind={kind}
          data={data}
          names={names}
          onRename={editor.setNames}
          disabled={locked}
        />
      )}
      {Object.keys(names).length > 0 && (
        <DSButton
          variant="neutral"
          label={t(`athleteSettings.powerEditor.${busy ? 'saving' : 'saveNames'}`)}
          disabled={locked}
          onPress={saveNames}
          style={styles.wide}
        />
      )}
    </Card>
  );
}

interface ContentProps extends PartProps {
  onTyped: (typed: boolean) => void;
}

function Content({ kind, data, editor, onTyped }: ContentProps) {
  const calculate = () => {
    const requestFor = ({ methods, methodId, form }: EditableZones) =>
      calculationBody(
        kind,
        methods.find(({ id }) => id === methodId),
        form,
      );
    const request = requestFor(data);
    if ('error' in request) return editor.setError(request.error);
    const bodyOf = (now: EditableZones) => ({ ...request, ...requestFor(now) }).body;
    return void editor.calculate(bodyOf, calculatedText[kind]);
  };
  return (
    <View style={styles.content}>
      <Calculation kind={kind} data={data} editor={editor} />
      <SavedZones kind={kind} data={data} editor={editor} />
      <DSButton
        label={t(`athleteSettings.powerEditor.${editor.busy ? 'calculating' : 'calculate'}`)}
        disabled={editor.locked}
        onPress={calculate}
        style={styles.wide}
      />
      <Card>
        <CustomZonesPanel kind={kind} editor={editor} onTyped={onTyped} />
      </Card>
    </View>
  );
}

/** One athlete's zones of one kind: seen, calculated, named and typed. */
export function ZoneEditor({ kind, target }: { kind: ZoneKind; target: ZoneTarget }) {
  const theme = useXeltoTheme();
  const editor = useZoneEditor(kind, target);
  const { data, error, success, loading, canRetry } = editor;
  const { navigation } = useScreen();
  const [typed, setTyped] = useState(false);
  useUnsavedChanges(navigation, !editor.accepted && (editor.dirty || typed), { ofAthlete: true });
  useNextLook(() => {
    if (canRetry && !typed) editor.retry();
  });
  const renew = () => {
    if (!typed) void editor.renew();
  };
  useAppReturn(renew);
  useSaves(target.id, renew);
  const page = useRef<ScrollViewInstance>(null);
  const reduced = useReducedMotion();
  const message = [styles.message, { fontFamily: theme.fontBold }];

  // What became of a press stands at the end of the page, which new zones move.
  const zones = data?.zones;
  useEffect(() => {
    const answered = zones && !canRetry && (error || success);
    if (answered) page.current?.scrollToEnd({ animated: !reduced });
  }, [error, success, zones, canRetry, reduced]);

  return (
    <FormScrollView ref={page} contentContainerStyle={pageContent}>
      <LoadingContent
        loading={loading}
        renderContent={() =>
          data && <Content kind={kind} data={data} editor={editor} onTyped={setTyped} />
        }
      />
      {error !== '' && (
        <DataText accessibilityRole="alert" style={[message, { color: theme.errorText }]}>
          {textFor(error)}
        </DataText>
      )}
      {canRetry && (
        <DSButton
          variant="neutral"
          label={t('athleteSettings.retry')}
          onPress={editor.retry}
          style={styles.wide}
        />
      )}
      {success !== '' && (
        <DataText live style={[message, { color: theme.successText }]}>
          {t(success)}
        </DataText>
      )}
    </FormScrollView>
  );
}

const styles = StyleSheet.create({
  content: { gap: 16 },
  card: { gap: 14, padding: 16, borderRadius: 20 },
  headingRow: { justifyContent: 'space-between' },
  heading: { fontSize: 16, lineHeight: 26 },
  note: { fontSize: 13, lineHeight: 21 },
  message: { fontSize: 14, lineHeight: 22, textAlign: 'center' },
  wide: { alignSelf: 'stretch' },
});
