/*
 * Shows the shared templates and installs them for the given agent. The store supplies the list,
 * the install action and the id being installed; the component adds a filter by kind. Filtering
 * happens on the loaded list, so choosing another kind sends no request. Each row is told whether
 * it is the one being installed and gets a callback already bound to its template.
 */
import { Download, RefreshCw, Store } from 'lucide-react';
import { useState } from 'react';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { agentField } from '#page/solutions/lookups/agent-names.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Chips } from '#page/ui/actions/Chips.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { RowList } from '#page/ui/data/RowList.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { MarketTemplate } from '../client/records.ts';
import { useTemplateMarketStore } from '../client/stores.ts';

/**
 * 'all' is handled by the filter itself. The other values are compared with the `type` of a
 * template as they stand, so they must match the spelling of the service.
 */
const KINDS = [
  { value: 'all', label: '全部' },
  { value: 'schedule', label: '定时任务' },
  { value: 'pipeline', label: 'Pipeline' },
];

/**
 * The row knows neither the agent nor the store. `installing` is true only for the row whose id
 * equals `installingId`.
 */
interface TemplateRowProps {
  template: MarketTemplate;
  installing: boolean;
  onInstall: () => void;
}

/**
 * Whatever isn't a 'pipeline' gets the Schedule badge, an unknown type included. Such a template
 * appears under 'all' but under neither of the other two filters. The tags are keyed by position,
 * because the same tag may occur twice in one template and would then give a duplicate key.
 */
function TemplateRow({ template, installing, onInstall }: TemplateRowProps) {
  // An empty author or description leaves out its element. The heading takes the first text that
  // isn't empty out of name, description and id: with the name '' and the description 'Weekly
  // report', the heading reads 'Weekly report' and the paragraph below repeats it.
  const { author, description, tags } = template;
  return (
    <li className="flex items-center gap-4 px-4 py-3">
      <div className="min-w-0 flex-1 space-y-1 wrap-anywhere">
        <div className="flex items-center gap-2 text-caption text-muted">
          {template.type === 'pipeline' ? (
            <Badge tone="info">Pipeline</Badge>
          ) : (
            <Badge tone="violet">Schedule</Badge>
          )}
          <span>{agentField(template.agent_name)}</span>
          {author && <span>作者：{author}</span>}
        </div>
        <h2 className="font-strong">{template.data.name || description || template.template_id}</h2>
        {description && <p className="line-clamp-2 text-muted">{description}</p>}
        <div className="flex flex-wrap items-center gap-1.5 text-caption text-faint">
          {tags.map((tag, index) => (
            <Badge key={index}>{tag}</Badge>
          ))}
          <span className="tabular-nums">{template.installs} 次安装</span>
        </div>
      </div>
      <Button icon={Download} busy={installing} onClick={onInstall}>
        安装
      </Button>
    </li>
  );
}

/** Tasks and pipelines that others have shared. */
export function TemplateMarket({ agent }: { agent: string }) {
  // While nothing is being installed `installingId` is undefined, which equals no template's id,
  // so no button is busy.
  const { marketTemplates, installTemplate, installingId } = useTemplateMarketStore(agent);
  // Lives as long as the component. The page unmounts it on a change of tab, so the filter is back
  // at 'all' on return, whereas the templates stay in the query cache.
  const [kind, setKind] = useState('all');
  return (
    <Panel width="reading">
      <PageHeader
        title="模板市场"
        icon={<Store aria-hidden />}
        note="浏览社区分享的 Schedule 和 Pipeline 模板，一键安装到您的 AI 专家"
      >
        <IconButton
          icon={RefreshCw}
          label="刷新模板"
          busy={marketTemplates.isFetching}
          onClick={() => void marketTemplates.refetch()}
        />
      </PageHeader>
      <div className="space-y-3">
        <Chips label="模板类型" options={KINDS} value={kind} onChange={setKind} />
        <QueryView query={marketTemplates} errorTitle="模板加载失败">
          {(templates) => (
            <RowList
              label="模板"
              items={templates.filter(({ type }) => kind === 'all' || type === kind)}
              empty={<EmptyState icon={Store} title="暂无模板" />}
            >
              {(template) => (
                <TemplateRow
                  key={template.template_id}
                  template={template}
                  installing={template.template_id === installingId}
                  onInstall={() => installTemplate(template.template_id)}
                />
              )}
            </RowList>
          )}
        </QueryView>
      </div>
    </Panel>
  );
}
