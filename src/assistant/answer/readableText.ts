const LINK = '](view-';
const LINK_END = /[\w-]+\)/y;

/**
 * Links inside the app become their texts. An answer may hold any number of opening brackets, so
 * the ends of links are looked for first.
 */
function withoutLinks(text: string): string {
  let result = '';
  let done = 0;
  for (let at = text.indexOf(LINK); at >= 0; at = text.indexOf(LINK, at + 1)) {
    LINK_END.lastIndex = at + LINK.length;
    const start = text.indexOf('[', Math.max(done, text.lastIndexOf(']', at - 1) + 1));
    if (start < 0 || start >= at || !LINK_END.test(text)) continue;
    result += text.slice(done, start) + text.slice(start + 1, at);
    done = LINK_END.lastIndex;
  }
  return result + text.slice(done);
}

/** What a mathematician writes as commands, as far as answers need it; the rest stays as it is. */
export const assistantReadableText = (text: string): string =>
  withoutLinks(
    text
      .replace(/\\frac\{([^{}]*)\}\{([^{}]*)\}/g, '($1 / $2)')
      .replace(/\\(?:left|right)(?![A-Za-z])/g, '')
      .replace(/\\times(?![A-Za-z])/g, '×')
      .replace(/\\cdot(?![A-Za-z])/g, '·')
      .replace(/\\[()[\]]/g, '')
      .replaceAll('\\%', '%'),
  );

export interface TextRun {
  text: string;
  bold: boolean;
}

const plainLine = (line: string): string =>
  line.replace(/^#{1,6}\s+/, '').replace(/^\s*[-*]\s+/, '• ');

/** The paragraphs of a message, each cut where bold text begins and ends. */
export const readParagraphs = (content: string): TextRun[][] =>
  assistantReadableText(content)
    .split(/\n\s*\n/)
    .filter((paragraph) => paragraph.trim() !== '')
    .map((paragraph) =>
      paragraph
        .split('\n')
        .map(plainLine)
        .join('\n')
        // What the pattern captures stands at every second place.
        .split(/\*\*([^*]+)\*\*/)
        .map((text, at) => ({ text, bold: at % 2 === 1 }))
        .filter(({ text }) => text !== ''),
    );
