/*
 * Builds zenity's arguments and reads its answers. The first button is always the OK button, and
 * the others become a cancel button or extra buttons, so an answer is told by exit code 0 or by
 * the printed label.
 */
import { join } from 'node:path';
import { patterns, wholeText, type Helper } from './helper.ts';

export const zenity: Helper = {
  name: 'zenity',
  // Without a name the path ends in a slash, as in "/home/a/", so the dialog opens inside that
  // folder.
  files: ({ kind, title, folder, name, filters }) => [
    '--file-selection',
    `--title=${title}`,
    `--filename=${join(folder, name || '/')}`,
    ...(kind === 'save' ? ['--save', '--confirm-overwrite'] : []),
    ...(kind === 'folder' ? ['--directory'] : []),
    // No path holds two slashes in a row, so one more tells them apart whatever their names are.
    ...(kind === 'several' ? ['--multiple', '--separator=/'] : []),
    ...filters.map(
      (filter) => `--file-filter=${filter.name.replaceAll('|', '/')} | ${patterns(filter)}`,
    ),
  ],
  // Splits at a slash that another one follows; the second stays as the start of the next path.
  paths: (text) => text.split(/\/(?=\/)/),
  message: (question) => {
    const { kind, title, buttons, cancel } = question;
    // Only a question has a cancel button of its own; with cancel at 0 that button is already the
    // OK button.
    const asks = kind === 'question' && buttons.length > 1 && cancel > 0;
    const others = buttons.filter((_, index) => index > 0 && !(asks && index === cancel));
    return [
      kind === 'question' && !asks ? '--info' : `--${kind}`,
      `--title=${title}`,
      `--text=${wholeText(question)}`,
      '--no-markup',
      '--width=420',
      `--ok-label=${buttons[0]}`,
      ...(asks ? [`--cancel-label=${buttons[cancel]}`] : []),
      ...others.map((label) => `--extra-button=${label}`),
    ];
  },
  pressed: ({ code, text }, { buttons }) => {
    if (code === 0) return 0;
    // An extra button prints its label. Cancelling prints nothing, which matches no label and ends
    // as undefined.
    const index = buttons.indexOf(text.trimEnd());
    return index > 0 ? index : undefined;
  },
};
