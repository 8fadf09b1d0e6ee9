/*
 * Shows the story as it is being designed, and enlarges it on request. Changes to the choices
 * reach the preview through follow, which gathers them into one drawing per animation frame; the
 * enlarged picture is drawn once at full width, before its dialog opens.
 */
import { t } from '#/locale/translate';
import { choices, follow } from '../choices';
import { WIDTH } from '../draw/scene';
import { drawStory } from '../story';
import { isMapLoading, streetsAround } from '../streets';
import { openDialog } from './dialogs';
import { iconButton, make } from './dom';
import { makeStoryCanvas } from './storyCanvas';

/** Sharp enough for its place, and quickly drawn while a slider moves. */
const PREVIEW_WIDTH = 720;

function enlarge(): void {
  const label = t('workoutShare.preview');
  const { canvas, pen, layOn } = makeStoryCanvas(WIDTH, label);
  layOn(choices.template);
  drawStory(pen, WIDTH, choices, streetsAround());
  openDialog('full', label, (close) => [
    iconButton('close', 'uiRepairs.closePreview', close),
    canvas,
  ]);
}

/** The picture as it will be saved. */
export function preview(): HTMLElement {
  const { canvas, pen, layOn } = makeStoryCanvas(PREVIEW_WIDTH, t('workoutShare.preview'));
  const loading = make('p', { role: 'status' }, t('workoutShare.mapLoading'));
  const area = make(
    'section',
    { class: 'preview' },
    canvas,
    iconButton('expand', 'workoutShare.expandPreview', enlarge),
    loading,
  );
  let waiting = false;
  follow(() => {
    loading.hidden = !isMapLoading();
    area.toggleAttribute('data-busy', isMapLoading());
    // Several changes within one frame ask for a single drawing. It reads the choices when the
    // frame comes, so the last of them is what gets drawn.
    if (waiting) return;
    waiting = true;
    requestAnimationFrame(() => {
      // Cleared before the drawing, so that a drawing that throws doesn't block later ones.
      waiting = false;
      layOn(choices.template);
      drawStory(pen, PREVIEW_WIDTH, choices, streetsAround());
    });
  });
  return area;
}
