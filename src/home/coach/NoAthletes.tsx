import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useSignOut } from '#/shell/requests/useSignOut';

/** A coach begins with the first athlete, or leaves again. */
export function NoAthletes({ onAdd }: { onAdd: () => void }) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const { leaving, ask } = useSignOut();
  const colors = HOME_THEME[theme.name];
  return (
    <View style={styles.column}>
      <DSGlassSurface entrance style={[styles.card, { backgroundColor: colors.card }]}>
        <Icon name="ion/people-outline" size={44} color={colors.t5} />
        <DataText style={[styles.title, { color: colors.t3, fontFamily: theme.fontBold }]}>
          {t('native.n6a94f778d072')}
        </DataText>
        <DataText style={[styles.hint, { color: colors.t4 }]}>{t('native.nbc6115c55629')}</DataText>
        <DSButton
          label={t('native.n676dd84d357b')}
          icon={<Icon name="ion/person-add-outline" size={18} color={brandAction.foreground} />}
          onPress={onAdd}
          style={styles.button}
        />
      </DSGlassSurface>
      <PressTarget
        accessibilityLabel={t('native.nf449b26d0af6')}
        disabled={leaving}
        onPress={ask}
        style={({ pressed }) => [styles.leave, row, { opacity: pressed || leaving ? 0.6 : 1 }]}
      >
        <Icon name="ion/log-out-outline" size={20} color={colors.t3} />
        <DataText style={[styles.hint, { color: colors.t3 }]}>{t('native.nf449b26d0af6')}</DataText>
      </PressTarget>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 16 },
  card: { alignItems: 'center', gap: 12, padding: 24, borderRadius: 22 },
  title: { fontSize: 16, lineHeight: 26, textAlign: 'center' },
  hint: { fontSize: 13, lineHeight: 21, textAlign: 'center' },
  button: { alignSelf: 'stretch', marginTop: 4 },
  leave: { gap: 8 },
});
