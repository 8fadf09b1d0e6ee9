/*
 * Draws the options as a select element whose values are positions in the list.
 */
import type { OptionListProps } from './optionList';

/**
 * The browser hands the value back as text, hence Number. Option texts serve as keys and must
 * differ.
 */
export const OptionList = ({
  label,
  options,
  selected,
  onSelect,
  disabled,
  style,
}: OptionListProps) => (
  <select
    aria-label={label}
    value={selected}
    disabled={disabled}
    onChange={(event) => onSelect(Number(event.target.value))}
    style={{
      width: '100%',
      minHeight: 48,
      padding: '0 6px',
      borderWidth: 1,
      borderStyle: 'solid',
      borderRadius: 12,
      ...(style as object),
    }}
  >
    {options.map((option, at) => (
      <option key={option} value={at}>
        {option}
      </option>
    ))}
  </select>
);
