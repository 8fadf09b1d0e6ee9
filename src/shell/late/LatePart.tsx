import { AfterMoment } from '#/design/motion/AfterMoment';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DSRequestError } from '../chrome/DSRequestError';
import type { LateState } from './late';

/** Stands for a part of a screen until its code is there. */
export const LatePart = ({ error, tryAgain }: LateState) =>
  error ? (
    <DSRequestError error={error} tryAgain={tryAgain} />
  ) : (
    <AfterMoment>
      <NmActivityIndicator size="large" />
    </AfterMoment>
  );
