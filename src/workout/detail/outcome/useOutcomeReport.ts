import { useState } from 'react';
import type { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { answerRecord } from '#/backend/api/readers';
import { type OutcomeBody, sentOutcome } from '#/backend/api/workoutCalls';
import { workoutOf } from '#/backend/api/workoutReads';
import { discardFiles, pickFiles } from '#/backend/files/ownFiles';
import type { AthleteOutcome, Id, WorkoutRecord } from '#/backend/types';
import { t } from '#/locale/translate';
import type { LocalFile } from '#/platform/localFile';
import { tellRefusal } from '#/rides/chosenFiles';
import { importWorkoutFile } from '#/rides/importWorkoutFile';
import { createJoin } from '#/shell/requests/joinChanges';
import { showFailure } from '#/shell/requests/reportFailure';
import type { AnswerChecks } from '#/shell/requests/requestGuard';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import {
  LinkedMeanwhile,
  type Report,
  refuseUnknownLink,
} from '../../planning/entry/linkedMeanwhile';
import {
  joinForms,
  linkedOutcome,
  type OutcomeForm,
  outcomeBody,
  outcomeForm,
} from './outcomeForm';

export type OutcomeApi = Pick<
  typeof ApiService,
  'getWorkoutDay' | 'saveWorkoutOutcome' | 'clearWorkoutOutcome' | 'getWorkoutOutcomeActivities'
>;

interface OutcomeReportOptions {
  workout: WorkoutRecord;
  athleteId: Id;
  onSaved: (report: AthleteOutcome | null) => void;
  api: OutcomeApi;
}

const UPLOAD_MESSAGES = {
  pending: 'workoutOutcome.processing',
  waiting: 'calendarUpload.waiting',
  failed: 'workoutOutcome.error',
} as const;

/** The report of a workout, and the sheet in which it is made, changed and cleared. */
export function useOutcomeReport({ workout, athleteId, onSaved, api }: OutcomeReportOptions) {
  const [report, setReport] = useState<Report>(workout.athlete_outcome);
  const [followed, setFollowed] = useState<Report>(workout.athlete_outcome);
  const [open, setOpen] = useState(false);
  const reported = { ...workout, athlete_outcome: report };
  const [form, setForm] = useState<OutcomeForm>(() => outcomeForm(reported));
  const [opened, setOpened] = useState(form);
  const [join, beginJoin] = useState(createJoin);
  const [uploading, setUploading] = useState(false);
  const [uploads, setUploads] = useState(0);
  /** Whoever closes the sheet during an upload wants nothing of it any more. */
  const [closings, setClosings] = useState(0);
  const { write, busy } = useRequestGuard(workout.id, closings);

  if (!open && workout.athlete_outcome !== followed) {
    setFollowed(workout.athlete_outcome);
    setReport(workout.athlete_outcome);
  }

  const change = (next: Partial<OutcomeForm>) => setForm((before) => ({ ...before, ...next }));

  /** Sends a report, or takes back the one that there is. */
  async function send(
    body: OutcomeBody | null,
    { isCurrent, isSameSession }: AnswerChecks,
  ): Promise<void> {
    const answer = await join.send(() =>
      body
        ? api.saveWorkoutOutcome(workout.id, body, athleteId)
        : api.clearWorkoutOutcome(workout.id, athleteId),
    );
    const saved = body && (answerRecord(answer)?.outcome ?? sentOutcome(body));
    if (isCurrent()) {
      setReport(saved);
      setOpen(false);
    }
    // The workout has changed even if nobody looks at it any more.
    if (isSameSession()) onSaved(saved);
  }

  function explain(failure: unknown, answer: AnswerChecks): Promise<void> {
    const isNews = failure instanceof LinkedMeanwhile;
    const message = isNews ? 'workoutOutcome.linkedMeanwhile' : 'workoutOutcome.error';
    const show = () => {
      if (isNews) setReport(failure.report);
      change({ message });
    };
    return showFailure(failure, answer, show, { fallback: t(message) });
  }

  /** Sends what is made of the workout as it is by now. */
  async function sendOver(
    answer: AnswerChecks,
    make: (newest: WorkoutRecord) => OutcomeBody | null,
    ...known: AthleteOutcome[]
  ): Promise<void> {
    const subject = workoutOf(workout.id);
    const ask: typeof subject.ask = (options) => api.getWorkoutDay(workout.id, options);
    const newest = await read({ ...subject, ask }, { force: true });
    refuseUnknownLink(newest.athlete_outcome, report, ...known);
    await send(make(newest), answer);
  }

  function sendLink(answer: AnswerChecks, activityId: number): Promise<void> {
    const body = linkedOutcome(activityId, form.note);
    // The same one is there already where its answer was lost.
    return sendOver(answer, () => body, sentOutcome(body));
  }

  const save = (work: (answer: AnswerChecks) => Promise<void>) =>
    write(async (answer) => {
      change({ message: '' });
      try {
        await work(answer);
      } catch (failure) {
        await explain(failure, answer);
      }
    });

  /** What the form says, over what somebody else has reported since it was opened. */
  function joinedBody(newest: WorkoutRecord): OutcomeBody {
    const joined = joinForms(form, opened, outcomeForm(newest), join);
    // A report that is gone has nothing to say to the one that takes its place.
    return outcomeBody(report && !newest.athlete_outcome ? form : joined, workout);
  }

  const upload = () =>
    write(async (answer) => {
      change({ message: '' });
      setUploading(true);
      let files: LocalFile[] = [];
      try {
        files = await pickFiles();
        const [file] = files;
        if (!file || !answer.isCurrent()) return;
        if (!/\.(fit|tcx)$/i.test(file.name)) {
          change({ message: 'workoutOutcome.invalidFile' });
          return;
        }
        const { kind, item, message } = await importWorkoutFile(file, athleteId);
        if (!answer.isCurrent()) {
          // No sheet is left that could say so.
          if (kind === 'failed' && answer.isSameSession()) tellRefusal(file.name, message);
          return;
        }
        setUploads((count) => count + 1);
        if (kind === 'processed') {
          // From here on there is a report to be saved: the sheet waits for it.
          setUploading(false);
          await sendLink(answer, Number(item?.workout_id));
          return;
        }
        change({ message: UPLOAD_MESSAGES[kind] });
      } catch (failure) {
        if (answer.isCurrent()) await explain(failure, answer);
      } finally {
        void discardFiles(files);
        if (answer.isCurrent()) setUploading(false);
      }
    });

  return {
    /** With the report as it stands now. */
    workout: reported,
    form,
    /** The form as it was before anything was entered. */
    opened,
    change,
    open,
    busy,
    uploading,
    /** Another number asks for the activities again: an uploaded one may be among them. */
    uploads,
    clear: () => void save((answer) => sendOver(answer, () => null)),
    link: (activityId: number) => void save((answer) => sendLink(answer, activityId)),
    upload,
    submit() {
      try {
        outcomeBody(form, workout);
        void save((answer) => sendOver(answer, joinedBody));
      } catch {
        const byEffort = form.entry.loadMethod === 'rpe';
        change({ message: byEffort ? 'actualEntry.invalidRpe' : 'actualEntry.invalid' });
      }
    },
    begin() {
      const begun = outcomeForm(reported);
      setForm(begun);
      setOpened(begun);
      beginJoin(createJoin);
      setOpen(true);
    },
    close() {
      if (busy && !uploading) return;
      setUploading(false);
      setClosings((count) => count + 1);
      setOpen(false);
    },
  };
}

export type OutcomeReport = ReturnType<typeof useOutcomeReport>;
