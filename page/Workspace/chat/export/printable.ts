import { escapeHtml } from '#page/files/pdf.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { isTraditional } from '../../shared/traditional.ts';
import type { AnswerSource } from '../stores/records.ts';
import { classifySource } from '../cards/sources/kinds.ts';
import style from './print.css?raw';

/** The name of files from answers without a title, which is no heading for a client. */
export const UNTITLED = '对话导出';

function sourceItem(source: AnswerSource): string {
  const { title, ref, authority, url, expired } = source;
  const name = title ?? ref ?? classifySource(source).label;
  const more = [authority, ref, url, expired && '已过期'].filter((one) => one && one !== name);
  return `<li>${[name, ...more].map((one) => escapeHtml(`${one}`)).join('，')}</li>`;
}

/** An answer as a page for printing. `body` is clean markup, in which every text is escaped. */
export function buildPrintableHtml(
  title: string,
  body: string,
  sources: AnswerSource[] = [],
): string {
  const name = escapeHtml(title || UNTITLED);
  const heading = name === UNTITLED ? '' : `<h1>${name}</h1>`;
  const list = sources.map(sourceItem).join('');
  // The glyphs and marks are those of the screen.
  const language = isTraditional(useSolutionStore.getState().solutionId) ? 'zh-HK' : 'zh-CN';
  return `<!DOCTYPE html>
<html lang="${language}">
<head>
<meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; style-src 'unsafe-inline'; img-src data:">
<title>${name}</title>
<style>${style}</style>
</head>
<body>
${heading}${body}
${list && `<section class="sources"><h3>知识来源</h3><ol>${list}</ol></section>`}
</body>
</html>`;
}
