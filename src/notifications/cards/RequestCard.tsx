/*
 * Draws a coach request in one of two forms. If this side may answer, the card names who asked and
 * offers two buttons, which hand the request itself to the callbacks. Otherwise it is a sunken
 * card with the status and the description, and pressing it opens the notice like any other.
 */
import { StyleSheet } from 'react-native';
import type { CoachAthleteRequest } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { ControlsOf } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { t } from '#/locale/translate';
import { canRespondToCoachRequest, notificationDescription } from '../kinds';
import { wasUnread } from '../readMarks';
import { Aside, Badge, NoticeCard, Words } from './NoticeCard';
import type { NotificationCardProps } from './NotificationCard';

/** A request between a coach and an athlete, for the side that was asked to answer. */
export function RequestCard({
  item,
  isCoach,
  acting,
  onOpen,
  onAccept,
  onDecline,
}: NotificationCardProps) {
  const request = item.notifiable as unknown as CoachAthleteRequest;
  const { initiated_by: by } = request;
  // A missing status becomes an empty string, both for the check below and for the badge.
  const status = request.status ?? '';
  const unread = wasUnread(item);
  if (!canRespondToCoachRequest(isCoach, status, by)) {
    return (
      <NoticeCard sunken unread={unread} onPress={() => onOpen(item)}>
        <Badge text={`${t('notices.request')} · ${status}`.trim()} />
        <Words text={notificationDescription(item.description, t('notices.requestUpdated'))} />
      </NoticeCard>
    );
  }
  const description = item.description?.trim();
  // The name is that of the side that asked: the athlete's if the athlete began, otherwise the
  // coach's.
  const name = (by === 'athlete' ? request.athlete : request.coach)?.full_name;
  // An empty name is replaced as well as a missing one, because || is used and not ??.
  const asked =
    by === 'athlete'
      ? t('notices.fromAthlete', { p0: name || t('native.n0a12fb4ffc71') })
      : t('notices.fromCoach', { p0: name || t('native.nfe93eedd4e6f') });
  // There is no onPress here, so the card can't be pressed around its buttons. While an answer is
  // on its way acting holds for both: one button shows loading and the other is disabled, so a
  // second, opposite answer can't be given.
  return (
    <NoticeCard unread={unread}>
      <Badge accent text={t('notices.request')} />
      <Words text={asked} />
      {description && <Aside text={description} />}
      <Row style={styles.answers}>
        <ControlsOf value={name ?? ''}>
          <DSButton
            size="sm"
            label={t('notices.accept')}
            loading={acting}
            onPress={() => onAccept(request)}
            style={styles.answer}
          />
          <DSButton
            size="sm"
            variant="ghost"
            label={t('notices.decline')}
            disabled={acting}
            onPress={() => onDecline(request)}
            style={styles.answer}
          />
        </ControlsOf>
      </Row>
    </NoticeCard>
  );
}

/**
 * Equal flex gives both answers the same width, however long their labels are in a language.
 */
const styles = StyleSheet.create({
  answers: { gap: 10, marginTop: 6 },
  answer: { flex: 1 },
});
