import { type ComponentRef, type RefObject, useRef } from 'react';
import { type ScrollViewInstance, StyleSheet, View } from 'react-native';
import { recordsOf } from '#/backend/api/readers';
import type { WorkoutRecord } from '#/backend/types';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { isRestDay } from '#/workout-model/days/restDay';
import { isCompletedWorkout } from '#/workout-model/outcomes/outcome';
import { WorkoutStructureBar } from '#/workout-model/structure/WorkoutStructureBar';
import type { IntensityThresholds } from '#/workout-model/targets/metrics';
import { WorkoutAttachments } from './attachments/WorkoutAttachments';
import { CommentEntry } from './comments/CommentEntry';
import { CommentForm } from './comments/CommentForm';
import { InsightGroup } from './InsightGroup';
import { CommentInvite } from './kit/CommentInvite';
import { NotesCard } from './kit/NotesCard';
import { SectionCard } from './kit/SectionCard';
import { StructureSteps } from './kit/StructureSteps';
import { ReportedResult } from './ReportedResult';
import { AnnualRecords } from './records/AnnualRecords';
import { SummaryHero, type SummaryHeroProps } from './SummaryHero';

interface WorkoutSummaryTabProps {
  /** The workout, with its details once they are there. */
  data: WorkoutRecord;
  /** The owner's. */
  intensityThresholds?: IntensityThresholds;
  /** The scroll view that the tab stands in. */
  scrollRef?: RefObject<ScrollViewInstance | null>;
  /** Fails when the comment wasn't stored: the text then stays in its field. */
  onCommentSubmit?: (text: string) => Promise<unknown>;
  onDeleteComment?: (id: number) => void;
  showCommentInvite?: boolean;
  onFeelingSave?: SummaryHeroProps['onFeelingSave'];
  onEditStructure?: () => void;
  /** The server has stored or removed a file of the workout. Without it files can only be looked at. */
  onAttachmentsChanged?: () => void;
}

/** What was planned and what was done in a workout. Another workout begins anew. */
export const WorkoutSummaryTab = (props: WorkoutSummaryTabProps) => (
  <Summary key={props.data.id} {...props} />
);

function Summary({
  data,
  intensityThresholds,
  scrollRef,
  onCommentSubmit,
  onDeleteComment,
  showCommentInvite = true,
  onFeelingSave,
  onEditStructure,
  onAttachmentsChanged,
}: WorkoutSummaryTabProps) {
  useLocale();
  const commentForm = useRef<ComponentRef<typeof View>>(null);
  const rest = isRestDay(data);
  const blocks = data.structure?.structure ?? [];
  const comments = recordsOf(data.comments);
  const discussed = onCommentSubmit && (rest || isCompletedWorkout(data));

  const scrollToComments = () => {
    const scroll = scrollRef?.current;
    const content = scroll?.getInnerViewRef();
    if (!content) return;
    commentForm.current?.measureLayout(content, (_x, y) =>
      scroll?.scrollTo({ y: Math.max(0, y - ROOM_ABOVE), animated: true }),
    );
  };

  return (
    <View style={styles.column}>
      {!rest && (
        <>
          <AnnualRecords records={data.annual_records} workout={data} />
          <SummaryHero workout={data} onFeelingSave={onFeelingSave} />
          {blocks.length > 0 && (
            <SectionCard
              title={t('native.n63748df71cc7')}
              subtitle={onEditStructure && t('native.n88b56bba2211')}
              onPress={onEditStructure}
            >
              <WorkoutStructureBar
                structure={blocks}
                primaryIntensityMetric={data.structure?.primaryIntensityMetric ?? 'percentOfFtp'}
                ftpValue={Number(intensityThresholds?.ftp ?? 0)}
                ltHrValue={Number(intensityThresholds?.ltHr ?? 0)}
                barHeightPercent={3.5}
                maxHeightPercent={4}
              />
            </SectionCard>
          )}
          {discussed && showCommentInvite && (
            <CommentInvite commentCount={comments.length} onPress={scrollToComments} />
          )}
          <ReportedResult workout={data} />
          <InsightGroup workout={data} />
          <StructureSteps
            {...data.structure}
            intensityThresholds={intensityThresholds}
            description={blocks.length > 0 ? null : data.description}
          />
          <WorkoutAttachments
            workoutId={data.id}
            files={data.files}
            onChanged={onAttachmentsChanged}
          />
        </>
      )}
      {discussed && (
        <View ref={commentForm}>
          <CommentForm
            label={t(rest ? 'native.nead701d8fb83' : 'native.n0a089dc24ab7')}
            onSubmit={onCommentSubmit}
          />
        </View>
      )}
      {!rest && blocks.length === 0 && Boolean(data.description) && (
        <NotesCard
          label={t('native.n4b88bdf7dd0a')}
          iconName="feather/clock"
          text={data.description}
        />
      )}
      {discussed && comments.length > 0 && (
        <SectionCard
          title={t('native.nead701d8fb83')}
          subtitle={
            comments.length > LAST_COMMENTS
              ? t('native.n9c6539d04c94', { p0: comments.length })
              : undefined
          }
        >
          {(rest ? comments : comments.slice(-LAST_COMMENTS)).map((comment) => (
            <RecordBoundary key={comment.id}>
              <CommentEntry comment={comment} onDelete={onDeleteComment} />
            </RecordBoundary>
          ))}
        </SectionCard>
      )}
    </View>
  );
}

const LAST_COMMENTS = 2;
const ROOM_ABOVE = 12;

const styles = StyleSheet.create({
  column: { width: '100%', maxWidth: 480, alignSelf: 'center', gap: 16 },
});
