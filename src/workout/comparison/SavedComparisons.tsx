import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import type { Id } from '#/backend/types';
import { ChartIconButton } from '#/charts/render/card/ChartIconButton';
import { ChartNeuCard } from '#/charts/render/card/ChartNeuCard';
import { PressTarget } from '#/design/motion/PressTarget';
import { DeleteDialog } from '#/design/sheets/DeleteDialog';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { LoadFailure } from '#/shell/chrome/LoadFailure';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { readComparisons, type SavedComparison } from './saved';

interface SavedComparisonsProps {
  owner: Id;
  onOpen: (saved: SavedComparison) => void;
}

/** The comparisons that were kept for an athlete, to open again or delete. */
export function SavedComparisons({ owner, onOpen }: SavedComparisonsProps) {
  const theme = useXeltoTheme();
  const { busy, write } = useRequestGuard(owner);
  const [deleted, setDeleted] = useState<SavedComparison>();
  const [asking, setAsking] = useState(false);
  const { data, error, loading, retry } = useAnswer({
    ask: String(owner),
    read: (signal) => readComparisons(owner, { signal }),
  });
  const remove = () =>
    write(async (answer) => {
      const { apiId } = deleted ?? {};
      if (apiId !== undefined) {
        try {
          await ApiService.deleteComparison(apiId);
        } catch (failure) {
          await reportFailure(failure, answer, { title: 'native.ne8bb85d28232' });
          return;
        }
      }
      if (!answer.isCurrent()) return;
      setAsking(false);
      retry();
    });

  const content = () => {
    if (data?.length) {
      return (
        <View style={styles.list}>
          {data.map((saved) => (
            <SavedRow
              key={saved.id}
              saved={saved}
              onPress={() => onOpen(saved)}
              onDelete={() => {
                setDeleted(saved);
                setAsking(true);
              }}
            />
          ))}
        </View>
      );
    }
    return (
      <ChartNeuCard innerStyle={styles.nothing}>
        {error ? (
          <LoadFailure onRetry={retry}>{t('comparison.savedFailed')}</LoadFailure>
        ) : (
          <DataText style={{ color: theme.textMuted }}>{t('native.n74ff8ac02788')}</DataText>
        )}
      </ChartNeuCard>
    );
  };
  return (
    <>
      <LoadingContent loading={loading} renderContent={content} />
      <DeleteDialog
        visible={asking}
        title={t('native.n63cd00cc5006')}
        question={t('native.nfc54a058c475', { p0: deleted?.name ?? '' })}
        yes={t('native.n59ca629220a6')}
        busy={busy}
        onConfirm={() => void remove()}
        onClose={() => setAsking(false)}
      />
    </>
  );
}

interface SavedRowProps {
  saved: SavedComparison;
  onPress: () => void;
  onDelete: () => void;
}

function SavedRow({ saved: { name, session }, onPress, onDelete }: SavedRowProps) {
  const { isRtl } = useLocale();
  const titles = [session.workoutA, session.workoutB].map((workout) => workout?.title || MISSING);
  return (
    <View>
      <PressTarget onPress={onPress} onLongPress={onDelete} style={styles.press}>
        <ChartNeuCard compact innerStyle={isRtl ? styles.roomLeft : styles.roomRight}>
          <View style={styles.lines}>
            <DataText numberOfLines={2} kind="large" bold>
              {name}
            </DataText>
            <DataText kind="smallLoose" tone="muted">
              {titles.join(' · ')}
            </DataText>
          </View>
        </ChartNeuCard>
      </PressTarget>
      <View style={[styles.delete, isRtl ? styles.left : styles.right]}>
        <ChartIconButton
          name="ion/trash-outline"
          label={`${t('native.n63cd00cc5006')}: ${name}`}
          onPress={onDelete}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: 12 },
  nothing: { alignItems: 'center', paddingVertical: 24 },
  press: { alignItems: 'stretch' },
  lines: { gap: 4 },
  // For the button that lies over the card's end.
  roomLeft: { paddingLeft: 60 },
  roomRight: { paddingRight: 60 },
  delete: { position: 'absolute', top: 0, bottom: 0, justifyContent: 'center' },
  left: { left: 8 },
  right: { right: 8 },
});
