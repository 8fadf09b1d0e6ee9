/** Whether the device is one that sends the headers of its frames apart from their contents. */
export const isIgp520 = (name: string | null | undefined): boolean =>
  /^igs[ _-]?520$/i.test((name ?? '').trim());
