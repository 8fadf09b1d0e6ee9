import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Athlete } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { athleteName } from '#/shell/chrome/athleteName';
import { AthleteMetricDonut } from './AthleteMetricDonut';
import { AthletePhoto } from './AthletePhoto';
import type { AthleteToday } from './athleteToday';
import { CoachAthleteCapacityOrb } from './CoachAthleteCapacityOrb';

/** Gold can't be read on white. */
const flagColors = { dark: HOME_THEME.dark.gold, light: '#8A5A00' };

interface RosterRowProps extends AthleteToday {
  athlete: Athlete;
  onOpen: (athlete: Athlete) => void;
  onCalendar: (athlete: Athlete) => void;
}

/** An athlete in a coach's roster; as high with something to say as without. */
export const RosterRow = memo(({ athlete, form, flag, onOpen, onCalendar }: RosterRowProps) => {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const dark = theme.name === 'dark';
  const colors = HOME_THEME[theme.name];
  const name = athleteName(athlete);
  const isShared = athlete.coaching_relationship === 'assistant';
  return (
    <DSGlassSurface
      tone="frost"
      entrance={dark}
      style={[styles.card, !dark && { borderColor: theme.hairline, backgroundColor: '#FFFFFF' }]}
    >
      <Row style={styles.row}>
        <PressTarget
          accessibilityLabel={name}
          value={[flag && t(`dailyCheckin.${flag}`), isShared && t('athleteRoster.shared')]}
          onPress={() => onOpen(athlete)}
          style={({ pressed }) => [styles.main, row, { opacity: pressed ? 0.7 : 1 }]}
        >
          <AthletePhoto address={athlete.profile_image} />
          <View style={styles.texts}>
            <DataText
              numberOfLines={1}
              style={[styles.name, { color: colors.t1, fontFamily: theme.fontBold }]}
            >
              {name}
            </DataText>
            {(flag || isShared) && (
              <Row style={styles.notes}>
                {flag && (
                  <DataText
                    numberOfLines={1}
                    style={[
                      styles.note,
                      { color: flagColors[theme.name], fontFamily: theme.fontBold },
                    ]}
                  >
                    {t(`dailyCheckin.${flag}`)}
                  </DataText>
                )}
                {isShared && (
                  <DataText numberOfLines={1} style={[styles.note, { color: colors.t4 }]}>
                    {t('athleteRoster.shared')}
                  </DataText>
                )}
              </Row>
            )}
          </View>
        </PressTarget>
        <PressTarget
          accessibilityLabel={`${t('native.n75207fd08687')} · ${name}`}
          onPress={() => onCalendar(athlete)}
          style={({ pressed }) => ({ opacity: pressed ? 0.7 : 1 })}
        >
          <Icon name="ion/calendar-outline" size={20} color={colors.t3} />
        </PressTarget>
        <View style={dark ? styles.donut : styles.orb}>
          {dark ? <AthleteMetricDonut value={form} /> : <CoachAthleteCapacityOrb value={form} />}
        </View>
      </Row>
    </DSGlassSurface>
  );
});

const styles = StyleSheet.create({
  card: { borderRadius: 12, borderWidth: 1 },
  row: { minHeight: 76, paddingHorizontal: 12, gap: 4 },
  main: { flex: 1, minHeight: 74, gap: 12, justifyContent: 'flex-start' },
  texts: { flex: 1, minWidth: 0, paddingVertical: 6 },
  name: { fontSize: 15, lineHeight: 24 },
  notes: { flexWrap: 'wrap', columnGap: 8 },
  note: { fontSize: 11, lineHeight: 18 },
  donut: { width: 44 },
  orb: { width: 64 },
});
