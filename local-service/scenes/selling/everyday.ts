import { cents, percent, yuan } from '../../chat/facts.ts';
import type { Question } from '../../chat/scene.ts';
import { note } from '../note.ts';

const SHOP = ['cs', 'growth', 'sales', 'finance', 'legal'];

const MARGIN = 0.4;

/** "卖 129 元，同款只卖 89 元": what going along with the price would cost. */
function priceWar({ text }: Question): string {
  const [ours, theirs] = [...text.matchAll(/(\d+(?:\.\d+)?)\s*[元块]/g)].map(([, sum]) =>
    Number(sum),
  );
  const rules = `**不跟价，先做这三件事**

1. 看对方最近的差评，把买家抱怨的一条改成自己的主图卖点。
2. 加一个对方没有的理由：赠杯刷、两年质保、当天发货，成本控制在 3 元以内。
3. 真要做低价，另开一个减配的规格去打，主款的价格不动。`;
  if (!ours || !theirs || theirs >= ours) return rules;
  const cost = cents(ours * (1 - MARGIN));
  const [now, then] = [cents(ours - cost), cents(theirs - cost)];
  return `**跟到 ${yuan(theirs)} 不划算。** 按毛利率 ${percent(MARGIN)} 估算，一件的毛利从 ${yuan(now)} ${
    then > 0
      ? `掉到 ${yuan(then)}，销量要变成 ${cents(now / then)} 倍才赚得一样多`
      : `变成每件亏 ${yuan(-then)}`
  }。毛利率不是 ${percent(MARGIN)} 的，告诉我，我重新算。

${rules}`;
}

/** How many people the peak hour needs. */
function shifts({ text }: Question): string {
  const asked = /(\d+)\s*条/.exec(text)?.[1];
  const peak = asked ? Number(asked) : 600;
  const people = Math.ceil(peak / 60 / 0.85);
  return `**先算高峰那一小时要几个人：每小时咨询量 ÷ 每人每小时能接的 60 条，再留 15% 余量。**

${asked ? '按你说的' : '你没有写咨询量，举个例子：'}每小时 ${peak} 条，要 **${people} 个人**同时在线。几家店共用一组人的，把各店的咨询量加起来算，不要每店各留余量。

| 时段 | 在线人数 | 做什么 |
|---|---:|---|
| 开售前 1 小时到开售后 2 小时 | ${people} | 全员在线，主管只处理升级 |
| 其余白天 | ${Math.ceil(people * 0.5)} | 售前和催付 |
| 晚上 10 点以后 | ${Math.ceil(people * 0.25)} | 加自动回复，第二天上午补回 |

付尾款、价保、发货时间三类问题占大头，开售前一天把话术备好。连班不超过 8 小时，超过的付加班费。`;
}

/** What an agency that runs other people's shops is asked every week. */
export const everyday = [
  note(['cs', 'hr', 'growth'], '排班 客服怎么排 客服人手 几个客服 多少客服 要多少人', shifts),
  note(
    ['cs', 'growth', 'sales'],
    '退货率这么高 退货率太高 退货率高 退货太多 降低退货率 退货率降不下来 怎么降退货',
    `**先把退货原因按款式分开，前三个款往往占了一半。** 店铺平均值看不出问题。

| 退货原因 | 怎么改 |
|---|---|
| 尺码不合适 | 详情页放真人身高体重对照，客服下单前问一句 |
| 和图片不一样 | 换自然光实拍图，删掉过度调色的 |
| 质量问题 | 抽检同批次，找供应商扣款 |
| 凑单、后悔 | 发货快一天，拒收就少；满减门槛不要刚好差一件 |
| 发货慢 | 48 小时内发不出的先联系买家 |

从后台导出近 30 天的退货单，把款式和原因两列贴给我，我帮你排出先改哪几款。`,
  ),
  note(SHOP, '竞品 同款 爆品 该怎么打 跟价 比价 价格战 对手降价 对手卖', priceWar),
  note(
    ['cs'],
    '话术备好 备好话术 先把话术 每天要回 条消息 自动回复 快捷回复',
    `**可以。AI 先写好，客服看一眼再发**，不替你自动发出去。

1. 新消息进来，先分清是问尺码、催发货、要退款还是投诉。
2. 查订单和物流，把这一单的实际情况写进回复。
3. 回复放进剪贴板，客服核对后粘贴发送；涉及退款和赔付的，一定由人确认。

先备这六类，能盖住大部分消息：发货时间、物流进度、尺码规格、退换货、发票、优惠和价保。在左下角打开“AI 副驾驶”就能开始。`,
  ),
  note(
    SHOP,
    '不达标不付 不付服务费 对赌 销售不达标 业绩不达标 保底业绩 承诺销售额',
    `**这样写不要签。** 销量还取决于价格、库存和投放预算，这三样都在品牌方手里；等于你出人干活，风险全归你。

**换成这一条：**

> 甲方每月支付基础服务费 ____ 元，不与销售额挂钩；销售额超过 ____ 元的部分，按 __% 另付佣金。因甲方缺货、调价或者减少投放预算导致未达标的，乙方不承担责任。

**怎么谈**

1. 基础服务费至少够付专职客服和运营的工资。
2. 对方一定要考核的，只拿佣金部分浮动，最多少收 30%。
3. 前两个月是爬坡期，不考核。

已经签了的，留好每次要库存、要预算的聊天记录，将来能证明不是你的原因。`,
  ),
];
