/*
 * Answers questions on labour dispatch: the share of dispatched staff, workers sent back, equal
 * pay, agreements, onboarding and pregnancy. The first three are functions that read head counts,
 * wages or months from the question, and the others are fixed texts. note wraps each of them into
 * a scene with its own words and sources. When figures are missing, the functions fall back to the
 * general rule and ask for them.
 */
import { amountAfter, cents, monthsIn, yuan } from '#local-service/chat/facts.ts';
import { prose, type Question } from '#local-service/chat/scene.ts';
import { note } from '../note.ts';
import { severanceMonths } from './severance.ts';

const ASKED = ['legal', 'hr', 'finance', 'sales'];
const LAW = '全国人民代表大会常务委员会';
const RULES: [string, string] = ['劳务派遣暂行规定', '人力资源和社会保障部'];

/** How many stand after a word: "派遣工 47 个" → 47. */
function headsAfter(text: string, who: string): number | undefined {
  // The lookahead refuses percentages, years and months. Its `[\d.]*` also stops the match from
  // backing off to fewer digits: without it, "派遣员工占18%" would yield 1. Groups inside `who` must
  // not capture, since found[1] is read as the number.
  const found = new RegExp(
    String.raw`(?:${who})[^\d，。；\n]{0,6}(\d+)(?![\d.]*\s*(?:%|年|个?月))`,
  ).exec(text);
  return found ? Number(found[1]) : undefined;
}

function ratio({ text }: Question): string {
  const sent = headsAfter(text, '派遣(?:工|员工|人员)?');
  const direct = headsAfter(text, '正式(?:工|员工)?|自己的员工');
  // Two known groups are added up; a total named in the text counts only when one of them is
  // missing.
  const all =
    direct && sent ? direct + sent : headsAfter(text, '公司|一共|总共|总人数|用工总量|全厂');
  const verdict = () => {
    // Without both counts, or when the dispatched staff would be the whole total or more, no share
    // is worked out.
    if (!sent || !all || sent >= all)
      return '**上限是用工总量的 10%**，总量包括自己的员工和派遣工。把两个人数告诉我，我算出超了多少。';
    // Rounded down, because a started person would already be over 10 %: both 260 and 265 allow
    // 26.
    const limit = Math.floor(all / 10);
    const share = `${cents((sent / all) * 100)}%`;
    if (sent <= limit)
      return `**没有超。** 派遣 ${sent} 人，占用工总量 ${all} 人的 ${share}，上限是 10%（${limit} 人）。`;
    // Converting a worker leaves the total as it is, while sending back k workers shrinks it too:
    // sent − k ≤ (all − k) ÷ 10 gives k ≥ (sent − all ÷ 10) ÷ 0.9. With 47 of 260, 21 have to be
    // converted, or 21 ÷ 0.9 = 23.3, so 24, sent back.
    return `**超了 ${sent - limit} 人。** 派遣 ${sent} 人，占用工总量 ${all} 人的 ${share}，上限是 10%（${limit} 人）。转成直接用工要转 ${sent - limit} 人；如果是退回，总人数也会变少，要退 ${Math.ceil((sent - all / 10) / 0.9)} 人。`;
  };
  return prose`${verdict()}

**会不会罚款**：劳动部门先责令限期改正；逾期不改的，按每人 5,000 元以上 10,000 元以下罚款。

**可以怎么改**

1. 长期在岗的转为直接用工，工龄要么连续计算，要么先结清经济补偿。
2. 能独立交付的整块业务改成外包。由承包方自己管理人员和考勤，否则会被认定为假外包、真派遣。
3. 派遣只留在临时（不超过六个月）、辅助、替代岗位；辅助岗位要和职工代表商定，并在单位内公示。`;
}

function returned({ text }: Question): string {
  const worked = monthsIn(text);
  const wage = amountAfter(text, ['月薪', '月工资', '工资', '薪资']);
  // This is N, in monthly wages. 40 months are three years and a started half year, so 3.5; at a
  // wage of 6,800, N is 23,800 and 2N is 47,600.
  const n = worked ? severanceMonths(worked) : undefined;
  // Degrades in steps: months and wage give a sum, months alone give a number of monthly wages,
  // and without months only the letter formula is left.
  const owed = (times: number) =>
    n
      ? `${n * times} 个月工资${wage ? `，${yuan(cents(n * times * wage))}` : ''}`
      : times === 2
        ? '2N'
        : 'N';
  return prose`**被退回不等于可以解除合同。** 派遣公司先要重新派遣；直接解除的，要赔 **${owed(2)}**。

| 情形 | 派遣公司可以做什么 | 要付 |
|---|---|---|
| 重新派遣，条件不低于原来，员工不同意 | 可以解除 | ${owed(1)} |
| 重新派遣，条件比原来差，员工不同意 | 不能解除 | 继续付工资 |
| 暂时没有岗位 | 不能解除 | 每月不低于当地最低工资 |
| 员工严重违纪，有证据和制度 | 可以解除 | 不用付 |

- 先看用工单位退得对不对：裁员、破产、派遣协议到期可以退；孕期、工伤、医疗期内的员工不能因此退回。
- 用工单位违法退回造成的损失，按派遣协议向它追偿。
- ${worked ? `工作年限按 ${Math.floor(worked / 12)} 年${worked % 12 ? ` ${worked % 12} 个月` : ''}算` : '告诉我工作了多久和月工资，我算出金额'}；工资取解除前十二个月的平均数。`;
}

