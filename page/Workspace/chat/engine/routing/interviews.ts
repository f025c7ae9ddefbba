/** Goes before a question about who speaks of what in podcasts and interviews. */
export const INTERVIEW_GRAPH_INSTRUCTION = [
  '【意图路由：访谈图谱】',
  '用户询问的是播客、博客、访谈类来源中的嘉宾、人物、主题、问题或线索，不是商业模式、估值或 Torva 评分。',
  '请以访谈图谱情报的方式回答：可核实的嘉宾与人物、相关机构与公司、主题、关键问题、公开来源线索，以及图谱的扩展方向。',
  '如果用户写的是「访谈了哪些任务」，请按「访谈了哪些人物/嘉宾」理解，并指出这可能是笔误。',
  '除非用户明确要求投资评分、估值或商业模式分析，否则不要套用 Torva 四维评分框架。',
  '如果无法确认名单，请说明需要先检索公开的访谈列表，并给出发现来源和构建图谱的计划。',
].join('\n');

/**
 * Words here and in SUBJECTS must be lower case and without spaces, or they can never match the
 * normalised question.
 */
const SOURCES = ['podcast', '播客', '访谈', '采访', 'interview', 'youtube', '博客', 'blog'];

const SUBJECTS = [
  '哪些人',
  '哪些人物',
  '哪些嘉宾',
  '嘉宾',
  '人物',
  '受访',
  '访谈了谁',
  '采访了谁',
  '访谈了哪些',
  '采访了哪些',
  '问了什么',
  '哪些问题',
  '主题',
  'episode',
  'episodes',
  '访谈了哪些任务',
  '采访了哪些任务',
  '哪些任务',
];

export function isInterviewGraphQuery(question: string): boolean {
  // Turns "You Tube 嘉宾" into "youtube嘉宾", so that spacing and capitals hide no word.
  const asked = question.toLowerCase().replace(/\s+/g, '');
  const names = (word: string) => asked.includes(word);
  // One list alone is not enough: 播客怎么剪辑 names a source but no subject, and gives false.
  return SOURCES.some(names) && SUBJECTS.some(names);
}
