/*
 * Holds the works that chart guides cite, and which guide cites which. The works stand once under
 * short keys, and the guides list those keys in the order they are offered. Fixed pages are built
 * on two base addresses, while the rest become searches for given words.
 */
import type { ChartReferenceKey } from './chartReference';

/** A work that a guide refers to. */
export interface ChartSource {
  title: string;
  url: string;
}

/**
 * Joined to paths that begin with a slash, so it must not end in one.
 */
const ARTICLES = 'https://www.trainingpeaks.com/learn/articles';
const HELP = 'https://help.trainingpeaks.com/hc/en-us';

/** Works whose own address may change are looked up by their title. */
const onSite = (words: string): string =>
  `https://www.trainingpeaks.com/?s=${encodeURIComponent(words)}`;
/**
 * Encoding the title keeps its spaces and commas from breaking the query.
 */
const study = (title: string): string =>
  `https://pubmed.ncbi.nlm.nih.gov/?term=${encodeURIComponent(title)}`;

/**
 * The entries are checked against ChartSource, yet their keys stay literal. That lets the lists
 * below name existing works alone: a misspelt or removed key fails to compile. Search words
 * written directly into an address here must already be encoded, as with %20 for a space.
 */
export const CHART_SOURCES = {
  race: {
    title: 'Joe Friel · The Right Numbers for Race Day',
    url: `${ARTICLES}/applying-the-numbers-part-3-training-stress-balance/`,
  },
  tsb: {
    title: 'TrainingPeaks · Performance Insight Categories (2026)',
    url: `${HELP}/search?query=Performance%20Insight%20Categories`,
  },
  ctl: { title: 'TrainingPeaks · Giro 2018', url: onSite('Giro d’Italia 2018 power files') },
  volume: {
    title: 'TrainingPeaks · Classics 2017',
    url: onSite('2017 classics campaign analysis'),
  },
  tss: {
    title: 'TrainingPeaks · Training Stress Scores Explained',
    url: `${HELP}/articles/204071944-Training-Stress-Scores-TSS-Explained`,
  },
  power: {
    title: 'TrainingPeaks · Kate Courtney, Worlds 2018',
    url: onSite('Kate Courtney world championship winning power file'),
  },
  zones: {
    title: 'Esteve-Lanao et al. · 12 runners (2007)',
    url: study('Impact of training intensity distribution on performance in endurance athletes'),
  },
  wprime: {
    title: 'Team-Pursuit Cyclists · 3 teams (2022)',
    url: study(
      'Critical Power, Work Capacity, and Recovery Characteristics of Team-Pursuit Cyclists',
    ),
  },
  decoupling: {
    title: 'TrainingPeaks · Aerobic Decoupling',
    url: `${HELP}/search?query=Aerobic%20Decoupling`,
  },
  intensity: {
    title: 'TrainingPeaks · NP, IF and TSS',
    url: `${ARTICLES}/normalized-power-intensity-factor-training-stress/`,
  },
} as const satisfies Record<string, ChartSource>;

/** In the order in which a guide offers them; the other guides refer to nothing. */
export const REFERENCE_SOURCES: Partial<
  Record<ChartReferenceKey, readonly (keyof typeof CHART_SOURCES)[]>
> = {
  pmc: ['tsb', 'race', 'ctl'],
  volume: ['volume'],
  tss: ['tss'],
  power: ['power'],
  zones: ['zones'],
  wprime: ['wprime'],
  decoupling: ['decoupling'],
  intensity: ['intensity'],
};
