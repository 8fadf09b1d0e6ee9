import { useEffect, useId, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSInput } from '#/design/controls/DSInput';
import { fieldTextDirection } from '#/design/controls/FieldFrame';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { leadTo } from '#/platform/screenFocus';
import type { ZoneKind } from '#/workout-model/zones/zoneKinds';
import type { ZoneNames } from './useZoneEditor';
import { type ShownZones, type ZoneRow, zoneRows } from './zoneRows';

interface ZoneListProps {
  kind: ZoneKind;
  data: ShownZones;
  /** Edited names by the zones' places. */
  names: ZoneNames;
  onRename: (names: ZoneNames) => void;
  disabled: boolean;
}

/** How long a press takes at most, as a rule. */
const PRESS_MS = 300;

/** The saved zones, each with a bar on their common scale; a press on a name edits it. */
export function ZoneList({ kind, data, names, onRename, disabled }: ZoneListProps) {
  const { zones } = data;
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  // An edit belongs to the zones it began with: it ends when others take their place.
  const [edited, setEdited] = useState({ zones, index: -1, left: false });
  // Nor does it end at once: the button that was pressed would move away under the finger.
  useEffect(() => {
    if (!edited.left) return undefined;
    const timer = setTimeout(() => setEdited({ ...edited, index: -1, left: false }), PRESS_MS);
    return () => clearTimeout(timer);
  }, [edited]);
  const layout = useAppLayout();
  const direction = fieldTextDirection(isRtl);
  const atEnd = isRtl
    ? ({ ...direction, textAlign: 'left', marginRight: 'auto' } as const)
    : ({ ...direction, textAlign: 'right', marginLeft: 'auto' } as const);
  /** Whose name was confirmed by the keyboard, which goes on at its button. */
  const [confirmed, setConfirmed] = useState(-1);
  const editName = t('athleteSettings.powerEditor.editName');
  const id = useId();

  return zoneRows(kind, data).map((row, index) => {
    const name = names[index] ?? row.name;
    const rangeId = `${id}-${index}`;
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: zones are told apart by their place alone
      <View key={index} style={styles.zone}>
        <Row style={[styles.row, styles.wrapping]}>
          <Row style={[styles.row, styles.title]}>
            <View aria-hidden style={[styles.badge, { backgroundColor: theme.surfaceSunken }]}>
              <DataText style={{ color: theme.textMuted, fontSize: 13 }}>{index + 1}</DataText>
            </View>
            {edited.zones === zones && edited.index === index && !disabled ? (
              <DSInput
                autoFocus
                size="sm"
                accessibilityLabel={editName}
                accessibilityHint={row.range}
                // Browsers know no hints.
                aria-describedby={rangeId}
                value={names[index] ?? zones[index]?.label ?? ''}
                onChangeText={(text) => onRename({ ...names, [index]: text })}
                onFocus={() => {
                  setEdited({ zones, index, left: false });
                  setConfirmed(-1);
                }}
                onSubmitEditing={() => setConfirmed(index)}
                onBlur={() => setEdited({ zones, index, left: true })}
                containerStyle={styles.input}
              />
            ) : (
              <PressTarget
                ref={confirmed === index ? leadTo : undefined}
                accessibilityLabel={`${editName} · ${name}`}
                value={[row.range, row.hint]}
                disabled={disabled}
                onPress={() => setEdited({ zones, index, left: false })}
                style={[styles.name, layout.row]}
              >
                <DataText
                  style={[
                    styles.nameText,
                    direction,
                    { color: theme.text, fontFamily: theme.fontBold },
                  ]}
                >
                  {name}
                </DataText>
                <Icon name="ion/create-outline" size={15} color={theme.textSubtle} />
              </PressTarget>
            )}
          </Row>
          <DataText
            aria-hidden
            id={rangeId}
            style={[styles.range, atEnd, { color: theme.text, fontFamily: xeltoFonts.bold }]}
          >
            {row.range}
          </DataText>
        </Row>
        <Row style={[styles.row, styles.scale]}>
          <ZoneBar row={row} isRtl={isRtl} />
          {row.hint && (
            <DataText aria-hidden style={[styles.hint, atEnd, { color: theme.textSubtle }]}>
              {row.hint}
            </DataText>
          )}
        </Row>
      </View>
    );
  });
}

/** Grows from the side where the language begins; an arrow says that there is no upper limit. */
function ZoneBar({ row, isRtl }: { row: ZoneRow; isRtl: boolean }) {
  const theme = useXeltoTheme();
  const arrow = isRtl ? { borderRightColor: row.color } : { borderLeftColor: row.color };
  return (
    <Row style={styles.track}>
      <View style={[styles.groove, { backgroundColor: theme.surfaceSunken }]}>
        <View
          style={[
            styles.bar,
            isRtl ? { right: 0 } : { left: 0 },
            { width: `${row.fill}%`, backgroundColor: row.color },
          ]}
        />
      </View>
      {row.hint && (
        <View style={styles.end}>
          {row.open && (
            <View
              testID="zone-open-ceiling"
              style={[styles.arrow, isRtl ? styles.arrowLeft : styles.arrowRight, arrow]}
            />
          )}
        </View>
      )}
    </Row>
  );
}

const styles = StyleSheet.create({
  zone: { paddingBottom: 2 },
  scale: { paddingTop: 4 },
  row: { gap: 10 },
  badge: {
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
  },
  // On a narrow screen the range goes below the name, rather than over it. Phones wrap by the least
  // width alone.
  wrapping: { flexWrap: 'wrap', rowGap: 0 },
  title: { flexGrow: 1, flexShrink: 1, minWidth: 140, maxWidth: '100%', gap: 6 },
  input: { flexGrow: 1, flexShrink: 1, width: 120 },
  name: {
    flexGrow: 1,
    flexShrink: 1,
    justifyContent: 'flex-start',
    gap: 6,
    paddingHorizontal: 4,
  },
  nameText: { flexShrink: 1, fontSize: 14, lineHeight: 22 },
  range: { fontSize: 13, lineHeight: 20 },
  track: { flex: 1, alignItems: 'center' },
  groove: { flex: 1, height: 8, borderRadius: 4, overflow: 'hidden' },
  bar: { position: 'absolute', top: 0, bottom: 0, borderRadius: 4 },
  end: { width: 10, alignItems: 'flex-end' },
  arrow: {
    width: 0,
    height: 0,
    borderTopWidth: 6,
    borderBottomWidth: 6,
    borderTopColor: 'transparent',
    borderBottomColor: 'transparent',
  },
  arrowLeft: { borderRightWidth: 8 },
  arrowRight: { borderLeftWidth: 8 },
  // As wide as the longest, so that all bars share one scale.
  hint: { width: 92, fontSize: 12, lineHeight: 18 },
});
