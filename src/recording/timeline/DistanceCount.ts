interface Span {
  from: number;
  to: number;
}

const REMEMBERED_MS = 20_000;

/** Adds up distance from several sources, so that no moment counts twice. */
export class DistanceCount {
  metres = 0;
  private counted: Span[] = [];

  /** Counts the share of the distance that falls on time not counted yet. */
  add(from: number, to: number, metres: number): boolean {
    if (to <= from) return false;
    let open: Span[] = [{ from, to }];
    for (const done of this.counted) {
      open = open.flatMap((span) =>
        done.to <= span.from || done.from >= span.to
          ? [span]
          : [
              { from: span.from, to: done.from },
              { from: done.to, to: span.to },
            ].filter((left) => left.to > left.from),
      );
    }
    const length = open.reduce((sum, span) => sum + span.to - span.from, 0);
    if (length === 0) return false;
    this.metres += (metres * length) / (to - from);
    this.counted = [...this.counted, ...open].filter((span) => span.to > to - REMEMBERED_MS);
    return true;
  }
}
