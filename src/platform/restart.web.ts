/**
 * In browsers a restart is a reload of the page, and no script counts as one from an installer
 * package.
 */
export async function restartApp(): Promise<void> {
  globalThis.location.reload();
}

export const runsPackageScript = (): boolean => false;
