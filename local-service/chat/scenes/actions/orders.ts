/*
 * Turns a typed sentence that is an order as a whole into a scene with an action for the user's
 * computer. `order` strips the sentence, then tries an export, the table of patterns from top to
 * bottom, and last a reminder. Patterns are written in simplified characters and matched against a
 * simplified copy, while the words for the action are cut from the sentence as typed. The
 * positions found in one must therefore fit the other: `simplified` has to keep the length.
 */
import type { Context } from '#main/intelligence/offline/known.ts';
import { isTraditional, simplified } from '#main/support/values/simplified.ts';
import type { LocalAction, Scene } from '../scene.ts';
import { exportedIncomeTax, exportResult, INCOME_TAX, incomeTax } from './export.ts';
import { reminder } from './reminder.ts';

const PRESS = '按下面的按钮，在这台电脑上执行。';
const AT_ONCE = '这就在这台电脑上执行。';

const offer = (action: LocalAction, text = PRESS): Scene => ({ text, actions: [action] });
/**
 * Differs from `offer` by `auto_execute` and by the text, which has to tell the user whether a
 * button must be pressed. A row that passes its own text replaces that hint altogether.
 */
const perform = (action: LocalAction, text = AT_ONCE): Scene =>
  offer({ ...action, auto_execute: true }, text);

/**
 * The keys of these tables serve twice, as alternatives in a pattern and for the lookup
 * afterwards. The captured word may be in Traditional characters, so a row passes it through
 * `simplified` first: 東方財富 finds 东方财富 and gives `eastmoney`.
 */
const QUOTE_SITES: Record<string, string> = { 东方财富: 'eastmoney', 同花顺: 'ths', 万得: 'wind' };
const SELLER_TOOLS: Record<string, string> = { 千牛: 'qianniu', 旺旺: 'wangwang', 飞鸽: 'feige' };
const TEMPLATES: Record<string, string> = {
  批量审查合同: 'contract-review',
  汇总发票: 'invoice-summary',
  分析客户名单: 'customer-analysis',
  分析财务报表: 'financial-analysis',
  翻译文档: 'document-translation',
  合并表格: 'multi-file-merge',
};
const WAYS: Record<string, string> = { 文件: 'open_file', 网址: 'open_url', 应用: 'open_app' };

/**
 * The brackets make the choice a group of its own, which counts: after 打开 the kind is the first
 * word and the target the second. Keys go into the pattern unescaped, so they must hold no regex
 * signs.
 */
const oneOf = (table: object): string => `(${Object.keys(table).join('|')})`;

