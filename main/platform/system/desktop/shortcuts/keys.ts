type Modifier = 'control' | 'shift' | 'alt' | 'meta';

/** One combination, such as Ctrl+Shift+M: modifiers and a letter, a digit or the space bar. */
export interface Keys {
  modifiers: Modifier[];
  key: string;
}

/** Takes a combination from the system; undefined when another program has it. What it returns gives it back. */
export type Grab = (keys: Keys, run: () => void) => (() => void) | undefined;

const names: Record<string, Modifier> = {
  control: 'control',
  ctrl: 'control',
  shift: 'shift',
  alt: 'alt',
  option: 'alt',
  command: 'meta',
  cmd: 'meta',
  super: 'meta',
  meta: 'meta',
};

export function parseKeys(text: string, system: string = process.platform): Keys {
  const parts = text.toLowerCase().split('+');
  const key = parts.pop() ?? '';
  const modifiers = parts.map((part) =>
    ['commandorcontrol', 'cmdorctrl'].includes(part)
      ? system === 'darwin'
        ? 'meta'
        : 'control'
      : names[part],
  );
  if (!/^([a-z0-9]|space)$/.test(key) || !modifiers.every((modifier) => modifier !== undefined)) {
    throw new Error(`${text} is no shortcut`);
  }
  return { modifiers, key };
}

/** The systems number the modifiers as bits. */
export const bits = ({ modifiers }: Keys, values: Record<Modifier, number>): number =>
  modifiers.reduce((sum, modifier) => sum | values[modifier], 0);
