/** The cards of a workout's summary, for every screen that shows or edits one. */
export { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
export { workoutSummaryPalette as xelto, zoneColors } from '#/design/theme/workoutSummary';
export { CommentInvite } from './CommentInvite';
export { ComparisonTable } from './ComparisonTable';
export { DateChip } from './DateChip';
export { HeroCard } from './HeroCard';
export { NotesCard } from './NotesCard';
export { Reactions } from './Reactions';
export { SectionCard } from './SectionCard';
export { StatsTable } from './StatsTable';
export { StructureSteps } from './StructureSteps';
export { ZoneStrip } from './ZoneStrip';
