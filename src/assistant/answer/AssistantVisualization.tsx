/*
 * Draws one block of an answer as a card with a button that turns chart into table and back.
 * `readBlock` makes the raw block into columns, rows and perhaps a plot; the plot decides whether
 * there is a chart at all. The chart in turn uses the table to show the one row whose point was
 * pressed.
 */
import { useState } from 'react';
import { textOf } from '#/backend/api/readers';
import type { AssistantBlock } from '#/backend/types';
import { DataPlot } from '#/charts/render/plots/DataPlot';
import { Action } from '#/design/feature/Action';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { DataTable } from '#/design/feature/DataTable';
import { t } from '#/locale/translate';
import { type BlockData, cellText, coverageText, readBlock } from './blocks';

/** More bars than these would cover one another. */
const MOST_BARS = 200;

/** The data of an answer, as a chart or as the table behind it. */
export function AssistantVisualization({ block }: { block: AssistantBlock }) {
  // The type of the block sets only the first view; afterwards the button decides.
  const [asTable, setAsTable] = useState(block.type === 'table');
  const data = readBlock(block);
  // Stands after the state, since hooks must run in the same order on each drawing.
  if (!data) return null;
  const coverage = coverageText(block);
  // Without a plot the table is shown whatever was chosen, and the button is disabled.
  const drawsTable = asTable || !data.plot;
  return (
    <Card>
      <Copy title>{textOf(block.title)}</Copy>
      {coverage !== '' && <Copy muted>{coverage}</Copy>}
      <Action
        label={t(drawsTable ? 'assistant.showChart' : 'assistant.showTable')}
        disabled={!data.plot}
        onPress={() => setAsTable(!asTable)}
      />
      {drawsTable ? (
        <BlockTable data={data} rows={data.rows} />
      ) : (
        <BlockChart data={data} bars={block.type === 'bar'} />
      )}
    </Card>
  );
}

interface BlockTableProps {
  data: BlockData;
  rows: BlockData['rows'];
  header?: boolean;
}

/**
 * The whole table and the single pressed row share these columns; the latter goes without a
 * header.
 */
const BlockTable = ({ data: { columns }, rows, header = true }: BlockTableProps) => (
  <DataTable
    columns={columns.map(({ key, label, unit }) => ({
      key,
      label: unit ? `${label} (${unit})` : label,
    }))}
    rows={rows}
    cell={(row, key) => cellText(row, { key })}
    header={header}
  />
);

function BlockChart({ data, bars }: { data: BlockData; bars: boolean }) {
  const [chosen, choose] = useState<number>();
  // Compared with undefined because the first point has index 0. If the rows have shrunk since the
  // press, the index finds nothing and no row is drawn.
  const row = chosen === undefined ? undefined : data.rows[chosen];
  if (!data.plot) return null;
  const { labels, series, times } = data.plot;
  return (
    <>
      <DataPlot
        labels={labels}
        series={series}
        bars={bars && labels.length <= MOST_BARS}
        onPoint={choose}
        {...times}
      />
      {row && <BlockTable data={data} rows={[row]} header={false} />}
    </>
  );
}
