import {
  type Block,
  coolDown,
  METRIC_OF,
  plannedLoad,
  repeat,
  type Structure,
  steady,
  step,
  TYPE_OF,
  typeNames,
  warmUp,
} from '../data/structures.ts';
import { kilocalories, rounded, sportOf } from '../data/workouts.ts';
import { file, number, record, requiredNumber, requiredText, text } from '../http/fields.ts';
import { demand } from '../http/problem.ts';
import { type App, bodyOf, ok, subject } from '../http/session.ts';

/** Words for how hard to go, hardest first, with the range each one stands for. */
const EFFORTS: [words: RegExp, low: number, high: number, title: string][] = [
  [/vo2|max|توان هوازی|بیشینه|خیلی سخت/i, 110, 118, 'تناوب توان هوازی'],
  [/threshold|آستانه|ftp/i, 95, 100, 'تناوب آستانه'],
  [/tempo|تمپو/i, 80, 88, 'تمپو'],
  [/easy|recovery ride|سبک|آرام/i, 50, 60, 'ریکاوری سبک'],
];

const latinDigits = (value: string) =>
  value
    .replace(/[۰-۹]/g, (digit) => String(digit.charCodeAt(0) - 0x06f0))
    .replace(/[٠-٩]/g, (digit) => String(digit.charCodeAt(0) - 0x0660));

/** Builds steps from phrases such as "5x4 min threshold, 2 min rest" or "۴۵ دقیقه سبک". */
export function blocksOf(prompt: string, hardest: number): { blocks: Block[]; title: string } {
  const words = latinDigits(prompt);
  const [, low = 62, high = 72, title = 'استقامت پایه'] =
    EFFORTS.find(([pattern]) => pattern.test(words)) ?? [];
  const range = [Math.min(low, hardest - 5), Math.min(high, hardest)] as const;
  const sets = /(\d{1,2})\s*(?:[x×*]|تا|عدد|تکرار)\s*(\d{1,3})/i.exec(words);
  if (sets) {
    const count = Math.max(1, Number(sets[1]));
    const minutes = Number(sets[2]);
    const rest = /(\d{1,2})\s*(?:min\w*|دقیقه|')?\s*(?:rest|recover|استراحت|بازیابی|ریکاوری)/i;
    const pause = Number(rest.exec(words)?.[1] ?? Math.max(2, Math.round(minutes / 2)));
    const work = step('interval', minutes, ...range);
    const blocks = [warmUp(15), repeat(count, work, step('recovery', pause, 45, 55)), coolDown(10)];
    return { blocks, title: `${title} ${count}×${minutes}` };
  }
  const minutes = Number(/(\d{1,3})\s*(?:min|دقیقه)/i.exec(words)?.[1] ?? 60);
  return { blocks: [warmUp(10), steady(minutes, ...range), coolDown(5)], title };
}

/** A wish for another number of repeats changes the steps at hand instead of making new ones. */
function revise(prompt: string, current: Structure | null): Structure | null {
  const count = /(\d{1,2})\s*(?:repeat|times|تکرار|بار)/i.exec(latinDigits(prompt))?.[1];
  if (!count || !current?.structure?.some((block) => block.type === 'repetition')) return null;
  const changed = structuredClone(current);
  for (const block of changed.structure) {
    if (block.type === 'repetition') block.length.value = Number(count);
  }
  return changed;
}

// There is no speech recognition here: every recording says the same.
const TRANSCRIPTS: Record<string, string> = {
  fa: 'پنج تا چهار دقیقه آستانه با دو دقیقه استراحت',
  ar: '5x4 min threshold, 2 min rest',
  en: '5x4 min threshold, 2 min rest',
};

export function workoutPromptRoutes(app: App) {
  const path = '/api/v1/mobile/workout';

  app.post(`${path}/generate-from-prompt`, (c) => {
    const fields = bodyOf(c);
    const person = subject(c, requiredNumber(fields, 'user_id'), 'edit_workouts');
    const prompt = requiredText(fields, 'prompt');
    const typeId = number(fields.workout_type_id) ?? TYPE_OF[person.sport];
    const sport = sportOf(typeId) ?? person.sport;
    const settings = record(fields.workout_settings);
    const metric = text(settings.primaryIntensityMetric) ?? METRIC_OF[sport];
    const { blocks, title } = blocksOf(prompt, metric === 'percentOfFtp' ? 200 : 100);
    const structure = revise(prompt, fields.current_structure as Structure | null) ?? {
      primaryLengthMetric: 'duration',
      primaryIntensityMetric: metric,
      primaryIntensityTargetOrRange: text(settings.primaryIntensityTargetOrRange) ?? 'range',
      structure: blocks,
    };
    const load = plannedLoad(structure);
    return ok(c, {
      conversation_id: text(fields.conversation_id) ?? String(c.var.store.newId()),
      structure,
      suggested_title: title,
      suggested_workout_type: { id: typeId, ...typeNames(typeId) },
      planned_metrics: {
        total_time_planned: load.seconds,
        distance_planned: null,
        tss_planned: Math.round(load.tss),
        if_planned: rounded(load.intensity, 2),
        calories_planned: kilocalories(sport, person, load),
      },
      warnings: [],
    });
  });

  app.post(`${path}/transcribe-prompt-audio`, (c) => {
    const fields = bodyOf(c);
    demand({ audio: Boolean(file(fields.audio)?.size) || 'صدایی ضبط نشده است.' });
    return ok(c, { transcript: TRANSCRIPTS[text(fields.locale) ?? 'fa'] ?? TRANSCRIPTS.en });
  });
}
