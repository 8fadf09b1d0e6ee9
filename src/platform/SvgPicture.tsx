import { SvgXml } from 'react-native-svg';

export interface SvgPictureProps {
  /** A whole SVG document as text. */
  xml: string;
  width: number;
  height: number;
  /** Of everything that has no colour of its own. */
  color: string;
}

/** A ready-made drawing, as large as it fits and without a name for screen readers. */
export const SvgPicture = ({ color, ...picture }: SvgPictureProps) => (
  <SvgXml {...picture} color={color} fill={color} />
);
