import type { ComponentProps } from 'react';
import { CardMotionView } from '#/design/motion/cardEntrance';
import { attachChartTouchLock } from '../touch/attachChartTouchLock';

type ChartEntranceProps = Pick<
  ComponentProps<typeof CardMotionView>,
  'children' | 'replayKey' | 'ready' | 'distance' | 'order'
>;

const lockPage = (view: unknown) => (view ? attachChartTouchLock(view) : undefined);

/** Lets a chart's card come in; a finger that moves along the chart doesn't scroll a browser's page. */
export const ChartEntrance = (entrance: ChartEntranceProps) => (
  <CardMotionView ref={lockPage} {...entrance} />
);
