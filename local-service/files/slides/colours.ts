import type { Tone } from './marks.ts';

export type Theme = 'dark' | 'light';

/** Plain hex values: PowerPoint knows nothing else. */
export const colours: Record<Theme, Record<Tone | 'page', string>> = {
  dark: {
    page: '#0a0a0f',
    fg: '#ececf1',
    muted: '#b0b0bd',
    faint: '#9696a3',
    accent: '#74adff',
    line: '#2b2b33',
    field: '#17171d',
  },
  light: {
    page: '#ffffff',
    fg: '#16161d',
    muted: '#4b4b57',
    faint: '#66666f',
    accent: '#2a5cd4',
    line: '#d9d9e0',
    field: '#f4f4f7',
  },
};

/** Signs that the fonts for text lack, such as ☐. Emoji stand last, or they would draw the digits too. */
const SIGNS = [
  'Apple Symbols',
  'Segoe UI Symbol',
  'DejaVu Sans',
  'Apple Color Emoji',
  'Segoe UI Emoji',
  'Noto Color Emoji',
];
export const SANS = ['PingFang SC', 'Microsoft YaHei', 'Noto Sans CJK SC', 'sans-serif', ...SIGNS];
export const MONO = ['Consolas', 'Noto Sans Mono CJK SC', 'monospace', ...SIGNS];
export const fontList = (names: string[]) => names.map((name) => `'${name}'`).join(', ');
