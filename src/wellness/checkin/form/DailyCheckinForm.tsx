/*
 * Shows the daily check-in as a bottom sheet that asks the open questions one at a time and ends
 * in a review, from which the answers are sent. The draft belongs to the caller: every edit goes
 * out through `onChange` and comes back as a prop, while the sheet keeps only its place in the
 * flow. Completed or pending answers skip the questions and show the review at once. The main
 * button continues, saves or retries depending on that state, and failures appear in a box below
 * the content.
 */
import { useEffect, useRef, useState } from 'react';
import {
  Animated,
  type ScrollViewInstance,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DSButton } from '#/design/controls/DSButton';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { ModalBase } from '#/design/sheets/ModalBase';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { useArrival } from '#/design/text/arrival';
import { DataText } from '#/design/text/DataText';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import { monotonicNow } from '#/platform/device';
import type { CheckinSport } from '#/workout-model/sports/checkinSport';
import { questionKeys, validDraft } from '../checkinModel';
import type {
  DailyCheckinDay,
  DailyCheckinDraft,
  DailyCheckinErrorCode,
  RefusedReadings,
} from '../types';
import { dayName } from '../zoneDay';
import { checkinMaterial } from './checkinMaterial';
import { beginFlow, canGoBack, type Flow, goBack, goOn, positionIn, reopen } from './flow';
import { QuestionStep } from './QuestionStep';
import { ReviewBody } from './ReviewBody';
import { SheetFooter } from './SheetFooter';
import { SheetHeader } from './SheetHeader';

/**
 * `completed`, `pending`, `busy` and `error` come from outside and together decide what the sheet
 * shows and allows. The form itself never changes them; it only calls back.
 */
export interface DailyCheckinFormProps {
  visible: boolean;
  draft: DailyCheckinDraft | null;
  /** The day that the draft is about. */
  today: DailyCheckinDay | null;
  /** That day is not today's any more. */
  isOver?: boolean;
  completed: boolean;
  /** The draft's answers wait to be sent. */
  pending: boolean;
  busy: boolean;
  error: DailyCheckinErrorCode;
  refusedReadings?: RefusedReadings;
  sport?: CheckinSport;
  onChange: (draft: DailyCheckinDraft) => void;
  onClose: () => void;
  onSubmit: () => void;
  onRetry: () => void;
  /** Answers whether the server's version has come. */
  onReload: () => Promise<boolean>;
  onConnect: () => void;
  onEditCompleted?: () => void;
}

/**
 * With one of these, pending answers can't just be sent again, so the retry button is off. The
 * remaining errors leave it on.
 */
const refusals: readonly DailyCheckinErrorCode[] = [
  'conflict',
  'invalid',
  'auth',
  'dayChanged',
  'storage',
];
/**
 * For these the error box offers to load the server's version in place of the local answers.
 */
const reloadable: readonly DailyCheckinErrorCode[] = ['conflict', 'invalid', 'dayChanged'];

const DOUBLE_PRESS_MS = 400;

/** The day's questions one by one, and what became of the answers. */
export function DailyCheckinForm(props: DailyCheckinFormProps) {
  const { draft, visible, busy, pending, onClose } = props;
  if (!draft) return null;
  // The sending goes on without the form.
  const close = () => {
    // While the answers are being sent but aren't pending yet, closing is ignored.
    if (!busy || pending) onClose();
  };
  return (
    <ModalBase
      visible={visible}
      presentation="sheet"
      animationType="slide"
      avoidKeyboard
      closeLabel={null}
      onRequestClose={close}
    >
      <Sheet {...props} draft={draft} onClose={close} />
    </ModalBase>
  );
}

