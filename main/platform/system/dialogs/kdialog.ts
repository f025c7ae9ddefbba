import { join } from 'node:path';
import { patterns, wholeText, type Helper } from './helper.ts';
import type { MessageQuestion } from './asker.ts';

const questions = {
  open: '--getopenfilename',
  several: '--getopenfilename',
  save: '--getsavefilename',
  folder: '--getexistingdirectory',
};
const boxes = { info: '--msgbox', question: '--msgbox', warning: '--sorry', error: '--error' };
const asks = {
  info: '--yesno',
  question: '--yesno',
  warning: '--warningyesno',
  error: '--warningyesno',
};

/** It would read markup and `\n` in a text by itself; so the text says that it is markup, and holds none. */
const plain = (text: string): string => {
  const escaped = text.replaceAll(/[&<>\\]/g, (sign) => `&#${sign.charCodeAt(0)};`);
  return `<qt>${escaped.replaceAll('\n', '<br>')}</qt>`;
};

/** Up to three buttons have names of their own; the one for closing comes last. */
const inOrder = ({ buttons, cancel }: MessageQuestion): number[] => [
  ...buttons.map((_, index) => index).filter((index) => index !== cancel),
  cancel,
];

/** Of its own buttons Enter presses "yes", so a question whose usual answer is to cancel becomes a list too. */
const asList = ({ buttons, cancel }: MessageQuestion): boolean =>
  buttons.length > 3 || (buttons.length === 2 && cancel === 0);

export const kdialog: Helper = {
  name: 'kdialog',
  files: ({ kind, title, folder, name, filters }) => [
    `--title=${title}`,
    ...(kind === 'several' ? ['--multiple', '--separate-output'] : []),
    questions[kind],
    join(folder, name),
    ...(filters.length > 0
      ? [filters.map((filter) => `${filter.name} (${patterns(filter)})`).join('\n')]
      : []),
  ],
  paths: (text) => text.split('\n'),
  message: (question) => {
    const { kind, title, buttons } = question;
    const text = plain(wholeText(question));
    if (buttons.length === 1) return [`--title=${title}`, boxes[kind], text];
    if (asList(question)) {
      const lines = buttons.flatMap((label, index) => [`${index}`, label]);
      return [`--title=${title}`, '--menu', text, ...lines];
    }
    const names = ['yes', 'no', 'cancel'];
    const labels = inOrder(question).map((index, at) => `--${names[at]}-label=${buttons[index]}`);
    return [
      `--title=${title}`,
      `${asks[kind]}${buttons.length === 3 ? 'cancel' : ''}`,
      text,
      ...labels,
    ];
  },
  pressed: ({ code, text }, question) => {
    if (!asList(question)) return inOrder(question)[code];
    return code === 0 ? Number(text) : undefined;
  },
};
