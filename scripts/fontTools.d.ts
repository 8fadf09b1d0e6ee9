/**
 * Declares types for three font packages, limited to what is listed here: cutting a font down to
 * some letters, reading and building fonts with their outlines, and compressing them. They exist
 * for the type checker alone and change nothing at run time, so a wrong signature shows only when
 * the code runs. A further member of a package must be added here before TypeScript accepts its
 * use.
 */
declare module 'subset-font' {
  export default function subsetFont(
    font: Uint8Array,
    text: string,
    options?: { targetFormat?: 'sfnt' | 'woff' | 'woff2' },
  ): Promise<Uint8Array>;
}

declare module 'opentype.js' {
  namespace opentype {
    interface PathCommand {
      type: 'M' | 'L' | 'C' | 'Q' | 'Z';
      /**
       * Coordinates have names such as `x` or `y1`, depending on the command. The union includes
       * string because `type` falls under this index as well.
       */
      [coordinate: string]: string | number;
    }
    class Path {
      commands: PathCommand[];
      getBoundingBox(): { x1: number; y1: number; x2: number; y2: number };
      toPathData(decimals?: number): string;
    }
    class Glyph {
      constructor(options: { name: string; unicode?: number; advanceWidth: number; path: Path });
      name: string;
      path: Path;
      advanceWidth: number;
    }
    class Font {
      constructor(options: {
        familyName: string;
        styleName: string;
        unitsPerEm: number;
        ascender: number;
        descender: number;
        glyphs: Glyph[];
      });
      unitsPerEm: number;
      ascender: number;
      descender: number;
      charToGlyph(character: string): Glyph;
      getAdvanceWidth(text: string, size: number): number;
      getPath(
        text: string,
        x: number,
        y: number,
        size: number,
        options?: { letterSpacing?: number },
      ): Path;
      toArrayBuffer(): ArrayBuffer;
    }
    // Takes the whole buffer. A Buffer of Node may be a window on a larger one, so copy it before
    // passing its `buffer`.
    function parse(data: ArrayBuffer): Font;
  }
  export default opentype;
}

declare module 'wawoff2' {
  export function compress(font: Uint8Array): Promise<Uint8Array>;
}
