/*
 * Labels, emojis and colours for the kinds of documents, in one table for account documents and
 * another for case files. Keys are the values the service uses. The same key can differ between
 * the tables, as "contract" does in its label, so a kind must be looked up in the table it belongs
 * to.
 */
import { lookUp } from '#page/ui/format/index.ts';
import type { Hue } from '#page/ui/look/tone.ts';

export interface KindStyle {
  label: string;
  emoji: string;
  tone: Hue;
}

/** The kinds of account documents, in the order of the filter. */
export const DOCUMENT_TYPE_STYLES: Record<string, KindStyle> & { other: KindStyle } = {
  report: { label: '报告', emoji: '📊', tone: 'info' },
  contract: { label: '合同', emoji: '📜', tone: 'warn' },
  voucher: { label: '凭证', emoji: '🧾', tone: 'good' },
  checklist: { label: '清单', emoji: '✅', tone: 'violet' },
  note: { label: '笔记', emoji: '📝', tone: 'cyan' },
  other: { label: '其他', emoji: '📄', tone: 'neutral' },
};

/** The kinds of files in a law firm's case. */
const LEGAL_DOCUMENT_CATEGORIES: Record<string, KindStyle> & { other: KindStyle } = {
  contract: { label: '合同文书', emoji: '📜', tone: 'warn' },
  evidence: { label: '证据材料', emoji: '🔍', tone: 'info' },
  correspondence: { label: '往来函件', emoji: '📨', tone: 'cyan' },
  court_doc: { label: '法院文书', emoji: '⚖️', tone: 'violet' },
  identity: { label: '身份证明', emoji: '🪪', tone: 'neutral' },
  financial: { label: '财务凭证', emoji: '🧾', tone: 'good' },
  photo: { label: '照片影像', emoji: '📷', tone: 'neutral' },
  audio: { label: '录音录像', emoji: '🎙️', tone: 'neutral' },
  other: { label: '其他', emoji: '📄', tone: 'neutral' },
};

/**
 * A category missing from the table, such as "x", gets the style of "other". The table's type
 * requires that entry, so there is a style for any string.
 */
export const categoryStyle = (category: string): KindStyle =>
  lookUp(LEGAL_DOCUMENT_CATEGORIES, category) ?? LEGAL_DOCUMENT_CATEGORIES.other;
