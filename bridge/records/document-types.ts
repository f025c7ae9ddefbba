const setOf = (...types: string[]): ReadonlySet<string> =>
  new Set(types.flatMap((some) => some.split(' ')));

/**
 * Types that the system shows in a viewer or editor, and that run nothing. Left out are those that the browser opens
 * with the scripts in them: html, svg, xml.
 */
export const DOCUMENT_TYPES = setOf(
  'pdf ofd docx rtf xlsx pptx dwg dxf',
  'png jpg jpeg gif bmp webp tif tiff heic',
  'txt md markdown csv tsv json yaml yml log eml',
  'mp3 wav m4a aac amr flac mp4 mov avi mkv',
);

/** Office files that may carry macros: they open when the user presses for it, never by themselves. */
export const MACRO_TYPES = setOf(
  'doc dot xls xlt xla xlsb ppt pot pps ppa wps wpt et ett dps dpt',
  'docm dotm xlsm xltm xlam pptm potm ppsm ppam sldm odt ods odp',
);

/** In small letters. On Windows "run.exe:a.txt" is a stream of run.exe, so that has none. */
export const typeOfFile = (path: string): string =>
  /^(?:[a-z]:)?[^:]*\.(\w+)$/i.exec(path)?.[1]?.toLowerCase() ?? '';

const VIEWERS = ['libreoffice', 'soffice', 'emstock', 'hexin', 'tdxw'];

/** Whether a file may be opened with this program, which shows it and doesn't run it. By its bare name only. */
export const isViewer = (program: string): boolean =>
  VIEWERS.includes(program.toLowerCase().replace(/\.exe$/, ''));
