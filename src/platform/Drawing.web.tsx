import type { DrawingProps } from './Drawing';

/** Browsers draw by themselves: the package for phones would only delay the first screen. */
export const Drawing = ({ size, units, paths, fill = 'none', ...line }: DrawingProps) => (
  <svg
    aria-hidden
    width={size}
    height={size}
    viewBox={`0 0 ${units} ${units}`}
    fill={fill}
    style={{ display: 'block' }}
  >
    {paths.map((path) => (
      <path key={path} d={path} strokeLinecap="round" strokeLinejoin="round" {...line} />
    ))}
  </svg>
);