function Sheet(props: DailyCheckinFormProps & { draft: DailyCheckinDraft }) {
  const { visible, draft, today, completed, pending, busy, error, sport, onClose } = props;
  const pastDay = props.isOver ? dayName(draft.date) : undefined;
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  // The date serves as the key of an opening and the empty string as "closed", so both a reopening
  // and a change of day restart the flow.
  const [flow, setFlow] = useFlow(draft, visible ? draft.date : '');
  const locked = completed || pending;
  const disabled = busy || pending;
  // Past the last question the lookup gives undefined, and that is what stands for the review from
  // here on. Locked answers get there whatever the step is.
  const question = locked ? undefined : questionKeys[flow.step];
  // Whenever this string changes, the sheet scrolls to its top and fades in. Typing or choosing an
  // answer leaves it alone.
  const content = `${flow.step} ${completed} ${pending}`;
  const { scrollRef, opacity } = useEntrance(content);
  const heading = useArrival(content);

  // Pending answers that are merely offline are waiting, not failing. The check against the empty
  // string also narrows `error` to the type that the error box takes.
  const isFailure = error !== '' && !completed && !(pending && error === 'offline');
  // The error box is the last thing in the scroll view. This effect has to come after the one in
  // `useEntrance`: when content and failure change together, that one scrolls to the top first and
  // this one then brings the error into view.
  useEffect(() => {
    if (isFailure) scrollRef.current?.scrollToEnd();
  }, [isFailure, scrollRef]);

  // Null means that there is no step to go to, and closes the form. A move to another step is
  // dropped while the form is disabled, but closing still goes through.
  const jump = (next: Flow | null) => {
    if (!next) onClose();
    else if (!disabled) setFlow(next);
  };
  /** When the main button was pressed last, if nothing was answered since. */
  const pressedAt = useRef(Number.NEGATIVE_INFINITY);
  const onChange = (next: DailyCheckinDraft) => {
    // An answer between two presses makes the second one deliberate. The time since minus infinity
    // is infinite, so it can't fall below the limit.
    pressedAt.current = Number.NEGATIVE_INFINITY;
    props.onChange(next);
  };
  const refused = refusals.includes(error);
  // Pending answers are held back only by a refusal. Otherwise the draft alone decides, so refused
  // readings can be corrected and saved again.
  const blocked = pending ? refused : !validDraft(draft);
  const main = {
    label: t(`dailyCheckin.${mainLabel(busy, question !== undefined, pending)}`),
    disabled: question ? draft.answers[question] == null : blocked,
    onPress() {
      // A double press would also press what takes the button's place, such as "Save".
      const isSecond = monotonicNow() - pressedAt.current < DOUBLE_PRESS_MS;
      // Ignored presses count too: of presses at 0, 300 and 600 ms the third is also dropped,
      // because it comes 300 ms after the second.
      pressedAt.current = monotonicNow();
      if (isSecond) return;
      if (question) jump(goOn(flow));
      else if (pending) props.onRetry();
      else props.onSubmit();
    },
  };

  // In a window 844 high without a top inset this gives 844 - 12 - 10 = 822. The header then takes
  // 270 over a question, as 0.34 · 822 is above its limit, and 160 over the review.
  const height = Math.min(window.height - Math.max(insets.top, 12) - 10, 850);
  const width = Math.min(window.width, 500);
  const background = question ? checkinMaterial.graphite : checkinMaterial.paper;
  return (
    <View style={styles.frame}>
      <View
        testID="daily-checkin-scenic"
        style={[
          styles.sheet,
          {
            height,
            width,
            backgroundColor: background,
            paddingBottom: Math.max(insets.bottom, 10),
          },
        ]}
      >
        <SheetHeader
          width={width}
          background={background}
          sport={sport}
          question={question}
          completed={completed}
          pending={pending}
          pastDay={pastDay}
          height={
            question ? Math.min(270, Math.max(170, 0.34 * height)) : Math.min(160, 0.22 * height)
          }
          canGoBack={canGoBack(flow)}
          progress={`${positionIn(flow) + 1} / ${flow.steps.length}`}
          disabled={busy && !pending}
          onBack={() => (locked ? onClose() : jump(goBack(flow)))}
        />
        <FormScrollView
          ref={scrollRef}
          style={styles.scroll}
          contentContainerStyle={styles.content}
        >
          <Animated.View style={[question && styles.fill, { opacity }]}>
            {question ? (
              <QuestionStep
                question={question}
                draft={draft}
                disabled={disabled}
                heading={heading}
                onChange={onChange}
              />
            ) : (
              <ReviewBody
                draft={draft}
                today={today}
                pastDay={pastDay}
                completed={completed}
                pending={pending}
                disabled={disabled}
                refused={refused}
                sport={sport}
                heading={heading}
                onChange={onChange}
                refusedReadings={props.refusedReadings}
                onConnect={props.onConnect}
                onReopen={(step) => jump(reopen(flow, step))}
              />
            )}
          </Animated.View>
          {isFailure && (
            <ErrorBox error={error} busy={busy} day={draft.date} onReload={props.onReload} />
          )}
        </FormScrollView>
        <SheetFooter
          completed={completed}
          pending={pending}
          busy={busy}
          main={main}
          onClose={onClose}
          dark={question !== undefined}
          canGoBack={canGoBack(flow)}
          onBack={() => jump(goBack(flow))}
          onEdit={props.onEditCompleted}
        />
      </View>
    </View>
  );
}

