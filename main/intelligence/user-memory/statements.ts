import type { FactCategory } from '#bridge/records/memory.ts';
import { isAddress, isCalledTrade, isFirmName, isName, isPlace, isTrade } from './known-words.ts';

/**
 * What users tell of themselves. Each sentence is written out whole, so that a question, a request or a sentence about
 * somebody else is none of them. The words in braces stand in `words.ts`.
 */
export interface Statement {
  category: FactCategory;
  key: string;
  confidence: number;
  says: readonly string[];
  /** Names nobody, and counts once there is something to correct. */
  corrects?: readonly string[];
  /** Less sure: fills a gap, and corrects nothing. */
  hints?: readonly string[];
  /** Meant so only when the message says nothing else: 我们在杭州 may begin a journey, 总是导出 PDF a complaint. */
  alone?: readonly string[];
  /** What is remembered in place of the words. */
  means?: Readonly<Record<string, string>>;
  accepts?: (words: string, sure: boolean) => boolean;
}

export const STATEMENTS: readonly Statement[] = [
  {
    category: 'business',
    key: '公司名称',
    confidence: 0.8,
    says: [
      '{我们公司}{现在}(叫做|名叫|的?(全称|全?名[称字]?){是}) {名称}',
      '{我们公司}{现在}{叫}:? {名称}',
      '{我们}{已}(的?名[称字]?)?{改名为} {名称}了?',
    ],
    hints: ['{我们}(是|系|叫) {名称}', '我在 {名称}(工作|上班|任职)', '我们?是 {名称}的{职位}'],
    accepts: (words, sure) => (sure ? isName(words) : isFirmName(words)),
  },
  {
    category: 'business',
    key: '所属行业',
    confidence: 0.7,
    says: [
      '{我们}(是|系|主要){0,2}(做(的是)?|搞|从事|经营|属于|是|系) {行业}(行业|领域|方向)的?',
      '{我们}(是|系|主要){0,2}(从事|属于) {行业}{业}',
      '{我们}的?(所属行业{是}|行业:) {行业}',
    ],
    accepts: isCalledTrade,
  },
  {
    category: 'business',
    key: '所属行业',
    confidence: 0.7,
    says: [
      '{我们}(是|系|主要){0,2}(做|搞|从事|经营|属于) {行业}(的|(生意|业务)的?)',
      '{我们}的?行业{是} {行业}',
      '{我们}(是|系)(一?[家个间])?(\\d+多?人的)?{行业}的?{公司}',
      '我们?开了(一?[家个间])?{行业}的?{公司}',
    ],
    accepts: isTrade,
  },
  {
    category: 'business',
    key: '纳税人类型',
    confidence: 0.9,
    says: [
      '{我们}{现在}(是|系|为|属于|作为)?(一?[家个])?{纳税人}',
      '{我们}的?纳税人(类型|身份){是}{纳税人}',
    ],
    corrects: ['{已}{转为}{纳税人}了?', '{现在}(是|系){纳税人}了'],
    means: { 小规模: '小规模纳税人', 一般纳税人: '一般纳税人' },
  },
  {
    category: 'business',
    key: '所在地',
    confidence: 0.7,
    says: ['{我们公司}{现在}(设|开)?{在} {地方}', '{我们}{已}{搬到} {地方}了?'],
    // 我在北京 may be a journey.
    hints: ['{我们}{现在}{在} {地方}(工作|上班|办公)', '{我们}是 {地方}的?{公司}'],
    alone: ['(我们|咱们){现在}{在} {地方}'],
    accepts: isPlace,
  },
  {
    category: 'business',
    key: '所在地',
    confidence: 0.7,
    says: ['{我们公司}的?新?地址({是}|在) {地方}'],
    accepts: isAddress,
  },
  {
    category: 'contact',
    key: '{谁}邮箱',
    confidence: 0.85,
    says: ['{谁}(常用|工作)?(邮箱|email|电邮)(地址)?({是}|{换成})? {邮箱}了?'],
    hints: ['{邮箱}{完}'],
  },
  {
    category: 'contact',
    key: '{谁}电话',
    confidence: 0.85,
    says: ['{谁}(联系)?(手机|电话|联系方式)(号码?)?({是}|{换成})? {手机}了?'],
    hints: ['{手机}{完}'],
  },
  {
    category: 'preference',
    key: '文档主题偏好',
    confidence: 0.8,
    says: [
      '以后(的|做)?{文档}(都|就)?用 {深浅}色?的?{文档}?',
      '{文档}?{以后}用 {深浅}色?的?{文档}?',
      '我们?(更|比较)?(喜欢|习惯)用? {深浅}色?的?{文档}',
    ],
    means: { 深: 'dark', 暗: 'dark', dark: 'dark', 浅: 'light', 白: 'light', light: 'light' },
  },
  {
    category: 'preference',
    key: '默认导出格式',
    confidence: 0.85,
    says: [
      '{以后}(用|导出|生成)(成|为)? {格式}(格式|文件|文档)?(导出)?吧?',
      '默认(用|导出|生成)(成|为)? {格式}(格式|文件|文档)?{完}',
    ],
    alone: ['(总是|一直|都|统一)(用|导出|生成)(成|为)? {格式}(格式|文件|文档)?'],
    means: { excel: 'xlsx', word: 'docx', ppt: 'pptx', pdf: 'pdf' },
  },
];

/** What else users tell of themselves: the next sentence goes on about the same firm. */
export const INTRODUCTIONS: readonly string[] = [
  '我(叫|姓) {什么}',
  '我(是|系)({我们公司}|公司)?的?{职位}',
  '{我们}(有|共|一共|大概){0,2}\\d+多?[个名]?(人|员工)',
  '{我们}是?(刚刚?|新|去年|今年|上个?月){1,2}(成立|注册|开业)的?',
  '{我们}({不再}(是|系|叫|在|做)|原名) {什么}',
  '{我们}{已}(改名|更名|搬家|搬)了',
];

/** What may stand before such sentences. */
export const ASIDES: readonly string[] = [
  '你好|谢谢|请问|唔该',
  '对了|另外|补充一下|更正一下|纠正一下|[哦噢啊呃唉诶]?不对|[哦噢啊呃唉诶嗯]|对|是的|好的|[你您我]?[记说搞弄写打]?错了',
  '我?们?(想|要)?(请教|咨询|问|了解)(一?下|个问题)?',
];
