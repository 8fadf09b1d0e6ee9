import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { answerField, answerList } from '#/backend/api/readers';
import { sameId } from '#/backend/store/ids';
import type { AssistantAssignment, Athlete, CoachCandidate } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { Toaster } from '#/shell/chrome/Toaster';
import { createSender } from '#/shell/requests/createSender';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { MobileSearch } from './MobileSearch';
import { Hint, PeoplePage, PeopleSheet } from './PeopleSheet';

/** What every assistant may do. */
const PERMISSIONS = {
  view: true,
  edit_workouts: true,
  edit_zones: true,
  edit_events: true,
  manage_athlete: false,
};

interface CoachAssistantModalProps {
  visible: boolean;
  athlete: Pick<Athlete, 'id' | 'full_name'> | null | undefined;
  onClose: () => void;
  /** Athletes say themselves who helps their coach. */
  selfManaged?: boolean;
}

/** Which other coaches see an athlete's data. */
export const CoachAssistantModal = (props: CoachAssistantModalProps) => (
  <PeopleSheet visible={props.visible} onClose={props.onClose}>
    <Assistants key={props.athlete?.id} {...props} />
  </PeopleSheet>
);

function Assistants({ visible, athlete, onClose, selfManaged }: CoachAssistantModalProps) {
  const theme = useXeltoTheme();
  const athleteId = athlete?.id;
  const [found, setFound] = useState<CoachCandidate>();
  /** The search begins anew after each addition. */
  const [added, setAdded] = useState(0);
  const [removing, setRemoving] = useState<number>();
  const { busy, write } = useRequestGuard(athleteId, Number(visible));
  const read = async () =>
    answerList(await ApiService.getAthleteAssistantCoaches(athleteId ?? ''), 'assignments');
  const {
    data: assignments,
    error,
    loading,
    retry: reload,
  } = useAnswer({
    ask: visible && athleteId ? String(athleteId) : undefined,
    read,
  });
  const [sendOnce] = useState(createSender);

  const add = (coach: CoachCandidate) =>
    write(async (answer) => {
      if (!athleteId) return;
      try {
        await sendOnce({
          send: () =>
            ApiService.addAssistantCoach({
              athlete_id: athleteId,
              assistant_coach_id: coach.id,
              permissions: PERMISSIONS,
            }),
          hasArrived: async () => (await read()).some((each) => sameId(each.coach_id, coach.id)),
        });
      } catch (failure) {
        if (answer.isCurrent()) reload();
        await reportFailure(failure, answer, {
          title: 'native.n28954419dfe6',
          fallback: t('native.n0218779e6040'),
        });
        return;
      }
      if (answer.isSameSession()) {
        Toaster({
          type: 'success',
          text1: t('native.n19f797a8527e'),
          text2: t('native.n4d986a1a7474'),
        });
      }
      if (!answer.isCurrent()) return;
      setFound(undefined);
      setAdded(added + 1);
      reload();
    });

  const remove = ({ id }: AssistantAssignment) =>
    write(async (answer) => {
      setRemoving(id);
      try {
        await sendOnce({
          send: () => ApiService.removeAssistantCoach(id),
          hasArrived: async () => !(await read()).some((each) => each.id === id),
        });
        if (answer.isCurrent()) reload();
      } catch (failure) {
        if (answer.isCurrent()) reload();
        await reportFailure(failure, answer, {
          title: 'native.n28954419dfe6',
          fallback: t('native.n80e2cf52a3d6'),
        });
      }
      setRemoving(undefined);
    });
  const askToRemove = (assignment: AssistantAssignment) =>
    systemAlert(
      t('native.n9a8aa2ba958e'),
      t('native.n30e3312ce3d9', {
        p0: assignment.coach?.full_name || t('native.n38d3b201f254'),
      }),
      [
        { text: t('native.nfa7af603d430'), cancel: true },
        {
          text: t('native.n59ca629220a6'),
          destructive: true,
          onPress: () => void remove(assignment),
        },
      ],
    );

  const isAdding = busy && removing === undefined;
  return (
    <PeoplePage
      title={t('native.n7d0480b8dc20')}
      subtitle={athlete?.full_name ?? ''}
      onClose={onClose}
    >
      <Hint text={t(selfManaged ? 'athleteAssistantSettings.hint' : 'native.n28b138d4b1fc')} />
      <MobileSearch<CoachCandidate>
        key={added}
        label={t('native.n78ce03de1109')}
        find={async (mobile) =>
          answerField(await ApiService.searchAssistantCoachByMobile(mobile), 'coach')
        }
        onFound={setFound}
        nobody={t('native.n1679c46cd733')}
        disabled={isAdding}
      />
      {found && (
        <Person
          name={found.full_name}
          line={found.mobile}
          color={theme.accent}
          action={
            <DSButton
              size="sm"
              label={t('native.n50c8d65df6bb')}
              loading={isAdding}
              disabled={removing !== undefined}
              onPress={() => void add(found)}
            />
          }
        />
      )}
      <Heading style={styles.heading}>{t('native.n986ec588dfb9')}</Heading>
      {loading && <NmActivityIndicator color={theme.accent} />}
      {error !== undefined && (
        <Row style={styles.failure}>
          <DataText
            accessibilityRole="alert"
            style={[styles.failureText, { color: theme.errorText }]}
          >
            {t('fitnessProgress.error')}
          </DataText>
          <DSButton variant="ghost" size="sm" label={t('coachRoster.retry')} onPress={reload} />
        </Row>
      )}
      {(assignments?.length === 0 || !athleteId) && <Hint text={t('native.nd4672d427e64')} />}
      {assignments?.map((assignment) => {
        const { id, coach, coach_id } = assignment;
        const name = coach?.full_name || t('native.n6b841a1370c8', { p0: coach_id ?? '' });
        return (
          <Person
            key={id}
            name={name}
            line={coach?.mobile || coach?.email}
            color={theme.hairline}
            action={
              <PressTarget
                accessibilityLabel={`${t('native.n59ca629220a6')} · ${name}`}
                disabled={busy}
                onPress={() => askToRemove(assignment)}
              >
                <Icon
                  name={removing === id ? 'ion/hourglass-outline' : 'ion/trash-outline'}
                  size={20}
                  color={theme.name === 'dark' ? '#FF6B3D' : theme.errorText}
                />
              </PressTarget>
            }
          />
        );
      })}
    </PeoplePage>
  );
}

interface PersonProps {
  name: string | null | undefined;
  line: string | null | undefined;
  /** Of the edge. */
  color: string;
  action: React.ReactNode;
}

function Person({ name, line, color, action }: PersonProps) {
  const theme = useXeltoTheme();
  return (
    <Row style={[styles.person, { borderColor: color, backgroundColor: theme.surfaceRaised }]}>
      <View style={styles.texts}>
        <DataText style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}>
          {name}
        </DataText>
        <DataText style={[styles.line, { color: theme.textSubtle }]}>{line}</DataText>
      </View>
      {action}
    </Row>
  );
}

const styles = StyleSheet.create({
  heading: { fontSize: 15, lineHeight: 24 },
  failure: { gap: 8 },
  failureText: { flex: 1, fontSize: 13, lineHeight: 20 },
  person: { gap: 8, padding: 12, borderWidth: 1, borderRadius: 16 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 14, lineHeight: 23 },
  line: { fontSize: 12, lineHeight: 19 },
});
