export { parseWorkoutStructure, XeltoStructureColors } from './calendar/structure';
export { XeltoCalendar } from './calendar/XeltoCalendar';
export { XeltoCalendarRTL } from './calendar/XeltoCalendarRTL';
export { XeltoNeumorphicDatePicker } from './calendar/XeltoNeumorphicDatePicker';
export { XeltoraCalendar, XeltoraCalendarEn, XeltoraCalendarFa } from './calendar/XeltoraCalendar';
export { XeltoWeekStrip } from './calendar/XeltoWeekStrip';
export { DSFilterChip } from './controls/DSFilterChip';
export { DSSegmented as XeltoSegmentedControl } from './controls/DSSegmented';
export { DSSlider } from './controls/DSSlider';
export { animateNextLayout as useLayoutAnimation } from './controls/layoutAnimation';
export { XeltoButton } from './controls/XeltoButton';
export { XeltoField, XeltoFieldLtr, XeltoFieldRtl } from './controls/XeltoField';
export { XeltoSurface } from './controls/XeltoSurface';
export { XeltoSwitch } from './controls/XeltoSwitch';
export { XeltoTag } from './controls/XeltoTag';
export { XeltoWizard, XeltoWizardSteps } from './controls/XeltoWizard';
export {
  XeltoAnnotatedLineCard,
  XeltoBarCard,
  XeltoFillLineCard,
  XeltoGroupedBarCard,
  XeltoHighlightedBarCard,
  XeltoKpiSparklineCard,
  XeltoLineCard,
  XeltoZoneCard,
} from './kit/chartCards';
export { DSChartLibCard } from './kit/DSChartLibCard';
export { DSChartManagerRow } from './kit/DSChartManagerRow';
export { DSChartThumb } from './kit/DSChartThumb';
export {
  XeltoReadinessGauge,
  XeltoReadinessSpectrum,
  XeltoReadinessTriptych,
} from './kit/readinessLayouts';
export { XeltoProgressRing, XeltoRadialMetric } from './kit/ring';
export { XeltoKpi, XeltoMetricTile } from './kit/tiles';
export { XeltoAnnotatedLineChart } from './kit/XeltoAnnotatedLineChart';
export { XeltoBarChart, XeltoGroupedBarChart } from './kit/XeltoBarChart';
export { XeltoChartCard, XeltoChartLegend, XeltoTrendChip } from './kit/XeltoChartCard';
export { XeltoDayWorkoutList, XeltoDayWorkoutListRtl } from './kit/XeltoDayWorkoutList';
export { XeltoFillLineChart } from './kit/XeltoFillLineChart';
export { XeltoHighlightedBarChart } from './kit/XeltoHighlightedBarChart';
export { XeltoHorizontalBarList } from './kit/XeltoHorizontalBarList';
export { XeltoAreaChart, XeltoLineChart } from './kit/XeltoLineChart';
export {
  XeltoReadinessWidget,
  XeltoReadinessWidgetEn,
  XeltoReadinessWidgetFa,
} from './kit/XeltoReadinessWidget';
export { XeltoSparkline } from './kit/XeltoSparkline';
export { XeltoWorkoutZones, XeltoWorkoutZonesRtl } from './kit/XeltoWorkoutZones';
export { DSBottomSheet } from './sheets/DSBottomSheet';
export { NmLoader } from './sheets/NmLoader';
export { NmLoadingOverlay } from './sheets/NmLoadingOverlay';
export { XeltoProgressBar } from './sheets/XeltoProgressBar';
export { NeuRaisedSurface } from './surfaces/NeuRaisedSurface';
export { DSSoftRaised } from './surfaces/NmView';
export { accentColor, accentGradient, zoneGradient } from './theme/accents';
export { useXeltoStyles, useXeltoTheme, XeltoThemeProvider } from './theme/provider';
export { neumorphicShadow } from './theme/shadow';
export {
  textStyle,
  xeltoColors,
  xeltoFonts,
  xeltoRadii,
  xeltoSpacing,
  xeltoThemes,
  xeltoType,
} from './theme/tokens';
