/*
 * Offers three icon buttons: notifications with a count of unread ones, a switch for the theme,
 * and settings. The count comes from the store and the theme from the nearest provider, so the
 * group updates without props. All three are built from Action, which gives them the same size,
 * icon colour and pressed look.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useAppSelector } from '#/backend/store/store';
import { PressTarget, type PressTargetProps } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { Icon, type IconName } from '#/design/text/Icon';
import { applyThemePreference } from '#/design/theme/preference';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { type Navigator, navigate } from '#/shell/navigation/navigate';
import { isNarrow } from './headerSizes';
import { formatNotificationBadgeCount, selectUnread } from './unread';

interface HeaderActionsProps {
  navigation: Partial<Navigator>;
  /**
   * When given, it takes over the switch entirely and the app's theme preference is left alone.
   */
  onToggleTheme?: () => void;
}

export function HeaderActions({ navigation, onToggleTheme }: HeaderActionsProps) {
  const theme = useXeltoTheme();
  // One width serves the buttons and the group's minimum, 120 or 132 for three, so the group is
  // not squeezed below its buttons.
  const width = isNarrow(useWindowDimensions().width) ? 40 : 44;
  const dark = theme.name === 'dark';
  const unread = useAppSelector(selectUnread);
  // Undefined rather than "0" when nothing is unread, which drops both the badge and the number in
  // the label. A count of 100 shows as "99+".
  const count = unread > 0 ? workoutDigits(formatNotificationBadgeCount(unread)) : undefined;
  const notifications = t('headerParity.notifications');
  // The new preference is the opposite of the theme drawn here, not of the stored one. A failure
  // to apply it is swallowed, since nothing waits for the promise and it would otherwise surface
  // as an unhandled rejection.
  const toggleTheme = () => {
    if (onToggleTheme) onToggleTheme();
    else applyThemePreference(dark ? 'light' : 'dark').catch(() => undefined);
  };
  return (
    <Row style={[styles.actions, { minWidth: 3 * width }]}>
      <Action
        label={count ? `${notifications}: ${count}` : notifications}
        icon="ion/notifications-outline"
        width={width}
        onPress={() => navigate(navigation, 'notification', undefined, 'calendarStack')}
      >
        {count && <UnreadBadge count={count} />}
      </Action>
      <Action
        accessibilityRole="switch"
        checked={dark}
        label={t('headerParity.darkMode')}
        icon={dark ? 'ion/moon-outline' : 'ion/sunny-outline'}
        width={width}
        onPress={toggleTheme}
      />
      <Action
        label={t('headerParity.settings')}
        icon="ion/settings-sharp"
        width={width}
        onPress={() => navigate(navigation, 'setting', { screen: 'setting' }, 'setting')}
      />
    </Row>
  );
}

/**
 * Children are narrowed to plain nodes and style is left out, because Action sets the style
 * itself.
 */
interface ActionProps extends Omit<PressTargetProps, 'children' | 'style'> {
  label: string;
  icon: IconName;
  width: number;
  children?: ReactNode;
}

/**
 * The remaining props are spread after the label and before the style, so a caller could replace
 * the accessibility label but not the size or the pressed look.
 */
function Action({ label, icon, width, children, ...press }: ActionProps) {
  const theme = useXeltoTheme();
  return (
    <PressTarget
      accessibilityLabel={label}
      {...press}
      style={({ pressed }) => [styles.action, { minWidth: width, opacity: pressed ? 0.7 : 1 }]}
    >
      <Icon name={icon} size={20} color={theme.textMuted} />
      {children}
    </PressTarget>
  );
}

/**
 * The text ignores the system's font scaling because the badge has a fixed height: a line of 10
 * and two borders of 1.5 make 13 of its 14.
 */
function UnreadBadge({ count }: { count: string }) {
  const theme = useXeltoTheme();
  return (
    <View style={[styles.badge, { borderColor: theme.surface, backgroundColor: theme.accent }]}>
      <DataText maxFontSizeMultiplier={1} style={[styles.count, { color: theme.onAccent }]}>
        {count}
      </DataText>
    </View>
  );
}

/**
 * The badge lies over the button's corner and lets touches through, so a press on the number still
 * opens the notifications. Its width is only a minimum, which leaves room for "99+".
 */
const styles = StyleSheet.create({
  actions: { flex: 1, justifyContent: 'flex-end' },
  action: { minHeight: 44, borderRadius: 11 },
  badge: {
    position: 'absolute',
    top: 0,
    right: 0,
    height: 14,
    minWidth: 16,
    paddingHorizontal: 3,
    borderRadius: 9,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  count: { fontFamily: 'IRANSansX-Bold', fontSize: 8, lineHeight: 10, textAlign: 'center' },
});
