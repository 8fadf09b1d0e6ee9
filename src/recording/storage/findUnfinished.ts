/** Whether the phone holds a recording of this user that wasn't finished. */
export async function findUnfinished(owner: number): Promise<boolean> {
  const { RecordingStorage } = await import('./RecordingStorage');
  await RecordingStorage.prepare();
  return RecordingStorage.getUnfinishedSession(owner) !== null;
}
