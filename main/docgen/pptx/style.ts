import type PptxGenJS from 'pptxgenjs';
import { FONT } from '../shared/text.ts';

const theme = (
  bg: string,
  primary: string,
  accent: string,
  text: string,
  muted: string,
  surface: string,
) => ({ bg, primary, accent, text, muted, surface });
export type Theme = ReturnType<typeof theme>;

export const THEMES = {
  kiv: theme('0a0a0f', '6366f1', '06b6d4', 'f1f5f9', '94a3b8', '1e1e2e'),
  dark: theme('1a1a2e', '4361ee', '00b4d8', 'e5e5e5', '999999', '2a2a3e'),
  light: theme('ffffff', '2563eb', '0891b2', '1e293b', '64748b', 'f1f5f9'),
  blue: theme('0f172a', '3b82f6', '22d3ee', 'f8fafc', '94a3b8', '1e293b'),
};

export type Slide = PptxGenJS.Slide;

/** A fresh record each time: the writer changes those that it is given. */
export const font = (fontSize: number, color: string) => ({
  fontFace: FONT,
  lang: 'zh-CN',
  fontSize,
  color,
});

/** At a line feed the writer would begin a new bullet. This sign passes it, and the repair pass makes a break of it. */
export const SOFT_BREAK = '\v';
export const withBreaks = (text: string): string => text.replaceAll('\n', SOFT_BREAK);
