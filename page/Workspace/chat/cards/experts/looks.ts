/*
 * Holds the words, signs and colours for experts and their modes. The lookup of a mode accepts any
 * string, while the statuses are a closed set that the type checks for completeness.
 */
import { formatSeconds } from '#page/ui/format/index.ts';
import type { Tone } from '#page/ui/look/tone.ts';
import type { OrchestratedExpert } from '../../stores/records.ts';

interface Mode {
  label: string;
  sign: string;
  description: string;
}

/**
 * Has a name because it is both an entry of the table and the fallback of `modeOf`.
 */
const parallel: Mode = { label: '并行协作', sign: '⚡', description: '多位专家同时分析' };

/** How the experts of one answer work together. */
const ORCHESTRATION_MODES: Partial<Record<string, Mode>> = {
  parallel,
  sequential: { label: '流水线', sign: '➡️', description: '按步骤依次处理' },
  fan_out: { label: '竞争择优', sign: '🎯', description: '多方案择优采纳' },
  single: { label: '单专家', sign: '👤', description: '单一专家处理' },
};
/**
 * Never undefined: a mode without an entry, such as `new`, gets the look of `parallel`.
 */
export const modeOf = (mode: string): Mode => ORCHESTRATION_MODES[mode] ?? parallel;

interface StatusLook {
  label: string;
  tone: Tone;
}

export const EXPERT_STATUS_STYLES: Record<OrchestratedExpert['status'], StatusLook> = {
  idle: { label: '排队', tone: 'neutral' },
  working: { label: '分析中', tone: 'info' },
  done: { label: '完成', tone: 'good' },
  error: { label: '失败', tone: 'bad' },
};

/**
 * Taken by position in the list, so an expert's colour changes if the order does.
 */
export const EXPERT_ACCENT_COLOURS = [
  '#6366f1',
  '#f59e0b',
  '#10b981',
  '#ef4444',
  '#8b5cf6',
  '#06b6d4',
];

/** Nothing for what took no time. */
export const formatExpertElapsed = (ms: number | undefined): string =>
  ms ? formatSeconds(ms) : '';
