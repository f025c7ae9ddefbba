import { prose, type Scene } from '../scene.ts';
import { roleOf } from './roles.ts';

const brief = (text: string) => {
  const line = text.replace(/\s+/g, ' ').trim();
  return line.length > 60 ? `${line.slice(0, 60)}…` : line;
};

const general: Scene = {
  kinds: [],
  words: '',
  answer({ kind, text, own = text }) {
    const { facts, steps } = roleOf(kind);
    return prose`关于「${brief(own)}」，本机的示例服务没有现成的结论，先给一个处理思路。结果取决于三件事：

${facts.map((fact) => `- ${fact}`).join('\n')}

**建议按这个顺序做**

${steps.map((step, i) => `${i + 1}. ${step}`).join('\n')}

把上面三项里你已经知道的发给我，我再给出具体的结论和数字。`;
  },
  confidence: 0.58,
};

const hongKong: Scene = {
  kinds: [],
  words: '',
  answer: ({ text, own = text }) => prose`關於「${brief(own)}」，請先補充三項資料：

- 涉及哪間公司、哪個課稅年度
- 金額、幣別，以及交易在哪裡進行
- 手上已有的文件，例如合約、報稅表或稅務局來信

**建議按這個次序處理**

1. 先確認適用的條例及期限，以免逾期。
2. 按文件核對金額。
3. 計算稅款或費用，再看有沒有寬減。

把已知的資料發給我，我再給出具體的結論和數字。`,
  confidence: 0.58,
  traditional: true,
};

/** For what no other scene knows: takes the question up and says what it depends on. */
export const generalScene = (text: string): Scene =>
  /[稅報嗎麼個們應請帳賬單與為會對後從點幾這還沒說問]/.test(text) ? hongKong : general;
