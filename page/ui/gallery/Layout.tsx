import { CircleDashed, FolderOpen, Leaf, Pill, Scale } from 'lucide-react';
import { Button } from '../actions/Button.tsx';
import { Badge } from '../data/Badge.tsx';
import { Emoji } from '../data/Emoji.tsx';
import { Remark } from '../data/Remark.tsx';
import { Status } from '../data/Status.tsx';
import { Board, BoardCard, BoardColumn } from '../layout/Board.tsx';
import { Card } from '../layout/Card.tsx';
import { Disclosure } from '../layout/Disclosure.tsx';
import { Grid } from '../layout/Grid.tsx';
import { OfferCard } from '../layout/OfferCard.tsx';
import { PageHeader } from '../layout/PageHeader.tsx';
import { Rows } from '../layout/Rows.tsx';
import { ScrollRow } from '../layout/ScrollRow.tsx';
import { Section } from '../layout/Section.tsx';
import { TitleLine } from '../layout/TitleLine.tsx';
import { addToast } from '../overlays/toasts/toasts.ts';

const sources = [
  { title: '中华人民共和国劳动合同法 第四十七条、第八十七条', from: '全国人民代表大会常务委员会' },
  { title: '试用期口头辞退纠纷 类案摘要（12 件）', from: '本所知识库' },
];

const LONG =
  '用人单位违反本法规定解除或者终止劳动合同的，应当依照经济补偿标准的二倍向劳动者支付赔偿金。';

export function Layout() {
  return (
    <>
      <PageHeader
        title="沐屿护肤"
        icon={<Leaf aria-hidden />}
        mark={<Badge tone="good">运营中</Badge>}
        note="美妆 · 天猫、抖音"
        back={{ label: '← 品牌列表', onClick: () => addToast('返回') }}
      >
        <Button>编辑品牌</Button>
        <Button look="primary">新建结算</Button>
      </PageHeader>
      <Section
        title="知识来源"
        note="3 条"
        aside={
          <Button size="small" look="quiet">
            全部展开
          </Button>
        }
      >
        <Card flush>
          <div className="divide-y divide-line">
            {sources.map(({ title, from }) => (
              <Disclosure
                key={title}
                title={title}
                note={from}
                mark={<Emoji>📜</Emoji>}
                aside={<Badge tone="good">高可靠</Badge>}
              >
                {LONG}
              </Disclosure>
            ))}
          </div>
        </Card>
      </Section>
      <Section title="可选方案">
        <Grid of="cards">
          <OfferCard
            title="律所智能运营方案"
            sign={<Scale aria-hidden />}
            colour="#3366cc"
            aside="96% 匹配"
            onChoose={() => addToast('律所智能运营方案')}
          >
            <p className="text-muted">整张卡片是一个按钮</p>
          </OfferCard>
          <OfferCard
            title="农业技术服务方案"
            sign={<Leaf aria-hidden />}
            colour="#15803d"
            actions={<Button size="small">选用方案</Button>}
          >
            <p className="text-muted">按钮在底部</p>
          </OfferCard>
          <OfferCard
            title="医药合规方案"
            sign={<Pill aria-hidden />}
            colour="#059669"
            aside={<Badge>即将上线</Badge>}
            dimmed
          >
            <p className="text-muted">暂不可选</p>
          </OfferCard>
        </Grid>
      </Section>
      <Grid of="halves">
        <Section title="行">
          <Rows padded>
            {sources.map(({ title, from }) => (
              <li key={title}>
                <TitleLine title={title}>
                  <Badge tone="good">高可靠</Badge>
                </TitleLine>
                <Remark text={from} />
              </li>
            ))}
          </Rows>
        </Section>
        <Section title="📝 附注">
          <Remark lines={2} text={`超过两行的附注会截断，停留时显示全文。${LONG.repeat(3)}`} />
        </Section>
      </Grid>
      <Section title="横向滚动">
        <div className="max-w-field">
          <ScrollRow>
            {['收集资料', '审查条款', '计算金额', '起草文书', '律师确认', '交付客户'].map(
              (step) => (
                <span key={step} className="mr-4 whitespace-nowrap">
                  {step}
                </span>
              ),
            )}
          </ScrollRow>
        </div>
      </Section>
      <Section title="看板">
        <Board>
          <BoardColumn title="待办" count={2} unit="项" icon={FolderOpen}>
            <BoardCard title="审查供货合同" onOpen={() => addToast('审查供货合同')}>
              <Status tone="bad">紧急</Status>
            </BoardCard>
            <BoardCard title="回复客户关于试用期辞退赔偿金计算方式的提问">📅 12-28</BoardCard>
          </BoardColumn>
          <BoardColumn title="进行中" count={1} icon={CircleDashed} tone="info">
            <BoardCard
              title="准备仲裁材料"
              current
              aside={<Badge>今天</Badge>}
              hint="点击标记完成"
              onOpen={() => addToast('准备仲裁材料')}
            />
          </BoardColumn>
          <BoardColumn title="已完成" count={0} empty="暂无任务" />
        </Board>
      </Section>
    </>
  );
}
