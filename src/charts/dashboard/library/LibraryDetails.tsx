/*
 * Shows one entry with a large preview, its description and a row of buttons for each thing that
 * can be chosen. A press hands the new selection to the parent, which works out setting and
 * existing from it and passes them back. Whether the chart is marked as added and can be
 * configured or removed follows from existing, so these parts change with each pick.
 */
import { StyleSheet, View } from 'react-native';
import type { ChartSetting } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { Action } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { Row } from '#/design/Row';
import { t } from '#/locale/translate';
import type { DashboardItem } from '../layout/items';
import { ChartLibraryPreview } from './ChartLibraryPreview';
import { type LibraryEntry, type Picked, variantChoices } from './libraryTypes';

interface LibraryDetailsProps {
  entry: LibraryEntry;
  /**
   * Holds one value for each choice name; the button whose value is strictly equal to it is shown
   * as selected.
   */
  picked: Picked;
  /**
   * Receives the whole selection with one value replaced, so the parent can store it as it is.
   */
  onPick: (picked: Picked) => void;
  /** What a new chart would be set to. */
  setting?: ChartSetting;
  /** The dashboard's own one of just this kind. */
  existing?: DashboardItem;
  /**
   * Called with the key of the existing item, and offered just when that item is configurable.
   */
  onConfigure: (key: string) => void;
  /** Given for what the user may take off the dashboard here. */
  onRemove?: () => void;
}

/** One kind of chart, and what can be chosen about it. */
export function LibraryDetails({
  entry: { type, description },
  picked,
  onPick,
  setting,
  existing,
  onConfigure,
  onRemove,
}: LibraryDetailsProps) {
  // The preview prefers the setting of the chart on the dashboard and falls back to that of the
  // new one. Types without choices simply show no rows of buttons, and removal needs both an
  // existing item and onRemove.
  return (
    <View style={styles.details}>
      <ChartLibraryPreview large type={type} setting={existing?.setting ?? setting} />
      <Copy muted>{description}</Copy>
      {variantChoices(type).map(({ name, values }) => (
        <View key={name} style={styles.choice}>
          <Copy title>{t(`charts.library.${name}`)}</Copy>
          <Row style={styles.values}>
            {values.map(([value, label]) => (
              <Action
                key={value}
                label={t(label)}
                selected={picked[name] === value}
                onPress={() => onPick({ ...picked, [name]: value })}
              />
            ))}
          </Row>
        </View>
      ))}
      {existing && <Copy>{['✓', t('charts.library.added')].join(' ')}</Copy>}
      {existing?.configurable && (
        <DSButton
          variant="neutral"
          label={t('charts.library.configure')}
          onPress={() => onConfigure(existing.key)}
        />
      )}
      {existing && onRemove && (
        <DSButton variant="neutral" label={t('charts.library.remove')} onPress={onRemove} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  details: { gap: 16 },
  choice: { gap: 8 },
  values: { flexWrap: 'wrap', gap: 8 },
});
