import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isRecord } from '#/backend/api/readers';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import type { CalendarEvent } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { contentColumn, useAppLayout } from '#/design/layout';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DSFrostedSurface } from '#/design/surfaces/frosted';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoType } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { WhoseName } from '#/shell/chrome/WhoseName';
import type { EventScreenParams } from '#/shell/navigation/routeParams';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { CalendarCardBackdrop } from '../../agenda/CardBackdrop';
import { calendarEventArtKind } from '../../agenda/eventArt';
import { calendarEventArtSources } from '../../agenda/eventPictures';
import { useMayEditEntries } from '../../editRights';
import { formDay } from '../formDay';
import { useEvent } from './useEvent';

/** A race or another event: what it is, what became of it, and the ways to change and delete it. */
export function Event() {
  const { params } = useScreen<'event'>();
  return <Shown key={params.code} />;
}

function Shown() {
  useLocale();
  const theme = useXeltoTheme();
  const { chevronBackIcon } = useAppLayout();
  const { params, open, back } = useScreen<'event'>();
  const { event, owner, busy, failure, load, remove } = useEvent(params.code, params.userId, back);
  const mayEdit = useMayEditEntries(owner);
  const [deleting, setDeleting] = useState(false);
  const edit = () =>
    event && open('eventForm', { data: { ...formData(event, params), user_id: owner } });
  const confirm = () => void remove().finally(() => setDeleting(false));
  return (
    <Page
      header={false}
      top={
        <Row ref={wayOut} style={styles.buttons}>
          <DSButton
            variant="glass"
            icon={<Icon name={`ion/${chevronBackIcon}`} size={18} color={theme.text} />}
            label={t('common.back')}
            onPress={back}
            style={styles.button}
          />
          {mayEdit && (
            <DSButton
              variant="glass"
              label={t('common.edit')}
              disabled={!event || busy}
              onPress={edit}
              style={styles.button}
            />
          )}
        </Row>
      }
    >
      {busy && <NmActivityIndicator color={theme.accentText} />}
      {failure !== undefined && (
        <>
          <DataText accessibilityRole="alert" kind="large" tone="error" style={styles.failure}>
            {extractApiErrorMessage(failure, t('uiStates.loadBody'))}
          </DataText>
          <DSButton variant="neutral" label={t('common.retry')} onPress={load} />
        </>
      )}
      <WhoseName id={owner} />
      {event && <EventCard event={event} status={statusOf(event, params)} />}
      {event && mayEdit && (
        <DSButton variant="ghost" label={t('common.delete')} onPress={() => setDeleting(true)} />
      )}
      <DSBottomSheet
        visible={deleting}
        title={t('common.delete')}
        onClose={() => setDeleting(false)}
      >
        <DSButton variant="danger" label={t('common.delete')} loading={busy} onPress={confirm} />
      </DSBottomSheet>
    </Page>
  );
}

/** What became of it, or how long it is until then, as far as the opener has said so. */
function statusOf(
  { participation_status: status }: CalendarEvent,
  { bool: ahead, untilEvent }: EventScreenParams,
): string {
  if (status) return t(`eventOutcome.${status}`);
  return (ahead && String(untilEvent ?? '')) || t('eventOutcome.unknown');
}

/** The form is told the sport as `id`. */
function formData(event: CalendarEvent, { code, year, month, day }: EventScreenParams) {
  const { sport_type_id: sport } = event;
  const id = Number(isRecord(sport) ? sport.id : sport);
  return { ...event, eventId: code, id, date: formDay([year, month, day].join('/')) };
}

function EventCard({ event, status }: { event: CalendarEvent; status: string }) {
  const theme = useXeltoTheme();
  const texts = [
    [t('eventOutcome.rank'), event.result_rank],
    [t('eventOutcome.result'), event.result_text],
    [t('eventOutcome.feedback'), event.athlete_feedback],
    [t('eventForm.field.description'), event.description],
  ].map(([caption, value]) => ({ caption, text: String(value ?? '') }));
  return (
    <DSFrostedSurface style={styles.card}>
      <View style={styles.art}>
        <CalendarCardBackdrop
          source={calendarEventArtSources[calendarEventArtKind(event)]}
          dark={theme.name === 'dark'}
        />
      </View>
      <View style={styles.texts}>
        <Heading ofScreen style={xeltoType.title}>
          {event.name ?? ''}
        </Heading>
        <DataText style={[xeltoType.body, { color: theme.textMuted }]}>{status}</DataText>
        {texts.map(
          ({ caption, text }) =>
            text.trim() !== '' && (
              <View key={caption} style={styles.pair}>
                <DataText style={[xeltoType.small, { color: theme.textMuted }]}>{caption}</DataText>
                <DataText selectable style={[xeltoType.body, { color: theme.text }]}>
                  {text}
                </DataText>
              </View>
            ),
        )}
      </View>
    </DSFrostedSurface>
  );
}

const styles = StyleSheet.create({
  buttons: {
    ...contentColumn,
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  button: { minWidth: 120 },
  failure: { textAlign: 'center' },
  card: { overflow: 'hidden' },
  art: { aspectRatio: 3 },
  texts: { gap: 8, padding: 16 },
  pair: { gap: 2, marginTop: 8 },
});
