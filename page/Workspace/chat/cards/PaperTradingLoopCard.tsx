/*
 * Recognises an answer about paper trading by fixed phrases in its text, and draws a card that
 * leads on to the dashboard tab. The answer's text only decides whether the test matches and which
 * sentence stands under the heading; steps and quality gate are constant. The card doesn't repeat
 * the test itself, so choosing when to show it is left to whoever renders it.
 */
import {
  ArrowRight,
  ChartNoAxesCombined,
  Check,
  CircleDollarSign,
  ListChecks,
  ShoppingCart,
  SlidersHorizontal,
  type LucideIcon,
} from 'lucide-react';
import { Fragment } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';

/**
 * Serves both the test and the card's wording, so a change here shifts both. An answer matched
 * only by another phrase gets the second sentence, about candidates not being a buying list.
 */
const LOOP = 'Paper Trading 策略验证闭环';

/** Whether an answer ends where trading on paper should begin. */
export const isPaperLoopAnswer = (content: string): boolean =>
  content.includes(LOOP) ||
  content.includes('下一步：模拟交易验证闭环') ||
  (content.includes('FourPillar Paper Loop') && content.includes('mark-to-market'));

/**
 * Shown in this order, with an arrow before each step but the first: five steps, four arrows.
 * Labels are also the React keys, so they must stay distinct.
 */
const steps: [icon: LucideIcon, label: string, line: string][] = [
  [ListChecks, '候选池', '短线强势候选只作为待验证假设'],
  [ShoppingCart, 'Paper 买入', '创建 FourPillar Paper Loop 模拟单'],
  [CircleDollarSign, '真实价格', '每日 mark-to-market 更新收益和回撤'],
  [ChartNoAxesCombined, '复盘指标', '胜率、超额收益、最大回撤和质量门'],
  [SlidersHorizontal, '参数采纳', '样本达标后再固化策略规则'],
];

/** Leads from proposed stocks to the paper trades that test them. */
export function PaperTradingLoopCard({ content }: { content: string }) {
  // The button only switches the active tab and hands over nothing from the answer. The threshold
  // at the bottom is plain text: no samples or returns are measured here.
  return (
    <Card>
      <div className="flex items-start gap-4">
        <div className="min-w-0 flex-1">
          <h3 className="font-strong">Paper Trading 验证闭环</h3>
          <p className="text-caption text-muted">
            {content.includes(LOOP)
              ? '当前回答只给出闭环入口；需要进入效果复盘面板创建模拟单并持续标记真实价格。'
              : '这批候选已具备进入模拟验证的下一步入口，不能直接视为买入清单。'}
          </p>
        </div>
        <Button
          size="small"
          onClick={() => WorkspaceNavStore.getState().setActiveTab('invest-dashboard')}
        >
          打开效果复盘
        </Button>
      </div>
      <ol className="my-3 flex flex-wrap gap-2">
        {steps.map(([Icon, label, line], index) => (
          <Fragment key={label}>
            {index > 0 && <ArrowRight aria-hidden className="size-3 text-faint" />}
            <li className="min-w-20 flex-1 text-caption">
              <Icon aria-hidden className="mb-1 text-muted" />
              {label}
              <p className="text-faint">{line}</p>
            </li>
          </Fragment>
        ))}
      </ol>
      <p className="flex gap-1.5 text-caption text-muted">
        <Check aria-hidden className="size-3.5 text-good" />
        质量门槛：至少 10 个 mark 样本、平均超额收益为正、最大回撤在止损内。
      </p>
    </Card>
  );
}
