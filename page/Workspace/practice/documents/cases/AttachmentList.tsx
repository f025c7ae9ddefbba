/*
 * Lists the files of one case under category chips, narrowed by the search. The two filters work
 * in different places: the search is applied here to the files already loaded, while a pressed
 * chip is reported through `onCategory` for the parent to load that category. Chip counts come
 * with the loaded answer.
 */
import { FolderOpen } from 'lucide-react';
import type { ReactNode } from 'react';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { DocumentRows } from '../DocumentRows.tsx';
import { KindChips } from '../KindChips.tsx';
import { categoryStyle } from '../styles.ts';
import type { CaseFiles } from './api.ts';
import { CaseAttachmentItem } from './CaseAttachmentItem.tsx';

interface AttachmentListProps {
  files: CaseFiles;
  search: string;
  category: string | undefined;
  onCategory: (category: string | undefined) => void;
  /**
   * Drawn when no files are loaded and no other place here.
   */
  uploadButton: ReactNode;
}

export function AttachmentList({
  files,
  search,
  category,
  onCategory,
  uploadButton,
}: AttachmentListProps) {
  const { attachments, category_counts } = files;
  const sought = search.toLowerCase();
  // One of the three texts is enough, so a file can be found by a word that stands only in its AI
  // summary.
  const shown = attachments.filter(({ file_name, description, ai_summary }) =>
    [file_name, description, ai_summary].some((text) => text.toLowerCase().includes(sought)),
  );
  // A category without a style of its own still gets a chip, with the look and label of "other".
  const kinds = Object.entries(category_counts).map(([kind, count]) => ({
    kind,
    count,
    style: categoryStyle(kind),
  }));
  // "No match" is for a search that hid all loaded files; with none loaded, the upload button is
  // offered instead.
  return (
    <div className="space-y-3">
      <KindChips
        label="文件类别"
        total={attachments.length}
        kinds={kinds}
        value={category}
        onChange={onCategory}
      />
      {shown.length > 0 ? (
        <DocumentRows items={shown}>
          {(file, state) => <CaseAttachmentItem file={file} {...state} />}
        </DocumentRows>
      ) : attachments.length > 0 ? (
        <EmptyState icon={FolderOpen} title="没有匹配的文件" text="尝试调整搜索关键词或筛选条件" />
      ) : (
        <EmptyState
          icon={FolderOpen}
          title="该案件还没有文件"
          text='在对话中上传文件或点击上方"上传文件"按钮添加案件材料'
        >
          {uploadButton}
        </EmptyState>
      )}
    </div>
  );
}
