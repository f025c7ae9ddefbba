/*
 * Shows the system's own dialogs by running a JavaScript for Automation script with osascript. A
 * question travels as one JSON argument and the answer comes back as JSON on standard output, with
 * null for a cancelled dialog. Files and messages share the script, which tells them apart by
 * `kind`.
 */
import { runProgram } from '#main/support/programs/run-program.ts';
import type { Asker, Belongs, FileQuestion } from './asker.ts';

/** Reads the question from its argument and prints the answer; null when cancelled. */
const script = `function run([text]) {
  const { kind, title, folder, name, types, message, look } = JSON.parse(text);
  const app = Application.currentApplication();
  app.includeStandardAdditions = true;
  app.activate();
  const place = folder && $.NSFileManager.defaultManager.fileExistsAtPath(folder)
    ? { defaultLocation: Path(folder) } : {};
  const options = { withPrompt: title, ...place };
  const paths = (chosen) => [].concat(chosen).map(String);
  try {
    if (kind === 'folder') return JSON.stringify(paths(app.chooseFolder(options)));
    if (kind === 'save') return JSON.stringify(paths(app.chooseFileName({ ...options, defaultName: name })));
    if (kind === 'message') {
      const began = Date.now();
      const { buttonReturned } = app.displayAlert(title, { message, ...look });
      return JSON.stringify({ name: buttonReturned, afterMs: Date.now() - began });
    }
    const several = { multipleSelectionsAllowed: kind === 'several' };
    return JSON.stringify(paths(app.chooseFile({ ...options, ...several, ...(types ? { ofType: types } : {}) })));
  } catch (error) {
    if (error.errorNumber === -128) return 'null';
    throw error;
  }
}`;

async function ask(question: object, { signal }: Belongs): Promise<unknown> {
  // The question is an argument, not part of the script, so quotes in titles or file names need no
  // escaping.
  const { text } = await runProgram(
    'osascript',
    ['-l', 'JavaScript', '-e', script, JSON.stringify(question)],
    { timeout: Infinity, signal },
  );
  return JSON.parse(text);
}

/** This dialog has one list of types for all filters. */
function types({ filters }: FileQuestion): string[] | undefined {
  const all = filters.flatMap(({ extensions }) => extensions);
  // Undefined drops out of the JSON, and the script then leaves the choice of files unrestricted.
  return all.length === 0 || all.includes('*') ? undefined : all;
}

const icons = {
  info: 'informational',
  question: 'informational',
  warning: 'warning',
  error: 'critical',
};

export const mac: Asker = {
  // A cancelled dialog gives null, which callers expect as an empty list.
  files: async (question, to) =>
    ((await ask({ ...question, types: types(question) }, to)) as string[] | null) ?? [],
  message: async ({ kind, title, message, detail, buttons, cancel }, to) => {
    // For 保存, 不保存, 取消 with cancel 2, the box gets them in reverse, with 保存 as default and 取消 as
    // cancel button. A cancel of 0 is the default button already and isn't named a second time.
    const look = {
      as: icons[kind],
      // The usual answer stands on the right here; at most three fit.
      buttons: buttons.slice(0, 3).toReversed(),
      defaultButton: buttons[0],
      ...(cancel > 0 && cancel < 3 ? { cancelButton: buttons[cancel] } : {}),
    };
    const text = detail ? `${message}\n\n${detail}` : message;
    const pressed = await ask({ kind: 'message', title, message: text, look }, to);
    // Pressing the named cancel button raises error -128, so it arrives as null too: no button,
    // and a time of 0.
    const { name, afterMs } = (pressed ?? { afterMs: 0 }) as { name?: string; afterMs: number };
    // Looked up by label in the original list, which undoes the reversed order.
    return { button: name === undefined ? undefined : buttons.indexOf(name), afterMs };
  },
};