/**
 * The order matters: sending hides both other states, and a question comes before saving or
 * retrying.
 */
function mainLabel(busy: boolean, asks: boolean, pending: boolean): KeyBelow<'dailyCheckin'> {
  if (busy) return 'experience.sending';
  if (asks) return 'experience.continue';
  return pending ? 'retry' : 'save';
}

/** Begins anew whenever the form opens, and for another day. */
function useFlow(draft: DailyCheckinDraft, opened: string) {
  // The key is stored with the flow, so that a render can tell whether the flow belongs to the
  // present opening.
  const [held, setHeld] = useState(() => ({ opened, flow: beginFlow(draft) }));
  let current = held;
  // Setting state while rendering makes React render again at once, and the condition is what
  // keeps this from looping. `current` already holds the new flow for this pass. On closing the
  // old flow is kept, so the sheet doesn't jump to another question while it slides away.
  if (held.opened !== opened) {
    current = { opened, flow: opened ? beginFlow(draft) : held.flow };
    setHeld(current);
  }
  return [current.flow, (flow: Flow) => setHeld({ opened, flow })] as const;
}

const FADE_MS = 150;

/** What is new in the sheet fades in, from its top. */
function useEntrance(content: string) {
  const reduced = useReducedMotion();
  const scrollRef = useRef<ScrollViewInstance>(null);
  const [opacity] = useState(() => new Animated.Value(1));
  // biome-ignore lint/correctness/useExhaustiveDependencies: each content comes in once
  useEffect(() => {
    scrollRef.current?.scrollTo({ y: 0, animated: false });
    // With reduced motion the content must be set to full opacity here, since a fade that was
    // stopped midway would leave it half transparent.
    opacity.setValue(reduced ? 1 : 0);
    if (reduced) return undefined;
    const fade = Animated.timing(opacity, { toValue: 1, duration: FADE_MS, useNativeDriver });
    fade.start();
    // A fade still running is stopped before the next content starts its own on the same value.
    return () => fade.stop();
  }, [content, reduced, opacity]);
  return { scrollRef, opacity };
}

interface ErrorBoxProps {
  error: Exclude<DailyCheckinErrorCode, ''>;
  /** Whose answers are given up. */
  day: string;
  busy: boolean;
  onReload: () => Promise<boolean>;
}

function ErrorBox({ error, day, busy, onReload }: ErrorBoxProps) {
  const [isLost, setLost] = useState(false);
  // A reload that failed replaces the text by the connection error until the next attempt makes
  // the form busy. The button still goes by `error`, so the reload can be tried again.
  const shown = isLost && !busy ? 'offline' : error;
  // The text for `unavailable` lies directly under `dailyCheckin`, the others under `errors`.
  const key = shown === 'unavailable' ? shown : (`errors.${shown}` as const);
  const reload = t('dailyCheckin.reload');
  return (
    <View style={styles.error}>
      <DataText live style={styles.errorText}>
        {t(`dailyCheckin.${key}`)}
      </DataText>
      {reloadable.includes(error) && (
        <DSButton
          theme="light"
          variant="ghost"
          size="sm"
          // After a night the earlier answers remain a draft.
          label={error === 'dayChanged' ? reload : `${reload}\n${dayName(day)}`}
          disabled={busy}
          onPress={async () => setLost(!(await onReload()))}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, justifyContent: 'flex-end', alignItems: 'center', pointerEvents: 'box-none' },
  sheet: {
    maxHeight: '100%',
    borderTopLeftRadius: 28,
    borderTopRightRadius: 28,
    overflow: 'hidden',
  },
  scroll: { flex: 1 },
  content: { flexGrow: 1, paddingHorizontal: 20, paddingVertical: 12, gap: 14 },
  fill: { flexGrow: 1 },
  error: {
    alignItems: 'center',
    gap: 4,
    padding: 12,
    borderRadius: 16,
    backgroundColor: checkinMaterial.amberSurface,
  },
  errorText: {
    fontSize: 13,
    lineHeight: 21,
    textAlign: 'center',
    color: checkinMaterial.amber,
  },
});
