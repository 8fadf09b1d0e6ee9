import { StyleSheet } from 'react-native';
import type { User } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ReplayMask } from '#/design/surfaces/replayMask';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { RoundPicture } from '#/shell/chrome/ProfilePhoto';
import { MenuCard } from './MenuCard';

interface HubProfileProps {
  user: User;
  role: string;
  /** Leads to the account; athletes have a row for that. */
  onPress?: () => void;
}

/** Whose account it is. */
export function HubProfile({ user, role, onPress }: HubProfileProps) {
  const theme = useXeltoTheme();
  const { chevronForwardIcon } = useAppLayout();
  const name = user.full_name ?? '';
  const card = (
    <Row style={styles.row}>
      <ReplayMask>
        <RoundPicture image={user.profile_image} size={50} isDark={theme.name === 'dark'} />
      </ReplayMask>
      <ReplayMask style={styles.texts}>
        <DataText style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}>
          {name}
        </DataText>
        {user.mobile ? (
          <DataText kind="mediumTight" tone="subtle">
            {String(user.mobile)}
          </DataText>
        ) : null}
        <DataText kind="small" tone="accent">
          {role}
        </DataText>
      </ReplayMask>
      {onPress && <Icon name={`ion/${chevronForwardIcon}`} size={18} color={theme.textSubtle} />}
    </Row>
  );
  return (
    <MenuCard>
      {onPress ? (
        <PressTarget
          accessibilityLabel={`${name}: ${t('athleteSettings.menu.account')}`}
          onPress={onPress}
          style={({ pressed }) => [styles.press, { opacity: pressed ? 0.76 : 1 }]}
        >
          {card}
        </PressTarget>
      ) : (
        card
      )}
    </MenuCard>
  );
}

const styles = StyleSheet.create({
  press: { alignSelf: 'stretch', alignItems: 'stretch' },
  row: { minHeight: 92, gap: 14, padding: 16 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 17, lineHeight: 27 },
});
