/*
 * Builds the radio groups, toggles and sliders of the editor as plain browser inputs. None keeps a
 * state of its own: an input's event passes the new value to the caller's setter, and a callback
 * given to follow writes the caller's current value back into the input. Setting an input from a
 * script fires no change or input event, so this circle doesn't feed itself.
 */
import { follow } from '../choices';
import { make } from './dom';

interface RadioOptions<Value extends string> {
  legend: string;
  /** Only screen readers need the legend. */
  clear?: boolean;
  /** Styles the group. */
  kind: string;
  /**
   * Read once when the group is built; only what is selected or disabled is followed afterwards.
   */
  values: readonly Value[];
  selected: () => Value;
  choose: (value: Value) => void;
  /** What stands for a value; its first text names it. */
  show: (value: Value) => (Node | string)[];
  isDisabled?: (value: Value) => boolean;
}

/** One choice of several, which the browser lets keys and screen readers make as well. */
export function radios<Value extends string>(options: RadioOptions<Value>): HTMLElement {
  const { legend, clear, kind, values, selected, choose, show, isDisabled } = options;
  const labels = values.map((value) => {
    // The legend doubles as the group's name, and the browser lets one radio per name be checked.
    // Two groups on a page therefore need different legends.
    const input = make('input', { type: 'radio', name: legend, value });
    input.onchange = () => choose(value);
    follow(() => {
      input.checked = selected() === value;
      input.disabled = isDisabled?.(value) ?? false;
    });
    // The input lies inside its label, so a click on whatever stands for the value selects it.
    return make('label', {}, input, make('span', {}, ...show(value)));
  });
  return make(
    'fieldset',
    { class: kind },
    make('legend', { class: clear ? 'unseen' : undefined }, legend),
    ...labels,
  );
}

interface ToggleOptions {
  label: string;
  isOn: () => boolean;
  set: (on: boolean) => void;
  isDisabled?: () => boolean;
}

export function toggle({ label, isOn, set, isDisabled }: ToggleOptions): HTMLElement {
  const input = make('input', { type: 'checkbox' });
  input.onchange = () => set(input.checked);
  follow(() => {
    input.checked = isOn();
    input.disabled = isDisabled?.() ?? false;
  });
  return make('label', { class: 'toggle' }, input, make('span', {}, label));
}

interface SliderOptions {
  label: string;
  from: number;
  to: number;
  value: () => number;
  set: (value: number) => void;
  isDisabled?: () => boolean;
}

export function slider({ label, from, to, value, set, isDisabled }: SliderOptions): HTMLElement {
  // The browser keeps a range within its limits and on its steps, so a value of 1.234 in a range
  // from 1 shows as 1.23.
  const input = make('input', { type: 'range', min: from, max: to, step: 0.01 });
  // Fires while the handle is still being dragged, so set is called many times in one movement.
  input.oninput = () => set(Number(input.value));
  follow(() => {
    input.value = String(value());
    input.disabled = isDisabled?.() ?? false;
  });
  return make('label', { class: 'slider' }, make('span', {}, label), input);
}
