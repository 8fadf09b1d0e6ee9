/*
 * Draws the sign-out button as a card of its own and starts signing out on the first press,
 * without asking for confirmation here.
 */
import { StyleSheet } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoColors } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useSignOut } from '#/shell/requests/useSignOut';
import { MenuCard } from './MenuCard';

/** The way out of the account, at once. */
export function SignOutRow() {
  const theme = useXeltoTheme();
  const { row, chevronForwardIcon } = useAppLayout();
  // While leaving is true the row is both disabled and dimmed, so a second press cannot start the
  // same sign-out again.
  const { leaving, leave } = useSignOut();
  // One colour serves both icons and the text, so they cannot drift apart. Only the dark theme
  // departs from the error colour of the theme.
  const color = theme.name === 'dark' ? xeltoColors.ember[400] : theme.errorText;

  return (
    <MenuCard>
      <PressTarget
        accessibilityLabel={t('native.nf449b26d0af6')}
        disabled={leaving}
        onPress={leave}
        style={({ pressed }) => [styles.row, row, { opacity: pressed || leaving ? 0.6 : 1 }]}
      >
        <Icon name="ion/log-out-outline" size={22} color={color} />
        <DataText style={[styles.label, { color, fontFamily: theme.fontBold }]}>
          {t('native.nf449b26d0af6')}
        </DataText>
        <Icon name={`ion/${chevronForwardIcon}`} size={18} color={color} />
      </PressTarget>
    </MenuCard>
  );
}

const styles = StyleSheet.create({
  row: { alignSelf: 'stretch', minHeight: 58, gap: 12, padding: 16, alignItems: 'center' },
  label: { flex: 1, fontSize: 15, lineHeight: 24 },
});
