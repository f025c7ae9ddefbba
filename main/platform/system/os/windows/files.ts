/*
 * Shows the system's file dialog by calling methods of COM objects by their place in the table.
 * The settings go to the dialog before it is shown; showing it blocks the thread until the user is
 * done, and only then are the results asked for. Chosen files come back as objects, which `pathOf`
 * turns into paths. COM must already be started on this thread, which the helper process does
 * before it runs a task.
 */
import { native } from '../native.ts';
import { call, create, get, SystemError, type ComObject } from './com.ts';
import { guidBytes } from './known-folders.ts';

export interface FileQuestion {
  kind: 'open' | 'several' | 'save' | 'folder';
  title: string;
  folder?: string;
  name?: string;
  filters: { name: string; extensions: string[] }[];
}

/**
 * First the class to create, then the interface to ask it for, in the order that `create` takes
 * them.
 */
const OPEN = [
  'DC1C5A9C-E88A-4DDE-A5A1-60F82A20AEF7',
  'D57C7288-D4AD-4768-BE02-9D969532D960',
] as const;
const SAVE = [
  'C0B4E2F3-BA21-4773-8DBA-335EC946EB8B',
  '84BCCD23-5FDE-4CDB-AEA4-AF64B83D78AB',
] as const;
const SHELL_ITEM = '43826D1E-E718-42EE-BC55-A1E261C37BFE';

const NO_CHANGE_OF_FOLDER = 0x8;
const REAL_FILES = 0x40;
const options = {
  open: 0x1000,
  several: 0x1000 | 0x200,
  save: 0x2 | 0x800,
  folder: 0x20 | 0x800,
};

/**
 * `| 0` makes this the signed number that an int32 call returns: 0x800704c7 is 2147943623 unsigned
 * and -2147023673 here. Without it the comparison with `error.code` would never match.
 */
const CANCELLED = 0x800704c7 | 0;
const FILE_PATH = 0x80058000 | 0;

/** Undefined for a folder that isn't there: the dialog then opens where it was last. */
function item(path: string): ComObject | undefined {
  const find = native()
    .load('shell32.dll')
    .func(
      'int32 __stdcall SHCreateItemFromParsingName(const char16_t *path, void *context, const void *as, _Out_ void **item)',
    );
  const found = [null as ComObject | null];
  return find(path, null, guidBytes(SHELL_ITEM), found) === 0 ? (found[0] ?? undefined) : undefined;
}

function pathOf(file: ComObject): string {
  const text = get(file, 5, ['int32'], FILE_PATH);
  return native().decode.string16(text);
}

/** The system's own dialog for files. Waits for the user; empty when cancelled. */
export function askForFiles(question: FileQuestion, owner: bigint | null): string[] {
  const koffi = native();
  const { kind, title, folder, name, filters } = question;
  const dialog = kind === 'save' ? create(...SAVE) : create(...OPEN);
  call(dialog, 9, ['uint32'], NO_CHANGE_OF_FOLDER | REAL_FILES | options[kind]);
  if (title) call(dialog, 17, ['str16'], title);
  if (name) call(dialog, 15, ['str16'], name);
  const start = folder && item(folder);
  if (start) call(dialog, 12, ['void *'], start);
  if (filters.length > 0 && kind !== 'folder') {
    // Extensions come without their dot: `jpg` and `png` become `*.jpg;*.png`, and `*` becomes
    // `*.*`.
    const types = filters.map((filter) => ({
      name: filter.name,
      pattern: filter.extensions.map((extension) => `*.${extension}`).join(';'),
    }));
    const type = koffi.struct({ name: 'str16', pattern: 'str16' });
    call(dialog, 4, ['uint32', 'void *'], types.length, koffi.as(types, koffi.pointer(type)));
    // Added by the dialog when the user types a name without an extension. `*` stands for any
    // file, so it can't serve as an ending.
    const usual = filters[0]?.extensions[0];
    if (kind === 'save' && usual && usual !== '*') call(dialog, 22, ['str16'], usual);
  }
  try {
    call(dialog, 3, ['void *'], owner);
  } catch (error) {
    // Cancelling comes back as a failure code, so `call` throws it like an error.
    if (error instanceof SystemError && error.code === CANCELLED) return [];
    throw error;
  }
  if (kind !== 'several') return [pathOf(get(dialog, 20))];
  const chosen = get(dialog, 27);
  const count = [0];
  call(chosen, 7, ['count'], count);
  return Array.from({ length: count[0] ?? 0 }, (_, index) =>
    pathOf(get(chosen, 8, ['uint32'], index)),
  );
}
