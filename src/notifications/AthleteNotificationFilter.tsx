/*
 * Draws the button above the notices that sums up the filter: a few faces, and either how many
 * athletes are chosen or that all are. It keeps no state; the parent passes the choice in and
 * opens the sheet on `onOpen`.
 */
import { StyleSheet, View } from 'react-native';
import { sameId } from '#/backend/store/ids';
import type { Athlete, Id } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NmView } from '#/design/surfaces/NmView';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { AthleteAvatar } from './AthleteAvatar';

interface AthleteNotificationFilterProps {
  athletes: readonly Athlete[];
  /** None stands for all athletes. */
  selectedIds: readonly Id[];
  onOpen: () => void;
}

const SHOWN_FACES = 3;

/** Says whose notices are shown, and opens the choice, which can't stand inside the list itself. */
export function AthleteNotificationFilter({
  athletes,
  selectedIds,
  onOpen,
}: AthleteNotificationFilterProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  // In the order of the choice, not of the roster. An id that no athlete has gives an empty array,
  // which `flatMap` drops.
  const chosen = selectedIds.flatMap((id) => athletes.find((each) => sameId(each.id, id)) ?? []);
  // The first athletes of the roster stand in when none is chosen, and also when no chosen id was
  // found.
  const faces = (chosen.length > 0 ? chosen : athletes).slice(0, SHOWN_FACES);
  // Counts the ids and not the faces: with five chosen, three faces are drawn and the title gets
  // 5. An id without an athlete is counted too.
  const title = selectedIds.length
    ? t('native.n67f11a3ee766', { p0: selectedIds.length })
    : t('native.nfdca9a4dc0b5');
  // The label joins the purpose to the current choice, since the title alone wouldn't tell a
  // screen reader what the button does.
  return (
    <PressTarget
      accessibilityLabel={`${t('notices.filterByAthlete')}: ${title}`}
      onPress={onOpen}
      style={styles.stretched}
    >
      <NmView variant="inset" innerStyle={[styles.trigger, row]}>
        <Row>
          {faces.map((athlete, at) => (
            <AthleteAvatar key={athlete.id} athlete={athlete} overlapping={at > 0} />
          ))}
        </Row>
        <View style={styles.words}>
          <DataText numberOfLines={1} kind="large" bold>
            {title}
          </DataText>
          <DataText style={[styles.caption, { color: theme.textMuted }]}>
            {t('notices.filter')}
          </DataText>
        </View>
        <Icon name="ion/chevron-down" size={18} color={theme.textMuted} />
      </NmView>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  stretched: { alignItems: 'stretch' },
  trigger: { minHeight: 62, gap: 12, paddingHorizontal: 14, alignItems: 'center' },
  words: { flex: 1, minWidth: 0 },
  caption: { fontSize: 11, lineHeight: 18 },
});
