/*
 * Lets the browser choose files and gives them from memory, with the wanted types joined by commas
 * into one text.
 */
import { chooseFiles, fileInMemory } from './browserFiles';
import type { DocumentChoice } from './documentPicker';
import type { LocalFile } from './localFile';

export async function pickDocuments({ types, several }: DocumentChoice): Promise<LocalFile[]> {
  const chosen = await chooseFiles(types?.join(',') ?? '', several);
  return chosen.map((file) => fileInMemory(file, file.name));
}
