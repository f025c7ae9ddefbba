/*
 * Shows a message box with the caller's own button texts and answers the index of the pressed one.
 * The newer controls are switched on first, because the library that holds the dialog is loaded by
 * name afterwards and the active context decides which version that name finds. Buttons travel as
 * ids counted up from `FIRST`, and the pressed id is turned back into an index at the end.
 */
import type { MessageQuestion } from '../../dialogs/asker.ts';
import { native } from '../native.ts';

const ICONS = { warning: 0xffff, error: 0xfffe, info: 0xfffd, question: 0 };
const CAN_BE_CLOSED = 0x8;
const OVER_ITS_OWNER = 0x1000;
const AS_WIDE_AS_NEEDED = 0x0100_0000;
/** The system keeps the low numbers for buttons of its own. */
const FIRST = 100;

/** This dialog is only in the newer version of the controls, which a program has to ask for. */
function useNewControls(): void {
  const koffi = native();
  const kernel32 = koffi.load('kernel32.dll');
  const context = koffi.struct({
    size: 'uint32',
    flags: 'uint32',
    source: 'str16',
    machine: 'uint16',
    language: 'uint16',
    folder: 'str16',
    resource: 'uintptr',
    application: 'str16',
    module: 'void *',
  });
  const make = kernel32.func('__stdcall', 'CreateActCtxW', 'intptr', [koffi.pointer(context)]);
  const use = kernel32.func('bool __stdcall ActivateActCtx(intptr context, _Out_ uintptr *cookie)');
  // Room for 260 UTF-16 units of two bytes each. The call takes its room and answers its length in
  // units, hence the `length * 2` below.
  const folder = Buffer.alloc(520);
  const length = kernel32.func('uint __stdcall GetSystemDirectoryW(_Out_ void *text, uint length)')(
    folder,
    260,
  );
  const system = folder.toString('utf16le', 0, length * 2);
  const made = make({
    size: koffi.sizeof(context),
    flags: 0x8 | 0x4,
    source: 'shell32.dll',
    folder: system,
    resource: 124,
  });
  // The cookie that could undo this is dropped, so the new controls stay active on this thread.
  if (made !== -1) use(made, [0]);
}

/** The system's own message box with free texts on its buttons. Undefined when closed without one. */
export function askWithButtons(
  question: MessageQuestion,
  owner: bigint | null,
): number | undefined {
  useNewControls();
  const koffi = native();
  // `pack` leaves no gaps between the fields, as this dialog expects: in a 64-bit process a button
  // takes 4 + 8 = 12 bytes, where `struct` would make it 16.
  const button = koffi.pack({ id: 'int', text: 'str16' });
  const settings = koffi.pack({
    size: 'uint32',
    owner: 'void *',
    instance: 'void *',
    flags: 'uint32',
    usualButtons: 'uint32',
    title: 'str16',
    icon: 'uintptr',
    instruction: 'str16',
    content: 'str16',
    buttonCount: 'uint32',
    buttons: koffi.pointer(button),
    first: 'int',
    radioCount: 'uint32',
    radios: 'void *',
    firstRadio: 'int',
    check: 'str16',
    more: 'str16',
    moreOpen: 'str16',
    moreShut: 'str16',
    footerIcon: 'uintptr',
    footer: 'str16',
    callback: 'void *',
    data: 'void *',
    width: 'uint32',
  });
  const show = koffi
    .load('comctl32.dll')
    .func('__stdcall', 'TaskDialogIndirect', 'int32', [
      koffi.pointer(settings),
      koffi.out(koffi.pointer('int')),
      'void *',
      'void *',
    ]);
  const { kind, title, message, detail, buttons } = question;
  const pressed = [0];
  // With a detail, the message becomes the heading and the detail the text below it; without one,
  // the message is the text and there is no heading. The first button is the preselected one.
  const result = show(
    {
      size: koffi.sizeof(settings),
      owner,
      flags: CAN_BE_CLOSED | AS_WIDE_AS_NEEDED | (owner ? OVER_ITS_OWNER : 0),
      title,
      icon: ICONS[kind],
      instruction: detail ? message : null,
      content: detail || message,
      buttonCount: buttons.length,
      buttons: buttons.map((text, index) => ({ id: FIRST + index, text })),
      first: FIRST,
    },
    pressed,
    null,
    null,
  );
  if (result < 0) throw new Error(`系统错误 0x${(result >>> 0).toString(16).toUpperCase()}`);
  // The third button has the id 102, which gives 2. Closing the dialog answers a low id of the
  // system, such as 2 for cancel, which gives -98 and so undefined.
  const index = (pressed[0] ?? 0) - FIRST;
  return index >= 0 ? index : undefined;
}
