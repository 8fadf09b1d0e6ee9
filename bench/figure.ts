/** One line of the report: how many times the reference, measured in the same run. */
export interface Figure {
  name: string;
  ratio: number;
  aim?: string;
}
