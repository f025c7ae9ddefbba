/*
 * Shows the files of a user's cases, one case at a time. `CaseDocumentsTab` loads the cases and
 * draws `CaseBrowser` once there is at least one; the browser holds the chosen case, category and
 * search. Case and category form the key of the attachments query, so changing either one selects
 * another answer, while the search is passed down and applied to the loaded files. Uploads are
 * tracked apart from that query and are listed above its result.
 */
import { FolderOpen, RefreshCw, Upload } from 'lucide-react';
import { useState } from 'react';
import { useKept } from '#page/session/kept.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { SearchField } from '#page/ui/fields/SearchField.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { UploadList } from '../../../shared/uploads/UploadList.tsx';
import { attachmentsQuery, casesQuery, type LegalCase } from './api.ts';
import { AttachmentList } from './AttachmentList.tsx';
import { CasePicker } from './CasePicker.tsx';
import { useCaseUploads } from './use-case-uploads.ts';

/**
 * `firstId` must be the id of one of `cases`, as it is what the browser falls back on.
 */
function CaseBrowser({ cases, firstId }: { cases: LegalCase[]; firstId: string }) {
  // Whoever comes back must not put a file with another client's.
  const [chosen, setCaseId] = useKept('cases/case', firstId);
  // The kept choice may name a case that is not in the list now. It then gives way to the first:
  // with cases A and B and a kept C, A is shown.
  const caseId = cases.some(({ id }) => id === chosen) ? chosen : firstId;
  const [category, setCategory] = useState<string>();
  const [search, setSearch] = useKept('cases/search', '');
  const files = useQuery(attachmentsQuery(caseId, category));
  const uploads = useCaseUploads();
  const selected = cases.find(({ id }) => id === caseId);

  // Both list all categories, and the chips say so.
  function select(id: string) {
    // Picking the case already shown keeps its category. The search is left alone in either event.
    if (id !== caseId) setCategory(undefined);
    setCaseId(id);
  }
  // With a category chosen, clearing it moves the query to the key of the whole list; without one
  // the key would stay the same, so the refetch is asked for directly.
  const refresh = () => (category === undefined ? void files.refetch() : setCategory(undefined));

  // Made twice, above the list and in its empty state, from the same upload state, so both turn
  // busy together. The case is the one selected at the click; picking another while files are
  // under way does not redirect them.
  const uploadButton = (look: 'primary' | 'plain') => (
    <Button
      look={look}
      icon={Upload}
      busy={uploads.busy}
      disabled={!selected}
      onClick={() => selected && void uploads.start(selected)}
    >
      {uploads.busy ? '上传中...' : '上传文件'}
    </Button>
  );

  // The upload list stands outside `QueryView`, so failed uploads can be retried even if the
  // case's files do not load. `key={caseId}` builds the file list anew for each case, which closes
  // the row that was open.
  return (
    <div className="space-y-3">
      <div className="flex items-center gap-2">
        <CasePicker cases={cases} selected={selected} onSelect={select} />
        <IconButton icon={RefreshCw} label="刷新" busy={files.isFetching} onClick={refresh} />
        {selected?.demo && <DemoMark />}
      </div>
      <div className="flex justify-between gap-3">
        <SearchField
          label="搜索文件"
          placeholder="搜索文件名、描述或摘要..."
          value={search}
          onChange={setSearch}
        />
        {uploadButton('primary')}
      </div>
      {uploads.open.length > 0 && (
        <UploadList
          items={uploads.open}
          onRetry={(item) => void uploads.retry(item)}
          onRemove={uploads.remove}
        />
      )}
      <QueryView query={files} errorTitle="案件文件加载失败">
        {(loaded) => (
          <AttachmentList
            key={caseId}
            files={loaded}
            search={search}
            category={category}
            onCategory={setCategory}
            uploadButton={uploadButton('plain')}
          />
        )}
      </QueryView>
    </div>
  );
}

/** The files of a law firm's cases, which the service classifies, summarises and tags. */
export function CaseDocumentsTab() {
  const cases = useQuery(casesQuery);
  const loading = (
    <p role="status" className="py-12 text-center text-muted">
      加载案件列表...
    </p>
  );
  // Testing `loaded[0]` covers the empty list and also guarantees the browser its `firstId`.
  return (
    <Panel>
      <QueryView query={cases} errorTitle="案件列表加载失败" loading={loading}>
        {(loaded) =>
          loaded[0] ? (
            <CaseBrowser cases={loaded} firstId={loaded[0].id} />
          ) : (
            <EmptyState
              icon={FolderOpen}
              title="暂无案件"
              text="通过对话或案件管理创建案件后，相关文档将在此集中展示"
            />
          )
        }
      </QueryView>
    </Panel>
  );
}
