/*
 * Turns a written prompt into a structured workout, and answers a recorded prompt with a fixed
 * transcript. The first route takes the sport from the prompt, else the type from the form, else
 * the athlete's own sport. It then either changes the repeats of the steps sent along or uses
 * newly built blocks, and works out the planned metrics from whichever structure results. Titles
 * are kept in the store by conversation id, so a later request in the same conversation can get
 * the earlier title back.
 */
import { METRIC_OF, plannedLoad, type Structure, TYPE_OF, typeNames } from '../data/structures.ts';
import { blocksOf, repeatsIn, sportIn } from '../data/wishes.ts';
import { kilocalories, rounded, sportOf } from '../data/workouts.ts';
import { file, number, record, requiredNumber, requiredText, text } from '../http/fields.ts';
import { demand } from '../http/problem.ts';
import { type App, bodyOf, ok, subject } from '../http/session.ts';
import { type Said, say } from '../http/texts.ts';

/** A wish for another number of repeats changes the steps at hand instead of making new ones. */
function revise(prompt: string, current: Structure | null): Structure | null {
  const count = repeatsIn(prompt);
  // Null sends the caller back to the newly built blocks: no count or a count of 0, no current
  // steps, or steps without a repetition.
  if (!count || !current?.structure?.some((block) => block.type === 'repetition')) return null;
  const changed = structuredClone(current);
  for (const block of changed.structure) {
    // Every repetition at the top level takes the same count: with a wish for 5, blocks of 4 and 6
    // repeats both become 5.
    if (block.type === 'repetition') block.length.value = count;
  }
  return changed;
}

const LONG_SECONDS = 3 * 3600;

function warningsOf(seconds: number, eased: boolean): Said[] {
  const warnings: Said[] = [];
  if (eased) warnings.push('شدت هدف تا سرعت آستانه پایین آورده شد.');
  // The limit itself is still fine: 10800 seconds give no warning, 10801 do.
  if (seconds > LONG_SECONDS) warnings.push('این تمرین بیش از سه ساعت است.');
  return warnings;
}

// There is no speech recognition here: every recording says the same.
const TRANSCRIPTS: Record<string, string> = {
  fa: 'پنج تا چهار دقیقه آستانه با دو دقیقه استراحت',
  ar: '5x4 min threshold, 2 min rest',
  en: '5x4 min threshold, 2 min rest',
};
/** A coach who names himself speaks to the assistant. */
const QUESTIONS: Record<string, string> = {
  fa: 'ورزشکاران من را مقایسه کن',
  ar: 'قارن رياضيي',
  en: 'Compare my athletes',
};

export function workoutPromptRoutes(app: App) {
  const path = '/api/v1/mobile/workout';

  app.post(`${path}/generate-from-prompt`, (c) => {
    const fields = bodyOf(c);
    const person = subject(c, requiredNumber(fields, 'user_id'), 'edit_workouts');
    const prompt = requiredText(fields, 'prompt');
    const wanted = sportIn(prompt);
    const typeId = wanted
      ? TYPE_OF[wanted]
      : (number(fields.workout_type_id) ?? TYPE_OF[person.sport]);
    // A type id without a sport falls back to the athlete's sport here, while typeId itself still
    // goes into the answer.
    const sport = sportOf(typeId) ?? person.sport;
    const settings = record(fields.workout_settings);
    // A prompt that names a sport gets that sport's own metric, even if the settings ask for
    // another.
    const metric = (!wanted && text(settings.primaryIntensityMetric)) || METRIC_OF[sport];
    const { blocks, title, eased } = blocksOf(prompt, metric === 'percentOfFtp' ? 200 : 100);
    const revised = revise(prompt, fields.current_structure as Structure | null);
    // Revised steps are taken whole, with the metrics they came with; the settings shape only a
    // new structure.
    const structure = revised ?? {
      primaryLengthMetric: 'duration',
      primaryIntensityMetric: metric,
      primaryIntensityTargetOrRange: text(settings.primaryIntensityTargetOrRange) ?? 'range',
      structure: blocks,
    };
    const { store } = c.var;
    const load = plannedLoad(structure, store.thresholdsOn(person, store.today).run);
    const conversation_id = text(fields.conversation_id) ?? String(store.newId());
    const titles = store.part('workoutPrompts', () => new Map<string, string>());
    // A revision keeps the title its conversation already has. New blocks, or a revision in a
    // conversation without a title, store the one from this prompt.
    if (!revised || !titles.has(conversation_id)) titles.set(conversation_id, title);
    // Easing concerns the new blocks, so its warning is dropped when revised steps are sent
    // instead.
    return ok(c, {
      conversation_id,
      structure,
      suggested_title: titles.get(conversation_id),
      suggested_workout_type: { id: typeId, ...typeNames(typeId) },
      planned_metrics: {
        total_time_planned: load.seconds,
        distance_planned: null,
        tss_planned: Math.round(load.tss),
        if_planned: rounded(load.intensity, 2),
        calories_planned: kilocalories(sport, person, load),
      },
      warnings: warningsOf(load.seconds, eased && !revised).map((warning) => say(c, warning)),
    });
  });

  app.post(`${path}/transcribe-prompt-audio`, (c) => {
    const fields = bodyOf(c);
    demand({ audio: Boolean(file(fields.audio)?.size) || 'صدایی ضبط نشده است.' });
    const { user } = c.var;
    const asks = user.role === 'coach' && number(fields.user_id) === user.id;
    const said = asks ? QUESTIONS : TRANSCRIPTS;
    // Without a locale the Persian text is sent; a locale the table lacks gets the English one.
    return ok(c, { transcript: said[text(fields.locale) ?? 'fa'] ?? said.en });
  });
}
