import { designs, type Template } from '../designs';
import { makeCanvas, type Pen } from '../draw/canvas';
import { HEIGHT, WIDTH } from '../draw/scene';

interface StoryCanvas {
  canvas: HTMLCanvasElement;
  pen: Pen;
  /** What is transparent lies on the ground that the design's ink is meant for. */
  layOn(template: Template): void;
}

/** A canvas of a story's shape, so many points wide. */
export function makeStoryCanvas(width: number, label?: string): StoryCanvas {
  const [canvas, pen] = makeCanvas(width, Math.round((width * HEIGHT) / WIDTH));
  canvas.className = 'story';
  if (label) {
    canvas.setAttribute('role', 'img');
    canvas.setAttribute('aria-label', label);
  }
  return {
    canvas,
    pen,
    layOn: (template) =>
      void canvas.toggleAttribute('data-light', Boolean(designs[template].light)),
  };
}
