import { useEffect } from 'react';
import { useSearchParams } from 'react-router';
import { SOLUTIONS } from '#page/solutions/index.ts';
import { applySolutionTheme } from '#page/solutions/theme.ts';
import { Tabs } from '../actions/Tabs.tsx';
import { SelectField } from '../fields/SelectField.tsx';
import { PageHeader } from '../layout/PageHeader.tsx';
import { Panel } from '../layout/Panel.tsx';
import { Actions } from './Actions.tsx';
import { Charts } from './Charts.tsx';
import { Conversation } from './Conversation.tsx';
import { Data } from './Data.tsx';
import { Fields } from './Fields.tsx';
import { Layout } from './Layout.tsx';
import { Overlays } from './Overlays.tsx';
import { States } from './States.tsx';
import { Texts } from './Texts.tsx';

const groups = {
  actions: { label: '操作', Group: Actions },
  fields: { label: '表单', Group: Fields },
  data: { label: '数据', Group: Data },
  layout: { label: '布局', Group: Layout },
  overlays: { label: '浮层', Group: Overlays },
  states: { label: '状态', Group: States },
  texts: { label: '文本', Group: Texts },
  charts: { label: '图表', Group: Charts },
  chat: { label: '对话', Group: Conversation },
};
type Id = keyof typeof groups;

const solutions = SOLUTIONS.map(({ id, name }) => ({ value: id, label: name }));

/** Every control in all its states, in the colours of any solution. Development only. */
export function Gallery() {
  const [search, setSearch] = useSearchParams();
  const solution = search.get('solution') ?? 'law-firm';
  const group = (search.get('group') ?? 'actions') as Id;
  const show = (change: Record<string, string>) =>
    setSearch({ solution, group, ...change }, { replace: true });
  const { Group } = groups[group];

  useEffect(() => applySolutionTheme(solution), [solution]);

  return (
    <main className="flex h-dvh flex-col">
      <Panel>
        <PageHeader title="控件" note="每个控件的所有状态">
          <SelectField
            label="方案"
            labelHidden
            options={solutions}
            value={solution}
            onChange={(value) => show({ solution: value })}
          />
        </PageHeader>
        <Tabs
          label="控件分组"
          tabs={(Object.keys(groups) as Id[]).map((id) => ({ id, label: groups[id].label }))}
          value={group}
          onChange={(id) => show({ group: id })}
        >
          <div className="space-y-6 pt-4">
            <Group />
          </div>
        </Tabs>
      </Panel>
    </main>
  );
}
