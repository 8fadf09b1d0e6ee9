import type { IconName } from '#/design/text/Icon';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';

/** A button of the header. */
export interface HeaderAction {
  key: string;
  label: string;
  /** The share glyph is drawn by the app itself. */
  icon: IconName | 'share';
  onPress: () => void;
  loading?: boolean;
  /** Tinted as something that destroys. */
  danger?: boolean;
}

type Press = () => void;

/** What a caller lets the header offer; what has no handler isn't there. */
export interface WorkoutActions {
  onPlay?: Press;
  /** Opens a menu, which then holds all that the dock would. */
  onMore?: Press;
  onShare?: Press;
  shareLoading?: boolean;
  hasStructuredWorkout?: boolean;
  hasFitFile?: boolean;
  /** Without an answer, what has steps or a file can be added. */
  canAddToLibrary?: boolean;
  onDownloadFit?: Press;
  fitDownloadLoading?: boolean;
  onEdit?: Press;
  onAddToLibrary?: Press;
  onCompare?: Press;
  onDelete?: Press;
}

type Candidate = Omit<HeaderAction, 'onPress' | 'label'> & { label: TextKey; onPress?: Press };

const offered = (candidates: Candidate[]): HeaderAction[] =>
  candidates.flatMap(({ onPress, label, ...action }) =>
    onPress ? [{ ...action, onPress, label: t(label) }] : [],
  );

/** The buttons in the bar. */
export const barActions = ({ onPlay, onMore, onShare, shareLoading }: WorkoutActions) =>
  offered([
    { key: 'play', icon: 'ion/play-outline', label: 'structuredWorkout.play', onPress: onPlay },
    { key: 'more', icon: 'ion/menu-outline', label: 'native.n9c1d6d71c9b1', onPress: onMore },
    {
      key: 'share',
      icon: 'share',
      label: 'workoutShareAndroid.story',
      onPress: onShare,
      loading: shareLoading,
    },
  ]);

/** The buttons in the dock below it, which a menu makes needless. */
export function dockActions(actions: WorkoutActions): HeaderAction[] {
  if (actions.onMore) return [];
  const hasFile = Boolean(actions.hasStructuredWorkout || actions.hasFitFile);
  const { canAddToLibrary = hasFile } = actions;
  return offered([
    {
      key: 'download',
      icon: 'ion/download-outline',
      label: 'native.n2ed0e1c031d4',
      onPress: hasFile ? actions.onDownloadFit : undefined,
      loading: actions.fitDownloadLoading,
    },
    {
      key: 'edit',
      icon: 'ion/create-outline',
      label: 'native.nd6aa12d559e9',
      onPress: actions.onEdit,
    },
    {
      key: 'library',
      icon: 'ion/folder-outline',
      label: 'native.n45e6a90e1292',
      onPress: canAddToLibrary ? actions.onAddToLibrary : undefined,
    },
    {
      key: 'compare',
      icon: 'ion/git-compare-outline',
      label: 'native.ne4fdcb6234a9',
      onPress: actions.onCompare,
    },
    {
      key: 'delete',
      icon: 'ion/trash-outline',
      label: 'native.n59ca629220a6',
      onPress: actions.onDelete,
      danger: true,
    },
  ]);
}
