/*
 * Joins the two Garmin sheets to one linking attempt: the guide leads to garmin.connect, and a
 * blockReason brings up the other sheet, whose retry calls connect again.
 */
import { GarminConnectGuideModal } from './GarminConnectGuideModal';
import { GarminConnectionPreflightModal } from './GarminConnectionPreflightModal';
import type { useGarminConnection } from './useGarminConnection';

interface GarminLinkingSheetsProps {
  garmin: ReturnType<typeof useGarminConnection>;
  guide: boolean;
  onCloseGuide: () => void;
}

/** What comes up around the linking of a Garmin account, over any screen that offers it. */
export const GarminLinkingSheets = ({ garmin, guide, onCloseGuide }: GarminLinkingSheetsProps) => (
  <>
    <GarminConnectGuideModal
      visible={guide}
      onClose={onCloseGuide}
      onContinue={() => {
        // The guide goes first, so that it isn't still open when a block reason brings up the
        // second sheet.
        onCloseGuide();
        void garmin.connect();
      }}
    />
    <GarminConnectionPreflightModal
      reason={garmin.blockReason}
      busy={garmin.connecting}
      onRetry={() => void garmin.connect()}
      onClose={garmin.cancel}
    />
  </>
);
