/** Hears when another tab of the browser calls; the answer ends that. A phone runs the app once. */
export const hearOtherTabs =
  (_listener: (sameUser: boolean) => void): (() => void) =>
  () =>
    undefined;

export function callOtherTabs(_sameUser?: boolean): void {}
