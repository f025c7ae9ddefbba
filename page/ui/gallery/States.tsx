import { Store } from 'lucide-react';
import { useState } from 'react';
import { Button } from '../actions/Button.tsx';
import { Card } from '../layout/Card.tsx';
import { Section } from '../layout/Section.tsx';
import { PlainText } from '../markdown/PlainText.tsx';
import { EmptyState } from '../states/EmptyState.tsx';
import { ErrorState } from '../states/ErrorState.tsx';
import { Notice } from '../states/Notice.tsx';
import { RenderBoundary } from '../states/RenderBoundary.tsx';
import { Revealed } from '../states/Revealed.tsx';
import { Skeleton } from '../states/Skeleton.tsx';
import { LoadingLine, Spinner } from '../states/Spinner.tsx';
import { addToast } from '../overlays/toasts/toasts.ts';

function Unfit(): never {
  throw new Error('The gallery shows what takes the place of a part that fails');
}

export function States() {
  const [answered, setAnswered] = useState(false);
  const [broken, setBroken] = useState(false);

  return (
    <>
      <div className="space-y-2">
        <Notice>合同费率自动引用</Notice>
        <Notice tone="info">下次运行：03/15 09:00</Notice>
        <Notice tone="good">确认邮件已发送，请查收</Notice>
        <Notice
          tone="warn"
          action={
            <Button size="small" look="quiet">
              重新检测
            </Button>
          }
        >
          网络连接不稳定 — AI 对话可能不可用，本地计算和已缓存数据仍可使用
        </Notice>
        <Notice tone="bad">登录失败 (401)</Notice>
      </div>
      <div className="grid grid-cols-[repeat(auto-fit,minmax(15rem,1fr))] gap-4">
        <Section title="加载中" aside={<Spinner />}>
          <Card>
            <Skeleton lines={4} of="rows" />
            <Skeleton lines={4} />
            <LoadingLine>正在加载报表...</LoadingLine>
          </Card>
        </Section>
        <Section title="没有内容">
          <Card>
            <EmptyState
              icon={Store}
              title="还没有品牌数据"
              text="添加第一个品牌客户，开始跟踪佣金和结算"
            >
              <Button look="primary">手动添加</Button>
              <Button look="quiet">从 ERP 同步</Button>
            </EmptyState>
          </Card>
        </Section>
        <Section title="出错">
          <Card>
            <ErrorState
              title="文档加载失败"
              text="读取案件文档时没有得到应答 (503)"
              onRetry={() => addToast('重试')}
            />
            <ErrorState
              tone="warn"
              title="服务暂未连接"
              text="恢复连接后即可查看"
              retryLabel="重新连接"
              onRetry={() => addToast('重新连接')}
            />
          </Card>
        </Section>
      </div>
      <Section
        title="无法绘制时显示原文"
        aside={
          <Button size="small" look="quiet" onClick={() => setBroken(!broken)}>
            {broken ? '恢复显示' : '模拟出错'}
          </Button>
        }
      >
        <RenderBoundary data={broken} fallback={<PlainText text="**应纳税额**：¥34,000.00" />}>
          {broken ? <Unfit /> : <p>应纳税额：¥34,000.00</p>}
        </RenderBoundary>
      </Section>
      <Section
        title="结果滚动到眼前"
        aside={
          <Button size="small" look="quiet" onClick={() => setAnswered(!answered)}>
            {answered ? '清除结果' : '显示结果'}
          </Button>
        }
      >
        {answered && (
          <Revealed>
            <Notice tone="good">计算完成</Notice>
          </Revealed>
        )}
      </Section>
    </>
  );
}
