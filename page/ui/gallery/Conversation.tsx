import { Calculator, Paperclip, Send } from 'lucide-react';
import { useState } from 'react';
import { IconButton } from '../actions/IconButton.tsx';
import { LinkChip } from '../actions/LinkChip.tsx';
import { RecordRow } from '../actions/RecordRow.tsx';
import { TileButton, TileGrid } from '../actions/TileButton.tsx';
import { FileChip } from '../data/FileChip.tsx';
import { MessageField } from '../fields/MessageField.tsx';
import { Section } from '../layout/Section.tsx';
import { SuggestionList } from '../overlays/SuggestionList.tsx';
import { addToast } from '../overlays/toasts/toasts.ts';

const commands = [
  { id: 'iit', sign: '🧾', label: '/个税', note: '个税计算器', aside: '工具' },
  { id: 'contract', sign: '📜', label: '/合同', note: '合同审查', aside: '流程' },
];
const say = (text: string) => () => addToast(text);

export function Conversation() {
  const [text, setText] = useState('客户在试用期第 5 个月被口头辞退，能要多少赔偿？');
  const [active, setActive] = useState(0);
  return (
    <>
      <Section title="开始">
        <TileGrid columns={3}>
          <TileButton sign="🚪" label="员工辞退方案" note="避免赔偿" onClick={say('辞退')} />
          <TileButton sign="📋" label="新合同审查" onClick={say('合同')} />
          <TileButton
            icon={Calculator}
            label="计算经济补偿"
            note="按工作年限和离职前十二个月的平均工资计算，并列出法律依据"
            noteLines={2}
            arrow
            onClick={say('计算')}
          />
        </TileGrid>
      </Section>
      <Section title="对话记录">
        <ul className="max-w-field space-y-0.5">
          <RecordRow
            current
            title="试用期辞退的赔偿和举证"
            aside="09:05"
            onOpen={say('打开')}
            removeLabel="删除对话"
            onRemove={say('删除')}
          />
          <RecordRow
            busy
            title="正在删除"
            aside="12/24"
            onOpen={say('打开')}
            removeLabel="删除对话"
            onRemove={say('删除')}
          />
        </ul>
      </Section>
      <p>
        先用
        <LinkChip icon={Calculator} tip="打开计算器：iit" onClick={say('计算器')}>
          个税计算器
        </LinkChip>
        核对税额。
      </p>
      <div className="max-w-reading space-y-2">
        <SuggestionList
          title="快捷指令"
          items={commands}
          active={active}
          onActive={setActive}
          onChoose={(position) => addToast(commands[position]!.label)}
        />
        <MessageField
          label="问题"
          value={text}
          onChange={setText}
          above={<FileChip name="劳动合同（扫描件）.pdf" onRemove={say('移除')} />}
          tools={
            <>
              <IconButton icon={Paperclip} label="上传文件" />
              <IconButton icon={Send} label="发送" primary busy={text === ''} />
            </>
          }
        />
      </div>
    </>
  );
}
