/*
 * Shows the metrics read from a medical report in a bottom sheet, and lets the user open its file
 * or delete it. The metrics are asked for while the sheet is visible; until they arrive, the count
 * stored with the document fills the status line. Viewing and deleting share one request guard, so
 * either one makes both buttons busy. Deleting takes two steps: the button opens a question, and
 * its confirmation sends the request, after which the sheet closes and the caller is told.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import { serverUrl } from '#/backend/api/urls';
import { openFile } from '#/backend/files/openFile';
import type { HealthDocument } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DeleteDialog } from '#/design/sheets/DeleteDialog';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { deletionQuestion } from '../actions/itemDeletion';
import { DOCUMENT_ENDINGS } from '../upload/fileKinds';
import { healthDocumentTitle } from './documentTitle';

interface HealthDocumentDetailModalProps {
  visible: boolean;
  doc: HealthDocument | null | undefined;
  onClose: () => void;
  /** Without it the document can't be deleted. */
  onDeleted?: () => void;
}

/**
 * The check sits outside the sheet so that its hooks run with a document at hand. When `doc`
 * becomes null the sheet is unmounted and loses its state.
 */
export const HealthDocumentDetailModal = ({ doc, ...sheet }: HealthDocumentDetailModalProps) =>
  doc ? <Sheet {...sheet} doc={doc} /> : null;

/**
 * The intersection narrows `doc` to a present document, so the sheet needs no null checks.
 */
type SheetProps = HealthDocumentDetailModalProps & { doc: HealthDocument };