function equalPay({ text }: Question): string {
  const direct = amountAfter(text, ['正式工', '正式员工', '同岗位']);
  const own = amountAfter(text, ['派遣工只?拿?', '他只?拿', '她只?拿', '我只?拿', '只有', '只拿']);
  const months = monthsIn(text);
  // Defined only if the directly employed worker earns more, so a negative difference is never
  // claimed. 8,500 − 6,200 = 2,300 a month, or 32,200 over 14 months.
  const gap = direct && own && direct > own ? direct - own : undefined;
  const sum = gap
    ? `每月差 ${yuan(gap)}${months ? `，${months} 个月是 **${yuan(gap * months)}**` : ''}，这是可以主张的上限。`
    : '告诉我两边的工资和工作了多久，我算出差额。';
  return prose`**派遣工和正式工同工同酬，差额可以要求补。** ${sum}

- 关键是证明“同工”：岗位、职责、班次和产出都相近。工龄、技能等级不同造成的差别，仲裁一般认可。
- 比的是劳动报酬：基本工资、计件、绩效和加班费。福利只要求和岗位有关的那部分。
- 先向用工单位要同岗位的工资标准，再以派遣公司和用工单位为共同被申请人申请仲裁。
- 离职后一年内提出。`;
}

export const dispatch = [
  note(
    ASKED,
    '用工总量 派遣比例 派遣员工占 派遣工占 超过10% 派遣员工超过 派遣工超过 派遣',
    ratio,
    ['中华人民共和国劳动合同法 第六十六条、第九十二条', LAW, 'law'],
    RULES,
  ),
  note(
    ASKED,
    '退回 被退回 退工 派遣工被退 重新派遣',
    returned,
    ['中华人民共和国劳动合同法 第五十八条、第六十五条', LAW, 'law'],
    RULES,
  ),
  note(ASKED, '同工同酬 同工不同酬 同岗不同酬', equalPay, [
    '中华人民共和国劳动合同法 第六十三条',
    LAW,
    'law',
  ]),
  note(
    ASKED,
    '劳务派遣协议 派遣协议 派遣合同 哪些条款会让我们',
    `**这六条最容易让派遣公司多担责任，签之前逐条对：**

| 条款 | 问题 | 建议改成 |
|---|---|---|
| 退回 | 写“用工单位可随时退回” | 只限法定情形，提前 30 日书面通知，并承担待岗工资和经济补偿 |
| 工伤 | 全部由派遣公司负责 | 派遣公司申报，基金不付的部分由用工单位承担 |
| 加班费 | 只写“按实结算” | 用工单位安排的加班由它承担，每月 5 日前确认考勤 |
| 社保 | 按最低基数包干 | 按实际工资申报，基数调整的差额由用工单位补 |
| 付款 | 先发工资、后付服务费 | 发薪日前 3 天到账，逾期可以停止派遣 |
| 赔偿 | 没有追偿 | 用工单位违法造成的损失，派遣公司赔付后可以全额追偿 |

对员工来说，两家公司承担连带责任，所以协议里的追偿条款一定要有。把正文贴过来或者作为附件上传，我按原文标注。`,
    ['中华人民共和国劳动合同法 第五十九条、第九十二条', LAW, 'law'],
    RULES,
  ),
  note(
    ASKED,
    '入职手续 批量入职 办入职 一次办完 入职材料',
    `**分三步，提前一天收材料，当天只剩签字：**

| 什么时候 | 做什么 |
|---|---|
| 报到前 | 在线收身份证、银行卡、体检证明、离职证明；按岗位排好名单 |
| 报到当天 | 签劳动合同（派遣的至少两年）、告知书和制度签收单，录入考勤 |
| 当天下班前 | 先参加工伤保险，没办好之前不要上岗 |
| 30 天内 | 办完其余社保，把派遣人员名单和合同送用工单位备案 |

- 合同最晚在用工一个月内签，过期要付双倍工资。
- 派遣协议里和员工有关的内容要告诉本人，并且不能向员工收费。
- 特种作业的先查证件，未满 18 岁的不能安排有毒有害和重体力岗位。`,
    ['中华人民共和国劳动合同法 第八条、第十条、第五十八条、第六十条', LAW, 'law'],
  ),
  note(
    ASKED,
    '怀孕 怀孕的 怀孕了 孕期 产期 哺乳期 三期 产假',
    `**不能不续。** 合同在孕期、产期、哺乳期内到期的，自动延到哺乳期结束，也就是孩子满一周岁。

- 这段时间不能用不胜任、裁员等理由解除，派遣工也不能因此退回。
- 员工严重违纪的仍可以解除，但要有制度和证据。
- 延到期满后不续签的，按工作年限付经济补偿。
- 公司硬要解除的，员工可以选择继续上班，或者要 2N 赔偿金。

调岗、降薪要本人书面同意；产检时间算正常出勤。`,
    ['中华人民共和国劳动合同法 第四十二条、第四十五条', LAW, 'law'],
    ['女职工劳动保护特别规定 第五条、第六条', '国务院'],
  ),
];
