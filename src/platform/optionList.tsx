import type { ReactNode } from 'react';
import type { TextStyle } from 'react-native';

export interface OptionListProps {
  label: string;
  options: readonly string[];
  selected: number;
  onSelect: (at: number) => void;
  disabled?: boolean;
  /** What of it the browser's own list can take. */
  style?: Pick<
    TextStyle,
    'color' | 'backgroundColor' | 'borderColor' | 'fontFamily' | 'fontSize' | 'opacity'
  >;
}

/** The browser's own drop-down list; phones have wheels in its place. */
export const OptionList: ((props: OptionListProps) => ReactNode) | undefined = undefined;
