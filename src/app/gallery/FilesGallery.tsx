/*
 * Tries out choosing, making, opening, sharing and saving files on the device. A source button
 * replaces the list of files, and each file in it gets a row with the three acts. Both kinds of
 * button go through run, which puts the message of a rejected promise at the bottom.
 */
import { useState } from 'react';
import { openFile } from '#/backend/files/openFile';
import { makeFile, pickFiles, pickPhotos } from '#/backend/files/ownFiles';
import { DSButton } from '#/design/controls/DSButton';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import type { LocalFile } from '#/platform/localFile';
import { saveFile, shareFile } from '#/platform/share';
import { Sample } from './Sample';

/**
 * The script changes the document's title to "ran", which reveals whether the place that opens the
 * page also runs its scripts.
 */
const page = '<script>document.title = "ran"</script>';

const acts: [string, (file: LocalFile) => Promise<void>][] = [
  ['openFile', (file) => openFile(file)],
  ['shareFile', (file) => shareFile(file)],
  ['saveFile', saveFile],
];

/**
 * In a row's title the name stands between U+2068 and U+2069, which isolate its direction;
 * otherwise a Persian name could reorder the type and size after it.
 */
export function FilesGallery() {
  const theme = useXeltoTheme();
  const [files, setFiles] = useState<LocalFile[]>([]);
  const [failure, setFailure] = useState('');
  // The work has already begun when it arrives here. The old message is cleared first, so what
  // remains afterwards belongs to a later failure.
  const run = (work: Promise<unknown>) => {
    setFailure('');
    work.catch((error: Error) => setFailure(error.message));
  };
  // Each source gives a list, hence the brackets around a single made file. 'plan.pdf.apk' has two
  // extensions, of which the last one counts.
  const sources: [string, () => Promise<LocalFile[]>][] = [
    ['pickFiles', () => pickFiles({ several: true, fitPhotos: true })],
    ['pickPhotos', () => pickPhotos(3)],
    ['text', async () => [await makeFile('برنامه ۱.txt', 'سلام')]],
    ['web page', async () => [await makeFile('page.html', page)]],
    ['program', async () => [await makeFile('plan.pdf.apk', 'x')]],
  ];
  return (
    <>
      <Sample title="Choose or make a file" row>
        {sources.map(([label, give]) => (
          <DSButton
            key={label}
            variant="neutral"
            label={label}
            onPress={() => run(give().then(setFiles))}
          />
        ))}
      </Sample>
      {files.map((file) => (
        <Sample
          key={file.path}
          title={`\u2068${file.name}\u2069 · ${file.type} · ${file.size}`}
          row
        >
          {acts.map(([label, act]) => (
            <DSButton key={label} variant="neutral" label={label} onPress={() => run(act(file))} />
          ))}
        </Sample>
      ))}
      <DataText style={{ color: theme.text }}>{failure}</DataText>
    </>
  );
}
