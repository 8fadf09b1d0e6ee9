interface SportColor {
  name: string;
  color: string;
  /** For icons in the dark theme, where the colour itself would be too dark. */
  dark?: string;
}

/** The colours of the sports, by their English names. */
export const IconNames: readonly SportColor[] = [
  { name: 'Bike', color: '#56197f', dark: '#C59AE9' },
  { name: 'Strength', color: '#51164c', dark: '#DB9BD2' },
  { name: 'Run', color: '#185165', dark: '#7EC8E0' },
  { name: 'Walk', color: '#ab9f05', dark: '#D9D267' },
  { name: 'Swim', color: '#087fb3', dark: '#62C6F1' },
  { name: 'Brick', color: '#851b41', dark: '#EB91B1' },
  { name: 'Crosstrain', color: '#cd316a', dark: '#F58CB2' },
  { name: 'Race', color: '#1a5063' },
  { name: 'Day Off', color: '#85969d' },
  { name: 'Mountain Bike', color: '#b36800', dark: '#E9AD51' },
  { name: 'Custom', color: '#8c1094', dark: '#DDA0E4' },
  { name: 'XC-Ski', color: '#d16039', dark: '#F0A083' },
  { name: 'Rowing', color: '#19acd7' },
  { name: 'Other', color: '#8c1094', dark: '#DDA0E4' },
];

const OTHER_SPORT: SportColor = { name: '', color: '#ab9f05', dark: '#D9D267' };

/** The colours of a sport's badge: its fill is the colour itself, thinned out. */
export function sportBadge(englishName: string | null | undefined, dark: boolean) {
  const sport = IconNames.find(({ name }) => name === englishName) ?? OTHER_SPORT;
  return {
    icon: (dark && sport.dark) || sport.color,
    fill: `${sport.color}${dark ? '40' : '20'}`,
  };
}
