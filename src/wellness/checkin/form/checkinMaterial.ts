/** The form's own colours, the same in both themes. */
export const checkinMaterial = {
  paper: '#F5EEE5',
  raised: '#FFFCF7',
  ink: '#292D27',
  muted: '#706E66',
  border: '#DED8CE',
  graphite: '#33372F',
  onGraphite: '#FAF9F4',
  graphiteMuted: '#D1D2C8',
  amber: '#936019',
  amberSurface: '#FFF1D7',
} as const;
