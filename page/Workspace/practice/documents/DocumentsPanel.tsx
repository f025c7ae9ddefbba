import type { TabPanelProps } from '../../shared/panel-props.ts';
import { CaseDocumentsTab } from './cases/CaseDocumentsTab.tsx';
import { DocumentsTab } from './DocumentsTab.tsx';

/** A law firm keeps its documents by case; all others by account. */
export function DocumentsPanel({ solution }: TabPanelProps) {
  if (solution.id === 'law-firm') return <CaseDocumentsTab />;
  return <DocumentsTab key={solution.id} solution={solution} />;
}
