import { StyleSheet } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { fieldTextDirection } from '#/design/controls/FieldFrame';
import { ModalBase } from '#/design/sheets/ModalBase';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import type { ZoneKind } from '#/workout-model/zones/zoneKinds';

interface ZoneHelpProps {
  kind: ZoneKind;
  visible: boolean;
  onClose: () => void;
}

/** What training zones are, and what this kind is good for. */
export function ZoneHelp({ kind, visible, onClose }: ZoneHelpProps) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  const direction = fieldTextDirection(isRtl);
  return (
    <ModalBase
      visible={visible}
      presentation="bottom-sheet"
      animationType="fade"
      closeLabel={null}
      onRequestClose={onClose}
      style={{ backgroundColor: theme.surfaceRaised }}
    >
      <FormScrollView contentContainerStyle={styles.content}>
        <Heading style={[styles.title, direction]}>{t('zoneEducation.title')}</Heading>
        {(['intro', kind, 'usage'] as const).map((paragraph) => (
          <DataText
            key={paragraph}
            style={[
              styles.paragraph,
              direction,
              { color: theme.textMuted, fontFamily: theme.fontRegular },
            ]}
          >
            {t(`zoneEducation.${paragraph}`)}
          </DataText>
        ))}
        <DSButton label={t('zoneEducation.close')} onPress={onClose} style={styles.button} />
      </FormScrollView>
    </ModalBase>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, padding: 24 },
  title: { fontSize: 18, lineHeight: 28 },
  paragraph: { fontSize: 14, lineHeight: 25 },
  button: { alignSelf: 'stretch', marginTop: 8 },
});
