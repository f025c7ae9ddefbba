import { ArrowRight, Eye } from 'lucide-react';
import { useState } from 'react';
import { IconButton } from '../actions/IconButton.tsx';
import { TextLink } from '../actions/TextLink.tsx';
import { Checkbox } from '../fields/Checkbox.tsx';
import { CodeArea } from '../fields/CodeArea.tsx';
import { DateField } from '../fields/DateField.tsx';
import { FieldGrid } from '../fields/Field.tsx';
import { FileDrop } from '../fields/FileDrop.tsx';
import { FileDropArea } from '../fields/FileDropArea.tsx';
import { Form } from '../fields/Form.tsx';
import { NumberField, type NumberValue } from '../fields/NumberField.tsx';
import { PercentField } from '../fields/PercentField.tsx';
import { QuestionField } from '../fields/QuestionField.tsx';
import { RadioCards } from '../fields/RadioCards.tsx';
import { SearchField } from '../fields/SearchField.tsx';
import { OpenSelectField } from '../fields/OpenSelectField.tsx';
import { SelectField } from '../fields/SelectField.tsx';
import { Switch } from '../fields/Switch.tsx';
import { TextArea } from '../fields/TextArea.tsx';
import { TextField } from '../fields/TextField.tsx';
import { Card } from '../layout/Card.tsx';
import { Section } from '../layout/Section.tsx';
import { addToast } from '../overlays/toasts/toasts.ts';

const roles = [
  { value: 'owner', label: '老板 / 所有者', note: '完全控制权，可看到所有品牌和所有功能' },
  { value: 'lead', label: '运营总监', note: '管理所有品牌，可创建结算但不能删除品牌' },
  { value: 'reader', label: '只读查看者' },
] as const;

const contracts = [
  { value: 'sale', label: '买卖合同（0.03%）' },
  { value: 'rent', label: '财产租赁合同（0.1%），含融资租赁以外的各类不动产与动产租赁' },
] as const;

export function Fields() {
  const [text, setText] = useState('');
  const [query, setQuery] = useState('试用期');
  const [note, setNote] = useState('');
  const [amount, setAmount] = useState<NumberValue>(680_000);
  const [share, setShare] = useState<NumberValue>(0.35);
  const [day, setDay] = useState('2026-12-26');
  const [month, setMonth] = useState('2026-12');
  const [ownContract, setOwnContract] = useState('');
  const [contract, setContract] = useState<'sale' | 'rent'>('rent');
  const [role, setRole] = useState<(typeof roles)[number]['value']>('lead');
  const [on, setOn] = useState(true);
  return (
    <>
      <FieldGrid>
        <TextField
          label="品牌名称"
          required
          value={text}
          onChange={setText}
          placeholder="如：沐屿护肤"
          note="会出现在结算单上"
        />
        <TextField
          label="品牌名称"
          required
          value={text}
          onChange={setText}
          error="请填写品牌名称"
        />
        <TextField
          label="密码"
          type="password"
          value="not a secret"
          onChange={setText}
          aside={
            <TextLink alone href="https://example.com">
              忘记密码？
            </TextLink>
          }
          end={<IconButton size="small" icon={Eye} label="显示密码" />}
        />
        <TextField label="已停用" value="不能修改" onChange={setText} disabled />
        <NumberField label="季度利润总额（元）" money value={amount} onChange={setAmount} />
        <NumberField label="人数" unit="人" value="" placeholder="0" onChange={setAmount} />
        <PercentField label="持股比例" fraction value={share} onChange={setShare} />
        <DateField label="到期日" value={day} onChange={setDay} />
        <DateField label="月份" month value={month} onChange={setMonth} />
        <SelectField label="合同类型" value={contract} onChange={setContract} options={contracts} />
        <OpenSelectField
          label="合同类型"
          value={ownContract}
          onChange={setOwnContract}
          options={contracts}
          other="其他类型"
        />
        <SelectField
          label="合同类型"
          value={contract}
          onChange={setContract}
          options={contracts}
          disabled
        />
        <TextField
          label="文件夹"
          mono
          value={text}
          onChange={setText}
          onEnter={() => addToast(text)}
          note="按 Enter 确认"
        />
      </FieldGrid>
      <Section title="搜索">
        <SearchField
          label="搜索文档"
          value={query}
          onChange={setQuery}
          placeholder="搜索文档..."
          onSearch={() => addToast(`搜索「${query}」`)}
        />
      </Section>
      <Section title="提问">
        <QuestionField
          label="描述你的行业"
          placeholder="例如：我是律师事务所"
          value={text}
          onChange={setText}
          onSubmit={() => addToast(`匹配「${text}」`)}
          action={{ text: '匹配', label: '匹配行业方案', icon: ArrowRight, busy: false }}
        />
      </Section>
      <div className="max-w-form space-y-3">
        <RadioCards label="角色" options={roles} value={role} onChange={setRole} />
        <div className="flex flex-wrap items-center gap-x-6 gap-y-2">
          <Checkbox checked={on} onChange={setOn}>
            接收上一步结果
          </Checkbox>
          <Checkbox checked={!on} onChange={() => setOn(!on)}>
            只看异常
          </Checkbox>
          <Checkbox checked disabled onChange={setOn}>
            已停用
          </Checkbox>
          <Switch label="行为观察" on={on} onChange={setOn} />
          <Switch label="行为观察" on={!on} onChange={() => setOn(!on)} />
          <Switch label="行为观察" on disabled onChange={setOn} />
        </div>
        <FileDrop
          multiple
          note="支持 PDF、Word、Excel、TXT、Markdown"
          onFiles={(files) => addToast(`已选择 ${files.length} 个文件`)}
        />
        <FileDropArea
          text="松开鼠标，添加文件"
          onFiles={(files) => addToast(`已添加 ${files.length} 个文件`)}
        >
          <Card>把文件拖到这张卡片的任意位置</Card>
        </FileDropArea>
        <Form
          action="保存设置"
          onSubmit={() => addToast('已保存', 'success')}
          onCancel={() => setNote('')}
        >
          <TextArea label="备注" value={note} onChange={setNote} placeholder="文档内容..." />
          <TextArea label="报告正文" mono value={note} onChange={setNote} />
          <div className="h-24">
            <CodeArea label="Markdown" value={note} onChange={setNote} placeholder="# 标题" />
          </div>
        </Form>
        <Form action="保存中…" busy onSubmit={() => addToast('已保存', 'success')}>
          <TextArea label="备注" rows={2} value={note} onChange={setNote} />
        </Form>
      </div>
    </>
  );
}
