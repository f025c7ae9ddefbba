import { Bell, Copy, Pin, Plus, Send, Trash2 } from 'lucide-react';
import { useState } from 'react';
import { Button } from '../actions/Button.tsx';
import { CardButton } from '../actions/CardButton.tsx';
import { Chip, Chips } from '../actions/Chips.tsx';
import { CopyButton } from '../actions/CopyButton.tsx';
import { IconButton } from '../actions/IconButton.tsx';
import { NavItem } from '../actions/NavItem.tsx';
import { OpenRow } from '../actions/OpenRow.tsx';
import { StepButtons } from '../actions/StepButtons.tsx';
import { StepDots } from '../actions/StepDots.tsx';
import { Tabs } from '../actions/Tabs.tsx';
import { TextLink } from '../actions/TextLink.tsx';
import { Badge } from '../data/Badge.tsx';
import { Switch } from '../fields/Switch.tsx';
import { Card } from '../layout/Card.tsx';
import { ControlRow } from '../layout/ControlRow.tsx';
import { ListRow } from '../layout/ListRow.tsx';
import { Section } from '../layout/Section.tsx';
import { ListBox } from '../overlays/ListBox.tsx';
import { addToast } from '../overlays/toasts/toasts.ts';

const looks = ['primary', 'plain', 'quiet', 'danger'] as const;
const kinds = [
  { value: 'all', label: '全部', count: 128 },
  { value: 'contract', label: '合同文书', count: 42 },
  { value: 'evidence', label: '证据材料', count: 9 },
  { value: 'long', label: '劳动争议仲裁申请书及其附件', count: 1 },
];

export function Actions() {
  const [pinned, setPinned] = useState(true);
  const [approved, setApproved] = useState(true);
  const [kind, setKind] = useState('contract');
  const [tab, setTab] = useState('month');
  const [step, setStep] = useState(1);
  const tabs = [
    {
      id: 'day',
      label: '按日',
      state: { text: '按日：执行中', tone: 'info' as const, live: true },
    },
    { id: 'month', label: '按月', icon: Bell },
    { id: 'year', label: '按年', note: '自然年度' },
  ];
  return (
    <>
      <Section title="按钮">
        <div className="space-y-3">
          {looks.map((look) => (
            <div key={look} className="flex flex-wrap items-center gap-2">
              <Button look={look}>添加品牌</Button>
              <Button look={look} icon={look === 'danger' ? Trash2 : Plus}>
                添加品牌
              </Button>
              <Button look={look} size="small" icon={Plus}>
                添加品牌
              </Button>
              <Button look={look} busy>
                添加中...
              </Button>
              <Button look={look} disabled>
                添加品牌
              </Button>
            </div>
          ))}
        </div>
      </Section>
      <Section title="配置步骤">
        <StepButtons
          label="配置步骤"
          steps={[{ label: '选择来源' }, { label: '设置提醒', icon: Bell }, { label: '确认' }]}
          current={step}
          onGo={setStep}
        />
      </Section>
      <Section title="图标按钮">
        <div className="flex items-center gap-2">
          <IconButton icon={Copy} label="复制" />
          <IconButton icon={Copy} label="复制" size="small" />
          <IconButton
            icon={Pin}
            label="置顶"
            aria-pressed={pinned}
            onClick={() => setPinned(!pinned)}
          />
          <IconButton icon={Bell} label="通知" count="9+" />
          <IconButton icon={Pin} label="已置顶" tone="info" />
          <IconButton icon={Send} label="发送" primary />
          <IconButton icon={Send} label="发送" primary disabled />
          <IconButton icon={Trash2} label="删除" disabled />
          <CopyButton text="¥1,284,300" />
          <CopyButton bare text="¥1,284,300" />
        </div>
      </Section>
      <Section title="卡片按钮">
        <CardButton
          label="合同审查"
          icon={<Copy aria-hidden />}
          aside="3 步"
          onClick={() => addToast('合同审查')}
        >
          <span className="text-muted">整张卡片是一个按钮</span>
        </CardButton>
      </Section>
      <Section title="筛选">
        <div className="space-y-3">
          <Chips label="文档类型" options={kinds} value={kind} onChange={setKind} />
          <Chip tone="good" pressed={approved} onClick={() => setApproved(!approved)}>
            批准
          </Chip>
        </div>
      </Section>
      <Section title="标签页">
        <div className="space-y-4">
          <Tabs
            label="周期"
            tabs={tabs}
            value={tab}
            onChange={setTab}
            aside={<Button size="small">导出</Button>}
          />
          <Tabs label="周期" tabs={tabs} value={tab} onChange={setTab} look="filled" />
        </div>
      </Section>
      <Section title="导航">
        <div className="grid grid-cols-2 items-start gap-6">
          <Card flush>
            <div className="divide-y divide-line">
              <OpenRow label="数据源设置" note="3 个平台" onClick={() => addToast('数据源')} />
              <OpenRow label="知识库管理" onClick={() => addToast('知识库')} />
            </div>
          </Card>
          <div className="max-w-field space-y-0.5">
            <NavItem icon={Bell} label="今日待办" current onClick={() => addToast('今日待办')} />
            <NavItem icon={Copy} label="文档" current={false} onClick={() => addToast('文档')} />
            <ListBox label="周期" options={tabs} value={tab} onChange={setTab}>
              <Button look="quiet">更多标签页</Button>
            </ListBox>
          </div>
        </div>
      </Section>
      <Section title="多行条目">
        <ul className="max-w-field">
          <ListRow
            current={pinned}
            onOpen={() => setPinned(!pinned)}
            action={<CopyButton bare text="青禾食品" />}
          >
            <span className="block">青禾食品</span>
            <span className="block text-caption text-muted">合同已经寄出，请查收</span>
          </ListRow>
          <ControlRow
            title="应收账款周报"
            lead={<Switch label="启用" on={approved} onChange={setApproved} />}
            mark={<Badge>每周</Badge>}
            current={!pinned}
            onOpen={() => setPinned(false)}
            actions={<IconButton size="small" icon={Trash2} label="删除" />}
          >
            <p className="text-muted">核对回款，提醒逾期客户</p>
          </ControlRow>
        </ul>
      </Section>
      <Section title="章节">
        <StepDots label="周期" steps={tabs} current={tab} onGo={setTab} />
      </Section>
      <Section title="链接">
        <p>
          登录即表示同意<TextLink href="https://example.com/terms">服务条款</TextLink>。
        </p>
      </Section>
    </>
  );
}
