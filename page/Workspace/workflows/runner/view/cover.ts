const RESEARCH_HOUSE = 'Kiv 投研院';

/** The report's first main heading. */
export const headingOf = (report: string): string | undefined =>
  /^#[ \t]+(\S.*)$/m.exec(report)?.[1]?.trim();

/** Without a heading, a title made from the request. */
export function researchTitle(report: string, inputText: string): string {
  const subject = inputText.trim().replace(/^(分析|研究|请分析|帮我分析)\s*/, '');
  return headingOf(report) ?? `${subject}深度研究报告`;
}

/** A colon or a line break would end a value of the front matter. */
const asValue = (text: string): string => text.replaceAll(':', '：').replace(/\s*[\r\n]\s*/g, ' ');

interface ReportCover {
  title: string;
  workflowName?: string;
  /** Only research is published by the research house; any other report is the user's own. */
  isResearch: boolean;
  forPdf?: boolean;
}

/** The report as the design engine reads it. */
export function reportMarkdown(report: string, cover: ReportCover): string {
  const { title, workflowName = '深度研究', isResearch, forPdf } = cover;
  const name = title === workflowName ? [] : [asValue(workflowName)];
  const date = new Date().toLocaleDateString('zh-CN', { dateStyle: 'long' });
  return [
    '---',
    `title: ${asValue(title)}`,
    `subtitle: ${[...name, ...(isResearch ? [RESEARCH_HOUSE] : []), date].join(' · ')}`,
    ...(isResearch ? [`author: ${RESEARCH_HOUSE}`] : []),
    ...(forPdf ? ['format_hint: pdf'] : []),
    '---',
    '',
    report,
  ].join('\n');
}