/** A whole sentence, and the answer made of what stands in its brackets. */
const ORDERS: [pattern: string, answer: (first: string, second: string) => Scene][] = [
  [
    '保存备忘[:：](.+)',
    (text) =>
      offer({
        type: 'file_write',
        label: '保存备忘',
        params: { title: '备忘', data: { title: '备忘', sections: [{ type: 'paragraph', text }] } },
      }),
  ],
  [
    `打开${oneOf(WAYS)}[ :：]+(.+)`,
    (way, target) =>
      perform(
        {
          type: 'app_open',
          label: `打开${way}`,
          target,
          params: { action: WAYS[simplified(way)] },
        },
        '文档会直接打开；网址和应用需要你按下面的按钮。',
      ),
  ],
  [
    '复制[:：](.+)',
    (text) => perform({ type: 'clipboard_write', label: '复制到剪贴板', params: { text } }),
  ],
  [INCOME_TAX, (income) => perform(incomeTax(Number(income) * 10_000))],
  [
    `${INCOME_TAX}，?并导出为 ?(excel|word|ppt)`,
    (income, name) => exportedIncomeTax(Number(income) * 10_000, name),
  ],
  ['读取文件[ :：]+(.+)', (target) => offer({ type: 'file_read', label: '读取文件', target })],
  ['读取网页[ :：]+(.+)', (target) => offer({ type: 'web_read', label: '读取网页', target })],
  [
    `查看${oneOf(QUOTE_SITES)}行情`,
    (site) =>
      offer({ type: 'app_read', label: `读取${site}行情`, target: QUOTE_SITES[simplified(site)] }),
  ],
  ['查看行情[ :：]+(.+)', (target) => offer({ type: 'app_read', label: '读取行情页面', target })],
  [
    `读取${oneOf(SELLER_TOOLS)}的?消息`,
    (tool) =>
      perform({
        type: 'accessibility_read',
        label: `读取${tool}消息`,
        target: SELLER_TOOLS[simplified(tool)],
      }),
  ],
  [
    '弹出提示[:：](.+)',
    (body) => perform({ type: 'notify', label: '弹出提示', params: { title: 'Kiv 提示', body } }),
  ],
  [
    '发送系统通知[:：](.+)',
    (body) =>
      perform({
        type: 'system_notify',
        label: '发送系统通知',
        params: { title: 'Kiv 通知', body },
      }),
  ],
  [
    '查询知识库[:：](.+)',
    (query) =>
      perform(
        { type: 'kb_query', label: '查询知识库', params: { domain: 'general', query } },
        '本机的演示服务不检索知识库，这里只演示操作本身。',
      ),
  ],
  ['扫描文件夹', () => offer({ type: 'dir_scan', label: '选择文件夹并扫描' })],
  ['批量分析文件夹', () => offer({ type: 'batch_analyze', label: '选择文件夹并分析' })],
  [
    oneOf(TEMPLATES),
    (label) =>
      offer({ type: 'pipeline', label, params: { template_id: TEMPLATES[simplified(label)] } }),
  ],
  ['监控文件夹', () => offer({ type: 'watch', label: '文件夹有新文件时提醒' })],
  [
    // A name and its value: neither 我们公司是… nor 我不是…, 客户现在是… or 他是不是….
    '记住(?:[:：]|(?=我们?的))(?!(?:我们?|本)(?:公司|司)?是)(?:我们?的)?([^是]+(?<!不再?|现在|目前|已经))是(?!不是)(.+)',
    (key, value) =>
      perform({ type: 'memory_save', label: `记住${key}`, params: { key, value: value.trim() } }),
  ],
  ['你记住了什么', () => perform({ type: 'memory_recall', label: '查看记忆' })],
  [
    '离线回答[:：](.+)',
    (query) => perform({ type: 'offline_hint', label: '离线回答', params: { query } }),
  ],
  [
    '回复买家[:：](.+)',
    (query) =>
      perform(
        {
          type: 'show_copilot_card',
          label: '放进回复队列',
          params: {
            customer_name: '演示客户',
            customer_query: query,
            text: '您好，已经收到您的问题。我马上核实，十分钟内给您答复。',
            confidence: 0.86,
            source_app: 'qianniu',
          },
        },
        '下面是一条固定的示例回复。',
      ),
  ],
];

/** 把结果导出为 Excel, 把上面的结果导出成 Word 文件, 導出 PPT */
const EXPORT =
  /^把?(?:这个|刚才的?|上面的?|以上的?)?(?:计算)?(?:结果|内容|回答)?(?:导出|汇出)[为成到]? ?(excel|word|ppt)(?:文件|文档|表格?)?$/i;

/** Sentences that ask for something to be done on the user's computer; the README lists them. */
export function order(question: string, context: Context = {}): Scene | undefined {
  // Only what follows the last 用户原始问题 heading counts. Trimming comes before the last replacement,
  // as a blank at either end would hide the polite opening or the closing marks from it: 请帮我扫描文件夹。
  // becomes 扫描文件夹. A Latin full stop stays.
  const sentence = question
    .replace(/^[^]*\n用户原始问题：\n/, '')
    .trim()
    .replace(/^(请|帮我|麻烦)+|(?<![。！？!?])[。！？!?]+$/g, '');
  const plain = simplified(sentence);
  const [, format] = EXPORT.exec(plain) ?? [];
  // The language is judged by `sentence`, since `plain` has lost its Traditional characters.
  if (format) return exportResult(format, context, isTraditional(sentence));
  for (const [pattern, answer] of ORDERS) {
    // The anchors let a pattern match only the whole sentence, so the income tax row does not take
    // the longer order that also exports. The `d` flag gives each group's position: in
    // 打開文件：報告.docx the second group is 5 to 12, which cuts 報告.docx from the typed sentence, not
    // the simplified 报告.docx.
    const places = new RegExp(`^${pattern}$`, 'di').exec(plain)?.indices;
    // The user's own words stay as they were written.
    const words = (group: number) => sentence.slice(...(places?.[group] ?? [0, 0]));
    // The first row that matches wins. A group that its pattern lacks is cut from 0 to 0 and
    // arrives as an empty string, which rows without brackets ignore.
    if (places) return answer(words(1).trim(), words(2));
  }
  return reminder(sentence);
}
