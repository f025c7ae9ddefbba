/*
 * Shows a solution's account documents with a search, type chips and a form for a new one.
 * Documents come from the shared offline list through `useAccountDocuments`; search and type
 * narrow them at render, without another request. A new document goes from the form through `add`
 * into that same list, which brings it back here as a row. Search text and the open form are held
 * by `useKept` under keys without the solution's id, while the chosen type is plain component
 * state.
 */
import { FileText, Plus } from 'lucide-react';
import { useState } from 'react';
import { useKept } from '#page/session/kept.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { SearchField } from '#page/ui/fields/SearchField.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { OfflineListView } from '../../shared/offline-list/OfflineListView.tsx';
import {
  createAccountDocument,
  loadAccountDocuments,
  releaseAccountDocuments,
  useAccountDocuments,
  type NewDocument,
} from './account-documents.ts';
import { DocumentItem } from './DocumentItem.tsx';
import { DocumentRows } from './DocumentRows.tsx';
import { KindChips } from './KindChips.tsx';
import { NewDocumentForm } from './NewDocumentForm.tsx';
import { DOCUMENT_TYPE_STYLES } from './styles.ts';

/**
 * `hasAny` tells a filter that hides everything from a list that is empty; just the latter offers
 * to write a first document.
 */
function DocumentsEmptyState({ hasAny, onNew }: { hasAny: boolean; onNew: () => void }) {
  if (hasAny)
    return (
      <EmptyState icon={FileText} title="没有匹配的文档" text="尝试调整搜索关键词或筛选条件" />
    );
  return (
    <EmptyState
      icon={FileText}
      title="还没有文档"
      text="工作流执行后会自动生成文档，你也可以手动创建笔记和清单"
    >
      <Button icon={Plus} onClick={onNew}>
        新建文档
      </Button>
    </EmptyState>
  );
}

/** The account's documents in one solution: what workflows produced, and what the user writes here. */
export function DocumentsTab({ solution }: { solution: SolutionDefinition }) {
  const documents = useAccountDocuments(solution.id);
  const [search, setSearch] = useKept('documents/search', '');
  const [type, setType] = useState<string>();
  const [writing, setWriting] = useKept('documents/writing', false);

  const sought = search.toLowerCase();
  // A document must pass both conditions: the chosen type, and the search in its title or its
  // content. An empty search passes all, since every string includes the empty one.
  const shown = documents.filter(
    (one) =>
      (type === undefined || one.type === type) &&
      [one.title, one.content].some((text) => text.toLowerCase().includes(sought)),
  );
  // Counts are taken from all documents, not from those shown, so the chips keep their numbers
  // while the user types. A type without a style is counted in the total but gets no chip.
  const kinds = Object.entries(DOCUMENT_TYPE_STYLES).map(([kind, style]) => ({
    kind,
    style,
    count: documents.filter((one) => one.type === kind).length,
  }));

  // The form is closed after the document has been accepted. If the call rejects, the error goes
  // on to the form's mutation and the form stays open with its text.
  async function add(document: NewDocument) {
    await createAccountDocument(solution.id, document);
    setWriting(false);
  }

  // `OfflineListView` gets the unfiltered documents, while the filtered ones are drawn as its
  // children; what it says about the list therefore does not depend on the search.
  return (
    <Panel>
      <div className="space-y-3">
        <div className="flex justify-between gap-3">
          <SearchField
            label="搜索文档"
            placeholder="搜索文档..."
            value={search}
            onChange={setSearch}
          />
          <Button
            look={writing ? 'plain' : 'primary'}
            icon={Plus}
            aria-expanded={writing}
            onClick={() => setWriting(!writing)}
          >
            新建
          </Button>
        </div>
        <KindChips
          label="文档类型"
          total={documents.length}
          kinds={kinds}
          value={type}
          onChange={setType}
        />
      </div>
      {writing && <NewDocumentForm onAdd={add} onCancel={() => setWriting(false)} />}
      <OfflineListView
        noun="文档"
        solutionId={solution.id}
        load={loadAccountDocuments}
        release={releaseAccountDocuments}
        items={documents}
      >
        {shown.length === 0 ? (
          <DocumentsEmptyState hasAny={documents.length > 0} onNew={() => setWriting(true)} />
        ) : (
          <DocumentRows items={shown}>
            {(one, state) => <DocumentItem solutionId={solution.id} document={one} {...state} />}
          </DocumentRows>
        )}
      </OfflineListView>
    </Panel>
  );
}
