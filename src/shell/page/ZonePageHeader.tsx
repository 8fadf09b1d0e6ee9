import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { Id } from '#/backend/types';
import { fieldTextDirection } from '#/design/controls/FieldFrame';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { Heading } from '#/design/text/Heading';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { WhoseName } from '../chrome/WhoseName';
import { BackButton } from './BackButton';
import { IconTile } from './IconTile';

export interface ZonePageHeaderProps {
  title: string;
  icon?: IconName;
  /** Whose records the page changes: it names them, unless they are the user's own. */
  whose?: Id;
  onBack: () => void;
  onHelp?: () => void;
  /** What the page is there for, such as saving; it stands at the bar's end. */
  action?: ReactNode;
}

const NARROW = 360;

/** A page's own bar: the way back, what the page is, and help or an action where there is one. */
export function ZonePageHeader({
  title,
  icon,
  whose,
  onBack,
  onHelp,
  action,
}: ZonePageHeaderProps) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  const narrow = useWindowDimensions().width <= NARROW;
  return (
    <Row
      testID="zone-page-header"
      style={[styles.header, { borderBottomColor: theme.surfaceSunken }]}
    >
      <BackButton onPress={onBack} />
      <Row style={[styles.title, { gap: narrow ? 8 : 12 }]}>
        {icon && <IconTile icon={icon} />}
        <View style={styles.texts}>
          <Heading
            ofScreen
            style={[narrow ? styles.narrowText : styles.wideText, fieldTextDirection(isRtl)]}
          >
            {title}
          </Heading>
          <WhoseName id={whose} />
        </View>
      </Row>
      {onHelp && (
        <PressTarget
          testID="zone-help-button"
          accessibilityLabel={t('zoneEducation.title')}
          onPress={onHelp}
        >
          <Icon name="ion/information-circle-outline" size={24} color={theme.textMuted} />
        </PressTarget>
      )}
      {action}
    </Row>
  );
}

const styles = StyleSheet.create({
  header: {
    flexShrink: 0,
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  title: { flex: 1, minWidth: 0 },
  texts: { flex: 1 },
  wideText: { fontSize: 20, lineHeight: 32 },
  narrowText: { fontSize: 17, lineHeight: 27 },
});
