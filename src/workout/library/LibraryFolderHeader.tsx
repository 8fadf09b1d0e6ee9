import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';

interface LibraryFolderHeaderProps {
  name: string;
  count: number;
  expanded: boolean;
  onToggle: () => void;
  onAdd: () => void;
  onMenu: () => void;
}

/** The row of a folder, which opens and closes it. */
export function LibraryFolderHeader({
  name,
  count,
  expanded,
  onToggle,
  onAdd,
  onMenu,
}: LibraryFolderHeaderProps) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  const { row } = useAppLayout();
  const onward = isRtl ? 'ion/chevron-back' : 'ion/chevron-forward';
  return (
    <Row style={styles.header}>
      <PressTarget
        accessibilityLabel={t('native.n24d4a70ec992', { p0: name, p1: count })}
        expanded={expanded}
        onPress={onToggle}
        style={[styles.toggle, row]}
      >
        <Icon name="ion/folder-outline" size={22} color={theme.accentText} />
        <View style={styles.texts}>
          <DataText numberOfLines={2} kind="title" bold>
            {name}
          </DataText>
          <DataText kind="smallLoose" tone="muted">
            {t('library.count', { count: workoutDigits(count) })}
          </DataText>
        </View>
        <Icon name={expanded ? 'ion/chevron-down' : onward} size={18} color={theme.textMuted} />
      </PressTarget>
      <PressTarget accessibilityLabel={`${t('library.addWorkout')}: ${name}`} onPress={onAdd}>
        <Icon name="ion/add" size={24} color={theme.accentText} />
      </PressTarget>
      <PressTarget accessibilityLabel={`${t('native.n8a971aa14aef')}: ${name}`} onPress={onMenu}>
        <Icon name="mci/dots-horizontal" size={22} color={theme.textMuted} />
      </PressTarget>
    </Row>
  );
}

const styles = StyleSheet.create({
  header: { alignSelf: 'stretch' },
  toggle: { flex: 1, justifyContent: 'flex-start', gap: 10, minWidth: 0 },
  texts: { flex: 1, minWidth: 0 },
});
