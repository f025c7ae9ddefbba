/*
 * Explains what a non-compete clause binds when no compensation was agreed, with the outcome for
 * each situation and advice for the company. A wage in the question adds the monthly amount:
 * 25,000 × 30 % = 7,500. Without one, only the rate is stated.
 */
import { amountAfter, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';
import { courtRule, law } from '../legal/sources.ts';

export const nonCompete: Scene = {
  kinds: ['legal', 'hr'],
  words: '竞业限制 竟业限制 竞业 竞业协议 商业秘密 跳槽 同行',
  answer({ text }) {
    const salary = amountAfter(text, ['月薪', '月工资', '工资', '薪资', '月平均工资']);
    return prose`**没有约定补偿金，协议并不因此无效，员工不能直接不遵守。** 按约定履行了的员工，可以要求公司每月支付离职前十二个月平均工资的 30%${salary ? `，即 **${yuan(cents(salary * 0.3))}**` : ''}，不低于当地最低工资。

| 情况 | 结果 |
|---|---|
| 公司连续三个月不付补偿 | 员工可以请求解除，解除前仍应履行 |
| 公司不想再限制 | 可以随时解除，员工可以要求多付三个月的补偿 |
| 员工没有接触过商业秘密 | 可以请求确认条款不生效 |
| 员工违约 | 付违约金，而且公司可以要求继续履行 |

只能约束高级管理人员、高级技术人员和其他负有保密义务的人，离职后最长两年。

**给公司的建议**：离职当天书面说明要不要启用竞业限制；启用的，写清范围、地域、期限和每月补偿，并按月付。`;
  },
  sources: [
    law('中华人民共和国劳动合同法 第二十三条、第二十四条', 0.96),
    courtRule('关于审理劳动争议案件适用法律问题的解释（一） 第三十六条至第四十条', 0.95),
    courtRule('关于审理劳动争议案件适用法律问题的解释（二） 第十三条'),
  ],
  confidence: 0.93,
};
