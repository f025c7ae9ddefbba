const NAMED_AT_MOST = 10;

export const listed = (names: string[], unit: string): string =>
  names.length > NAMED_AT_MOST
    ? `${names.slice(0, NAMED_AT_MOST).join('、')}等 ${names.length} ${unit}`
    : names.join('、');

const ALIKE = 3;

/** What is to be said of each file, in one line where it is the same for many. */
export function notesByFile(notes: [file: string, note: string][]): string[] {
  const files = new Map<string, string[]>();
  for (const [file, note] of notes) files.set(note, [...(files.get(note) ?? []), `「${file}」`]);
  return [...files].flatMap(([note, names]) =>
    names.length < ALIKE
      ? names.map((name) => name + note)
      : `${names.slice(0, ALIKE).join('、')}等 ${names.length} 个文件${note}`,
  );
}
