import { StyleSheet, View } from 'react-native';
import { DSInput } from '#/design/controls/DSInput';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';

interface RosterHeaderProps {
  count: number;
  /** A roster that is long enough to be searched. */
  search?: { text: string; onChange: (text: string) => void };
  onAdd: () => void;
  /** How the athletes are couldn't be read. */
  onRetry?: () => void;
}

/** Above the athletes: how many there are, how to find one and how to add one. */
export function RosterHeader({ count, search, onAdd, onRetry }: RosterHeaderProps) {
  const theme = useXeltoTheme();
  const colors = HOME_THEME[theme.name];
  const add = (
    <PressTarget
      accessibilityLabel={t('coachRoster.add')}
      onPress={onAdd}
      style={({ pressed }) => [styles.add, { opacity: pressed ? 0.8 : 1 }]}
    >
      <Icon name="ion/add" size={24} color={brandAction.foreground} />
    </PressTarget>
  );
  return (
    <View style={styles.header}>
      <SectionHero wide section="dashboard" backgroundColor={theme.surface}>
        <Row style={styles.line}>
          <Heading style={styles.title}>{t('coachRoster.athletes')}</Heading>
          <View style={[styles.badge, { backgroundColor: colors.well }]}>
            <DataText style={[styles.count, { color: colors.t1 }]}>{workoutDigits(count)}</DataText>
          </View>
          <View style={styles.space} />
          {!search && add}
        </Row>
      </SectionHero>
      {search && (
        <Row style={styles.line}>
          <DSInput
            losesNothing
            size="sm"
            value={search.text}
            onChangeText={search.onChange}
            placeholder={t('assistant.searchAthletes')}
            accessibilityLabel={t('assistant.searchAthletes')}
            autoCorrect={false}
            autoCapitalize="none"
            returnKeyType="search"
            containerStyle={styles.field}
            leading={<Icon name="ion/search-outline" size={18} color={colors.t3} />}
            trailing={
              search.text !== '' && (
                <PressTarget
                  accessibilityLabel={t('calendar.hint.clear')}
                  onPress={() => search.onChange('')}
                >
                  <Icon name="ion/close-circle" size={18} color={colors.t3} />
                </PressTarget>
              )
            }
          />
          {add}
        </Row>
      )}
      {/* Over the picture: the rows stay where they are. */}
      {onRetry && (
        <Row style={[styles.failure, { backgroundColor: theme.surface }]}>
          <DataText
            accessibilityRole="alert"
            style={[styles.failureText, { color: theme.errorText }]}
          >
            {t('fitnessProgress.error')}
          </DataText>
          <PressTarget accessibilityLabel={t('coachRoster.retry')} onPress={onRetry}>
            <DataText style={[styles.retry, { color: theme.text, fontFamily: theme.fontBold }]}>
              {t('coachRoster.retry')}
            </DataText>
          </PressTarget>
        </Row>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { gap: 12, paddingBottom: 4 },
  line: { gap: 8, minHeight: 48 },
  title: { fontSize: 20, lineHeight: 32 },
  badge: {
    minWidth: 28,
    height: 28,
    borderRadius: 14,
    paddingHorizontal: 6,
    alignItems: 'center',
    justifyContent: 'center',
  },
  count: { fontFamily: xeltoFonts.numberBold, fontSize: 13, lineHeight: 18 },
  space: { flex: 1 },
  add: { width: 48, height: 48, borderRadius: 14, backgroundColor: brandAction.background },
  field: { flex: 1 },
  failure: {
    position: 'absolute',
    top: 12,
    left: 0,
    right: 0,
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 14,
  },
  failureText: { flex: 1, fontSize: 13, lineHeight: 20 },
  retry: { fontSize: 13, lineHeight: 20 },
});