/** What was read from a medical report, with the ways to see and to delete it. */
function Sheet({ visible, doc, onClose, onDeleted }: SheetProps) {
  const theme = useXeltoTheme();
  const { height } = useWindowDimensions();
  // A hidden sheet names nothing to ask for, while `about` goes on naming the document that the
  // answer belongs to.
  const { data: metrics = [], loading } = useAnswer({
    ask: visible ? String(doc.id) : undefined,
    about: String(doc.id),
    read: async () => answerList(await ApiService.getHealthDocument(doc.id), 'saved_metrics'),
  });
  const { write, busy } = useRequestGuard(doc.id);
  // Tells which button shows progress. It isn't cleared when the work ends, so it has meaning only
  // together with `busy`.
  const [action, setAction] = useState<'view' | 'delete'>();
  const [asking, setAsking] = useState(false);
  // `||` rather than `??`, because an empty list has the length 0 and must give way to the stored
  // count: with nothing read yet and 5 stored, 5 is shown.
  const count = metrics.length || doc.saved_metrics_count || 0;
  const saved = count ? t('native.ne3d117179ba4', { p0: count }) : '';
  // The count's text follows the status without a space, so the translation has to bring its own
  // separator.
  const status = `${t('native.n732f7c68b9cb')} ${doc.status ?? '—'}${saved}`;

  // Opens the report's file. A failure is reported here and not thrown on, so the sheet stays open
  // for another try.
  const view = () =>
    write(async (answer) => {
      setAction('view');
      const url = serverUrl`/health-documents/${doc.id}/file`;
      // An empty name is replaced too: document 12 without one is called "health-12".
      const name = doc.original_filename || `health-${doc.id}`;
      const record = { record: 'healthDocument', recordId: doc.id, id: doc.id } as const;
      try {
        // Nothing but a report is opened, whatever bears its name.
        await openFile({ ...record, name, url, withToken: true }, { endings: DOCUMENT_ENDINGS });
      } catch (failure) {
        const fallback = t('native.n5328277c9d02');
        await reportFailure(failure, answer, { title: 'native.n28954419dfe6', fallback });
      }
    });

  // Runs once the question is confirmed. The sheet and the caller hear of the deletion after the
  // server has accepted it, so a failed request leaves the report in place.
  const remove = () =>
    write(async (answer) => {
      setAction('delete');
      try {
        await ApiService.deleteHealthDocument(doc.id);
        // If the session changed while the request ran, its result concerns someone else's screen:
        // no toast, no closing and no call to `onDeleted`.
        if (!answer.isSameSession()) return;
        const [text1, text2] = [t('native.n1443bc3d141b'), t('native.n82c93aaaef58')];
        Toaster({ type: 'success', text1, text2 });
        // Asks for the sheet to be closed before the caller reacts to the deletion, which may take
        // the document away.
        onClose();
        onDeleted?.();
      } catch (failure) {
        const fallback = t('native.ne802ae1190f7');
        await reportFailure(failure, answer, { title: 'native.n28954419dfe6', fallback });
      }
      // Reached after a reported failure as well, so the question goes away and the delete button
      // can be pressed again.
      setAsking(false);
    });

  // The delete button does no more than open the question; `remove` is bound to the dialog's
  // confirmation. The metrics scroll within 22% of the window's height, 176 of 800 for instance,
  // which keeps the buttons below within reach. Without a stored file, a note takes the place of
  // the view button.
  return (
    <DSBottomSheet
      visible={visible}
      onClose={onClose}
      title={healthDocumentTitle(doc)}
      subtitle={doc.original_filename}
    >
      <DataText kind="mediumTight" tone="muted">
        {status}
      </DataText>
      <LoadingContent
        loading={loading}
        renderContent={() =>
          metrics.length > 0 && (
            <>
              <Heading style={styles.heading}>{t('native.n8ef5beb9e56e')}</Heading>
              <ScrollView nestedScrollEnabled style={{ maxHeight: height * 0.22 }}>
                {metrics.map((metric, index) => (
                  <MetricRow key={metric.key ?? index} metric={metric} />
                ))}
              </ScrollView>
            </>
          )
        }
      />
      {doc.has_file ? (
        <DSButton
          label={t('native.n63afa072192e')}
          loading={busy && action === 'view'}
          disabled={busy}
          onPress={view}
          style={styles.button}
        />
      ) : (
        <DataText kind="mediumTight" tone="muted" style={styles.missing}>
          {t('native.n96de7ec24fe6')}
        </DataText>
      )}
      {onDeleted && (
        <PressTarget
          disabled={busy}
          onPress={() => setAsking(true)}
          style={[styles.delete, { borderColor: theme.errorText }, busy && styles.faded]}
        >
          <DataText style={{ fontSize: 14, fontFamily: theme.fontBold, color: theme.errorText }}>
            {t(busy && action === 'delete' ? 'native.na6ac55ec78fe' : 'native.n58f04691882b')}
          </DataText>
        </PressTarget>
      )}
      <DeleteDialog
        visible={asking}
        {...deletionQuestion(t('native.n39402c4d8636'))}
        busy={busy}
        onConfirm={remove}
        onClose={() => setAsking(false)}
      />
    </DSBottomSheet>
  );
}

/**
 * Taken from the document's own type, so a change to its metrics reaches the row.
 */
type SavedMetric = NonNullable<HealthDocument['saved_metrics']>[number];

/**
 * An empty label gives way to the key, then to a dash. The value is replaced just when it is null
 * or undefined, so a measured 0 with the unit "mg" reads "0 mg", while a missing value reads "—
 * mg".
 */
function MetricRow({ metric: { key, label, value, unit } }: { metric: SavedMetric }) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  return (
    <View style={[styles.metric, row, { borderBottomColor: theme.hairline }]}>
      <DataText style={[styles.label, { color: theme.textMuted }]}>{label || key || '—'}</DataText>
      <DataText kind="mediumTight" bold>
        {[value ?? '—', unit].filter((part) => part !== undefined && part !== '').join(' ')}
      </DataText>
    </View>
  );
}

/**
 * `label` takes the width that the value leaves and may shrink, so a long name wraps instead of
 * pushing the value out of the row.
 */
const styles = StyleSheet.create({
  heading: { marginTop: 12, marginBottom: 4, fontSize: 14 },
  metric: {
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingVertical: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  label: { flex: 1, minWidth: 0, fontSize: 13 },
  button: { alignSelf: 'stretch', marginTop: 16 },
  missing: { marginTop: 16, textAlign: 'center' },
  delete: { alignSelf: 'stretch', marginTop: 10, borderWidth: 1, borderRadius: 99 },
  faded: { opacity: 0.6 },
});
