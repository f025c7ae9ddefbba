import { Clock, Scale } from 'lucide-react';
import { Avatar } from '../data/Avatar.tsx';
import { Badge } from '../data/Badge.tsx';
import { Emoji } from '../data/Emoji.tsx';
import { Facts, LabelValueTile } from '../data/Facts.tsx';
import { Progress } from '../data/Progress.tsx';
import { RawJson } from '../data/RawJson.tsx';
import { ShareBar } from '../data/ShareBar.tsx';
import { SignTile } from '../data/SignTile.tsx';
import { StateBadge, type StateLooks } from '../data/StateBadge.tsx';
import { StatRow, StatTile } from '../data/StatTile.tsx';
import { Status } from '../data/Status.tsx';
import { Steps } from '../data/Steps.tsx';
import { Table, type Column } from '../data/Table.tsx';
import { formatYuan } from '../format/index.ts';
import { Card } from '../layout/Card.tsx';
import { Section } from '../layout/Section.tsx';
import { DemoMark } from '../states/DemoMark.tsx';
import { addToast } from '../overlays/toasts/toasts.ts';
import { toneText, type Hue } from '../look/tone.ts';

const hues = Object.keys(toneText) as Hue[];

const settlementLooks: StateLooks = {
  open: { label: '待结算', tone: 'warn' },
  paid: { label: '已回款', tone: 'good' },
};

interface Brand {
  name: string;
  platform: string;
  gmv: number;
  owed: number;
}
const brands: Brand[] = [
  { name: '沐屿护肤', platform: '天猫', gmv: 917_000, owed: 324_600 },
  { name: '青禾食品', platform: '京东', gmv: 802_500, owed: 96_300 },
  { name: '北辰户外', platform: '抖音', gmv: 623_000, owed: 0 },
  {
    name: '杭州山野茶事生态农业科技发展有限公司（西湖区旗舰店）',
    platform: '小红书',
    gmv: 186_400,
    owed: 33_552,
  },
];
const columns: Column<Brand>[] = [
  { head: '品牌', long: 'cut', cell: ({ name }) => name, sortBy: ({ name }) => name },
  { head: '平台', cell: ({ platform }) => platform },
  { head: 'GMV', figure: true, cell: ({ gmv }) => formatYuan(gmv), sortBy: ({ gmv }) => gmv },
  {
    head: '应收',
    figure: true,
    cell: ({ owed }) => (owed ? formatYuan(owed) : '-'),
    sortBy: ({ owed }) => owed,
    foot: formatYuan(brands.reduce((sum, { owed }) => sum + owed, 0)),
  },
];

export function Data() {
  return (
    <>
      <StatRow>
        <StatTile label="管理品牌" value="7" suffix="/9" emoji="🏪" />
        <StatTile
          onOpen={() => addToast('累计 GMV')}
          label="累计 GMV"
          value="¥2997.0万"
          emoji="📈"
          arrow
        />
        <StatTile label="应收佣金" value="¥135.4万" emoji="⏳" tone="warn" />
        <StatTile
          label="节省工时"
          value="412"
          suffix="h"
          icon={<Clock aria-hidden />}
          note="较上月多 36 小时"
        />
      </StatRow>
      <ShareBar
        label="应收账龄"
        parts={[
          { name: '≤30天', value: 404, tone: 'good' },
          { name: '31-60天', value: 210, tone: 'info' },
          { name: '>60天', value: 80, tone: 'bad' },
        ]}
      />
      <Section title="状态和标志" note="不认识的状态照原样显示">
        <div className="flex items-center gap-2">
          {['open', 'paid', 'disputed', ''].map((state) => (
            <StateBadge key={state} looks={settlementLooks} state={state} />
          ))}
          <SignTile colour="#3366cc">
            <Scale aria-hidden />
          </SignTile>
        </div>
      </Section>
      <Section title="表格" note="点击表头排序">
        <Card flush>
          <Table
            label="品牌"
            columns={columns}
            rows={brands}
            rowKey={({ name }) => name}
            rowTone={({ owed }) => (owed === 0 ? 'good' : undefined)}
            onOpen={({ name }) => addToast(name)}
          />
        </Card>
      </Section>
      <Section title="合计行">
        <Card flush>
          <Table
            label="利润表"
            columns={[
              { head: '项目', cell: ([name]) => name },
              { head: '金额', figure: true, cell: ([, amount]) => formatYuan(amount) },
            ]}
            rows={Object.entries({ 营业收入: 917_000, 成本及费用: -802_500, 净利润: 114_500 })}
            rowKey={([name]) => name}
            isTotal={([name]) => name === '净利润'}
          />
        </Card>
      </Section>
      <Section title="标记">
        <div className="space-y-3">
          <div className="flex flex-wrap gap-2">
            {hues.map((hue) => (
              <Badge key={hue} tone={hue}>
                {hue}
              </Badge>
            ))}
          </div>
          <div className="flex flex-wrap items-center gap-4">
            <Status tone="good">在线</Status>
            <Status tone="info" live>
              执行中
            </Status>
            <Status tone="warn">不稳定</Status>
            <Status tone="bad">离线</Status>
            <Status tone="neutral">未开始</Status>
            <Avatar name="陈思远" own />
            <Avatar name="林正言" letters={2} />
            <Avatar name="zhao" size="small" />
            <Emoji>📜</Emoji>
            <DemoMark />
          </div>
        </div>
      </Section>
      <Section title="要点">
        <Facts>
          <LabelValueTile label="应纳税所得额" value="¥170,000.00" />
          <LabelValueTile label="税率" value="20%" />
          <LabelValueTile label="应纳税额" value="¥34,000.00" />
          <LabelValueTile label="法律依据" value="财政部 税务总局公告 2023 年第 12 号" wide="two" />
        </Facts>
      </Section>
      <Section title="原始数据">
        <RawJson value={brands.slice(0, 2)} />
      </Section>
      <div className="grid grid-cols-2 gap-6">
        <Section title="步骤">
          <Steps
            label="月度记账"
            steps={[
              { id: '1', name: '收集银行流水和发票', state: 'done', aside: '3.2s' },
              { id: '2', name: '生成凭证', state: 'failed', detail: '第 3 张发票无法识别' },
              { id: '3', name: '核对科目余额', state: 'now', detail: '正在比对 128 张凭证' },
              { id: '4', name: '出具报表并由会计确认', state: 'todo' },
            ]}
          />
        </Section>
        <Section title="进度">
          <div className="space-y-4">
            <Progress label="下载" percent={62} />
            <Progress label="完成" percent={100} tone="good" />
            <Progress label="额度" percent={91} tone="warn" />
            <Progress label="超期" percent={34} tone="bad" />
          </div>
        </Section>
      </div>
    </>
  );
}
