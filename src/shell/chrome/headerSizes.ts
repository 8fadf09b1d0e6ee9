export const isNarrow = (windowWidth: number): boolean => windowWidth <= 360;
