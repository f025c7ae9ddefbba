import type { TabPanelProps } from '../../shared/panel-props.ts';
import { CaseDocumentsTab } from './cases/CaseDocumentsTab.tsx';
import { DocumentsTab } from './DocumentsTab.tsx';

/** Documents belong to a case or to the account. */
export function DocumentsPanel({ solution }: TabPanelProps) {
  if (solution.documentsByCase) return <CaseDocumentsTab />;
  return <DocumentsTab key={solution.id} solution={solution} />;
}
