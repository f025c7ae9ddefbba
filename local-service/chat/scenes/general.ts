/*
 * Builds the replies that need no subject knowledge: greetings and thanks, the link to the
 * designer, the receipt for attached files, and the general answer for what is left. The first
 * three return undefined when the question is not theirs, so a caller can try them and go on. The
 * general answer takes its points from the role of the given kind of expert, and has a fixed
 * version in traditional characters.
 */
import { beginningOf } from '#local-service/core/beginning.ts';
import { isTraditional } from '#main/support/values/simplified.ts';
import { roleOf } from './roles.ts';
import type { Example, Scene } from './scene.ts';

/**
 * Marks where the user's words end and the files' text begins. It must match the text put into the
 * question character for character, or attachments finds no files.
 */
const ATTACHED = '以下是系统自动识别的文件内容：';

/**
 * Makes the question fit on one line inside a sentence, by turning each run of blanks and line
 * breaks into one space before it is cut.
 */
const brief = (text: string) => beginningOf(text.replace(/\s+/g, ' ').trim(), 60);

export function greeting(kind: string, question: string): Scene | undefined {
  // Removes closing punctuation, so 你好！！ is compared as 你好. The lookbehind lets a match start only
  // at the beginning of such a run, which spares the search a new attempt from each character
  // within it.
  const words = question.trim().replace(/(?<![\s，。！？!?,.])[\s，。！？!?,.]+$/, '');
  // Both patterns cover the whole message. A greeting followed by a real question fails them and
  // gets a proper answer.
  if (/^(谢谢|多谢)[你您]?$/.test(words)) return { text: '不客气。后面还有问题，接着问就行。' };
  if (!/^(你好|您好|在吗|hello)$/i.test(words)) return undefined;
  return { text: `你好，我是${roleOf(kind).name}。` };
}

/** No solution has the designer among its tabs: this link is the way there. */
export function designerHint(question: string): Scene | undefined {
  if (!/设计器|画布|设计.{0,6}工作流/.test(question)) return undefined;
  return {
    text: '可以新建一张画布，或从现有模板导入，查看各个步骤如何衔接：[打开工作流设计器](kiv://tab/designer)',
  };
}

/** Says which files arrived with a question, as the program quotes them. */
export function attachments(question: string): Scene | undefined {
  const [asked = '', quoted] = question.split(ATTACHED);
  if (quoted === undefined) return undefined;
  // Only the user's own words decide the script of the reply; the files may be written in the
  // other one.
  const traditional = isTraditional(asked);
  const [unread, received, rest] = traditional
    ? ['未能讀取', '已經收到，約', '本機的示範服務不分析檔案的內容，連接正式服務後由專家解讀。']
    : ['没有读出来', '已经收到，约', '本机的演示服务不分析文件的内容，连接正式服务后由专家解读。'];
  // A file's block starts with its name in 【】 after a blank line. The lookahead leaves the bracket
  // in the block, and blank lines within a file do not split it unless a 【 follows.
  const files = quoted.split(/\n\n(?=【)/).flatMap((block) => {
    const [, name, note = ''] = /【(.+?)】(.*)/.exec(block) ?? [];
    if (!name) return [];
    // Only the rest of the name's line is tested, so 失败 further down in a file does not make it
    // unread. The length is that of the whole block, heading included, cut to three significant
    // digits: 1,234 becomes 1,230.
    return /失败|异常|待处理/.test(note)
      ? `- 「${name}」${unread}。`
      : `- 「${name}」${received} ${Number(block.length.toPrecision(3)).toLocaleString('zh-CN')} 字。`;
  });
  return { text: `${files.join('\n')}\n\n${rest}`, ...(traditional && { traditional }) };
}

/** For every other question: says that there is no answer here, and what one would depend on. */
export function generalAnswer(kind: string, question: string, example?: Example): Scene {
  const { first, facts, steps } = roleOf(kind);
  // A role with an opening paragraph of its own keeps the role's answer, even for a question in
  // traditional characters.
  if (isTraditional(question) && !first) return traditionalAnswer(question);
  const paragraphs = [
    ...(first ? [first] : []),
    ...(/还没上传/.test(question) ? ['还没有收到文件，请先在「AI 对话」里上传。'] : []),
    `关于「${brief(question)}」，本机的演示服务不能给出结论，下面只是一般的处理思路。结果通常取决于：`,
    facts.map((fact) => `- ${fact}`).join('\n'),
    '**建议按这个顺序做**',
    steps.map((step, i) => `${i + 1}. ${step}`).join('\n'),
    ...(example ? [`想看一个完整的示例，可以问：${example.question}`] : []),
  ];
  return { text: paragraphs.join('\n\n'), confidence: 0.58 };
}

const traditionalAnswer = (question: string): Scene => ({
  text: `${/[未沒]上[載傳]/.test(question) ? '尚未收到檔案，請先在「AI 對話」上載。\n\n' : ''}關於「${brief(question)}」，本機的示範服務不能給出結論，以下只是一般的處理思路。結果通常取決於：

- 涉及哪間公司、哪個年度
- 金額、貨幣，以及交易在哪裡進行
- 手上已有的文件，例如合約、報稅表或稅務局來信

**建議按這個次序處理**

1. 先確認適用的條例及期限，以免逾期。
2. 按文件核對金額。
3. 計算稅款或費用，再看有沒有寬減。`,
  confidence: 0.58,
  traditional: true,
});
