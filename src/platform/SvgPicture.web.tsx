import type { SvgPictureProps } from './SvgPicture';

export const SvgPicture = ({ xml, width, height, color }: SvgPictureProps) => (
  <img
    alt=""
    src={`data:image/svg+xml,${encodeURIComponent(xml.replace('<svg', `<svg fill="${color}"`))}`}
    style={{ display: 'block', width, height, objectFit: 'contain' }}
  />
);
