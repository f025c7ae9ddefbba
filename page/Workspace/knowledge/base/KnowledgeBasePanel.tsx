/*
 * Lets the user pick one of an agent's knowledge bases and upload documents to it. A query
 * supplies the bases, and the upload queue is given the same query's key, which ties finished
 * uploads to the counts shown. The choice is held apart from the list, so the upload area stays
 * when a refresh fails or returns nothing. Each drop takes the agent and the base selected at that
 * moment along with its files.
 */
import { ExternalLink, LibraryBig, RefreshCw } from 'lucide-react';
import { useState } from 'react';
import { failureText } from '#page/service/errors.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { useKept } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { FileDrop } from '#page/ui/fields/FileDrop.tsx';
import { RadioCards } from '#page/ui/fields/RadioCards.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { RetryNotice } from '#page/ui/states/RetryNotice.tsx';
import { Skeleton } from '#page/ui/states/Skeleton.tsx';
import type { TabPanelProps } from '../../shared/panel-props.ts';
import {
  editorAddress,
  knowledgeBaseAgentId,
  knowledgeBasesQuery,
  uploadKnowledgeFile,
} from './api.ts';
import { UploadList } from '../../shared/uploads/UploadList.tsx';
import { useUploads } from '../../shared/uploads/use-uploads.ts';

/** Adds documents to the knowledge bases that the solution's agent draws on. */
export function KnowledgeBasePanel({ solution }: TabPanelProps) {
  // The bases belong to the agent, not to the solution, so everything below works with this id
  // alone.
  const agentId = knowledgeBaseAgentId(solution);
  // The key mounts a new component when the agent changes, so the selection held in its state
  // isn't carried over by React.
  return <AgentKnowledgeBases key={agentId} agentId={agentId} />;
}

function AgentKnowledgeBases({ agentId }: { agentId: string }) {
  // Until the first answer `bases` is [], which alone doesn't mean that there are none. The empty
  // state therefore waits until fetching has ended without an error, and a skeleton stands there
  // meanwhile.
  const { data: bases = [], error, isFetching, refetch } = useQuery(knowledgeBasesQuery(agentId));
  // The first argument names the queue per agent. The query key has to match the one used above,
  // or finished uploads would not reach the counts on the cards.
  const { items, upload, retry, remove } = useUploads(
    `knowledge/${agentId}`,
    knowledgeBasesQuery(agentId).queryKey,
  );
  // A choice stays, also when a later list lacks it: files never go somewhere else unasked.
  const [kept, keep] = useKept('knowledge/base', '');
  // '' means that nothing has been chosen yet. It becomes undefined, the one value that lets the
  // next line pick a default.
  const [selected, setSelected] = useState(kept || undefined);
  // Setting state during render is allowed here because the condition is false right after: React
  // renders again with the first base selected, and there is no loop. As only undefined is
  // replaced, a later list in another order doesn't move the selection. This default isn't kept
  // for the session; only a choice by the user is.
  if (selected === undefined && bases[0]) setSelected(bases[0].id);

  return (
    <Panel width="reading">
      <PageHeader
        title="知识库管理"
        icon={<LibraryBig aria-hidden />}
        note="上传文档，扩充 AI 员工的专业知识储备"
      >
        <Button icon={RefreshCw} busy={isFetching} onClick={() => void refetch()}>
          刷新
        </Button>
      </PageHeader>
      {error && !isFetching && (
        <RetryNotice tone="bad" onRetry={() => void refetch()}>
          加载失败：{failureText(error)}
        </RetryNotice>
      )}
      {bases.length > 0 ? (
        <Section title="选择目标知识库">
          <RadioCards
            label="目标知识库"
            value={selected}
            onChange={(id) => {
              // Changes what this mounted panel shows and where the next files go. Files dropped
              // earlier keep the base they were given.
              setSelected(id);
              // Remembers the choice for the next time the panel is mounted, since the state above
              // is lost with the component.
              keep(id);
            }}
            options={bases.map(({ id, name, description, document_count }) => ({
              value: id,
              label: name || id,
              note: description,
              aside: (
                <span className="shrink-0 text-caption text-muted tabular-nums">
                  {document_count} 个文档
                </span>
              ),
            }))}
          />
        </Section>
      ) : isFetching ? (
        <Skeleton of="rows" />
      ) : (
        !error && (
          <EmptyState
            icon={LibraryBig}
            title="未找到知识库"
            text="请联系 Kiv 顾问为您的 Agent 创建知识库"
          />
        )
      )}
      {selected && (
        <Section
          title={`上传文档到「${bases.find(({ id }) => id === selected)?.name || selected}」`}
          aside={
            <TextLink alone href={editorAddress(selected)}>
              <span className="flex items-center gap-1 whitespace-nowrap">
                高级管理
                <ExternalLink aria-hidden className="size-3.5" />
              </span>
            </TextLink>
          }
        >
          <div className="space-y-4">
            <FileDrop
              multiple
              accept=".pdf,.doc,.docx,.xls,.xlsx,.txt,.md,.csv"
              note="支持 PDF、Word、Excel、TXT、Markdown"
              onFiles={(files) =>
                void upload(files, (file) => uploadKnowledgeFile(agentId, selected, file))
              }
            />
            {items.length > 0 && (
              <UploadList items={items} onRetry={(item) => void retry(item)} onRemove={remove} />
            )}
          </div>
        </Section>
      )}
    </Panel>
  );
}
