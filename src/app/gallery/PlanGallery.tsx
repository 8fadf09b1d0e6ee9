/*
 * Keeps the gauge's target in state, starting at 110: what onChange reports is stored and returns
 * as value, with the gauge's own limits passed along.
 */
import { useState } from 'react';
import { AtpCtlTargetGauge } from '#/plan/gauge/AtpCtlTargetGauge';
import { CTL_GAUGE_MAX, CTL_GAUGE_MIN } from '#/plan/gauge/geometry';
import { Sample } from './Sample';

export function PlanGallery() {
  const [target, setTarget] = useState(110);
  return (
    <Sample title="AtpCtlTargetGauge">
      <AtpCtlTargetGauge
        label="CTL"
        value={target}
        min={CTL_GAUGE_MIN}
        max={CTL_GAUGE_MAX}
        onChange={setTarget}
      />
    </Sample>
  );
}
