import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { sameId } from '#/backend/store/ids';
import { dispatch, useAppSelector } from '#/backend/store/store';
import type { Athlete } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { contentColumn } from '#/design/layout';
import { EnterOnce } from '#/design/motion/cardEntrance';
import { Row } from '#/design/Row';
import { NmLoadingOverlay } from '#/design/sheets/NmLoadingOverlay';
import { RefreshableScrollView } from '#/design/sheets/RefreshableScrollView';
import { DSGlassToneProvider } from '#/design/surfaces/DSGlassSurface';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { DataText } from '#/design/text/DataText';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { addAthlete } from '#/shell/chrome/addAthlete';
import { formLostFor } from '#/shell/navigation/unsavedForms';
import { useScreen } from '#/shell/navigation/useScreen';
import { BackButton } from '#/shell/page/BackButton';
import { AthleteHomeGlass } from '../AthleteHomeGlass';
import { createAthleteFeed } from '../athleteFeed';
import { Reach, useReach } from '../nearby';
import { useHomeFeed } from '../useHomeFeed';
import { AthleteActions } from './AthleteActions';
import { AthleteProfileHeader } from './AthleteProfileHeader';

/** One athlete as the coach sees him: who it is, what can be done for him, and his home. */
export function AthleteDetailScreen() {
  const { params, back } = useScreen<'athleteDetails'>();
  const opened = params.athlete;
  const roster = useAppSelector(({ header }) => header?.athletes);
  const listed = roster?.find(({ id }) => sameId(id, opened.id));
  const athlete = listed ?? opened;
  const active = useIsFocused();
  /** The coach has removed him, or was removed himself. */
  const isGone = Array.isArray(roster) && !listed;

  // What is opened from here, or from the bar below, is about this athlete. Who has begun something
  // for another one meanwhile chooses in the roster.
  const arrive = useEffectEvent(() => {
    if (isGone || formLostFor(opened.id)) back();
    else void addAthlete(dispatch, athlete);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another athlete is another arrival
  useEffect(() => {
    if (active) arrive();
  }, [active, isGone, opened.id]);

  return (
    <DSGlassToneProvider tone="smoke">
      <AthleteDetails key={opened.id} athlete={athlete} />
    </DSGlassToneProvider>
  );
}

function AthleteDetails({ athlete }: { athlete: Athlete }) {
  useLocale();
  const theme = useXeltoTheme();
  const { back } = useScreen<'athleteDetails'>();
  const [feed] = useState(() => createAthleteFeed(athlete.id));
  const home = useHomeFeed(feed, { athleteId: athlete.id });
  const [isKept] = useState(home.loaded);
  const { reach, scroll } = useReach();
  return (
    <SafeArea style={{ backgroundColor: theme.surface }}>
      <Row style={styles.bar}>
        <BackButton label={t('athleteTrends.back')} onPress={back} />
      </Row>
      <RefreshableScrollView
        {...scroll}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.page}
        refreshing={home.refreshing}
        onRefresh={() => void feed.load({ pull: true })}
      >
        <AthleteProfileHeader athlete={athlete} refreshKey={home.revision} />
        <AthleteActions athlete={athlete} />
        {home.loaded ? (
          <Reach value={reach}>
            <EnterOnce id="home" kept={isKept}>
              <AthleteHomeGlass
                overlayMode
                data={home.value}
                refreshKey={home.revision}
                athleteUserId={Number(athlete.id)}
                athleteSnapshot={athlete}
              />
            </EnterOnce>
          </Reach>
        ) : home.error === undefined ? (
          <View style={styles.loading}>
            <NmLoadingOverlay />
          </View>
        ) : (
          <View style={styles.failure}>
            <DataText live style={[styles.hint, { color: HOME_THEME[theme.name].t4 }]}>
              {t('coachRoster.retryHint')}
            </DataText>
            <DSButton
              variant="neutral"
              label={t('coachRoster.retry')}
              loading={home.loading}
              onPress={() => void feed.load({ invalidate: true })}
            />
          </View>
        )}
      </RefreshableScrollView>
    </SafeArea>
  );
}

const styles = StyleSheet.create({
  bar: { paddingHorizontal: 16, paddingVertical: 10 },
  page: { ...contentColumn, flexGrow: 1, paddingBottom: 48 },
  loading: { minHeight: 240 },
  failure: { alignItems: 'center', gap: 16, padding: 32 },
  hint: { fontSize: 14, lineHeight: 23, textAlign: 'center' },
});
