import { StyleSheet, View } from 'react-native';
import { Action } from '#/design/feature/Action';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { Icon } from '#/design/text/Icon';
import { dayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { eventDateISO, type SeasonEvent } from '../../model/events';
import { racePriority } from '../../race/priorities';
import { GlassCard, PriorityBadge, PriorityRow } from '../controls/cards';
import { Label, PageText, Subtitle } from '../controls/PageText';
import { usePageTheme } from '../controls/pageTheme';
import { comingRaces, type Wizard } from '../wizard';

export interface SeasonRaces {
  loading: boolean;
  failed: boolean;
  retry: () => void;
  /** The one that is being removed. */
  removing: number | null;
  remove: (race: SeasonEvent) => void;
  /** Opens the sheet for a race, or for a new one. */
  open: (race: SeasonEvent | null) => void;
}

export function RacesStep({ wizard, races }: { wizard: Wizard; races: SeasonRaces }) {
  const page = usePageTheme();
  const listed = comingRaces(wizard);
  const add = ['+', t('native.n7a6c34f8f584')].join(' ');
  return (
    <>
      <Subtitle>{t('annualPlan.wizard.subtitles.races')}</Subtitle>
      <GlassCard>
        <Label>{t('native.ne5283850dbf3')}</Label>
        <PriorityRow color={page.pink} code="A" desc={t('native.n1a8ca827043f')} />
        <PriorityRow color={page.gold} code="B" desc={t('native.n068373a1fd95')} />
        <PriorityRow color={page.gray} code="C" desc={t('native.nc3a449d1128d')} />
      </GlassCard>
      <GlassCard>
        <Label>{t('native.nfc7ef1ef77a8')}</Label>
        {races.loading && <PageText>{t('native.nb4ad4b31d4f7')}</PageText>}
        {races.failed && (
          <>
            <PageText accessibilityRole="alert">{t('native.n8f2a79cf9c94')}</PageText>
            <Action label={t('common.retry')} onPress={races.retry} />
          </>
        )}
        {listed.length === 0 && !races.loading && !races.failed && (
          <PageText>{t('native.n21ade34cb14d')}</PageText>
        )}
        {listed.map((race) => (
          <RaceRow key={race.id} race={race} races={races} />
        ))}
        <PressTarget onPress={() => races.open(null)} style={styles.add}>
          <PageText bold color={page.pink}>
            {add}
          </PageText>
        </PressTarget>
      </GlassCard>
    </>
  );
}

function RaceRow({ race, races }: { race: SeasonEvent; races: SeasonRaces }) {
  const { row } = useAppLayout();
  const removing = races.removing === race.id;
  return (
    <Row style={styles.race}>
      <PressTarget disabled={removing} onPress={() => races.open(race)} style={[styles.body, row]}>
        <PriorityBadge {...racePriority(race)} />
        <View style={styles.fill}>
          <PageText bold size={13}>
            {race.name}
          </PageText>
          <PageText calendar size={11}>
            {dayText(eventDateISO(race))}
          </PageText>
        </View>
      </PressTarget>
      <PressTarget
        accessibilityLabel={`${t('native.n5b4f1b666b2c')}: ${race.name}`}
        disabled={removing}
        onPress={() => races.remove(race)}
      >
        <View style={[styles.delete, removing && styles.removing]}>
          <Icon name="ion/trash-outline" size={17} color="#E85D75" />
        </View>
      </PressTarget>
    </Row>
  );
}

const styles = StyleSheet.create({
  race: { gap: 4 },
  body: { flex: 1, gap: 10 },
  fill: { flex: 1 },
  delete: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 10,
    borderColor: 'rgba(232,93,117,0.35)',
    backgroundColor: 'rgba(232,93,117,0.12)',
  },
  removing: { opacity: 0.45 },
  add: {
    alignSelf: 'stretch',
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: 12,
    borderColor: 'rgba(223,32,99,0.28)',
    backgroundColor: 'rgba(223,32,99,0.07)',
  },
});
