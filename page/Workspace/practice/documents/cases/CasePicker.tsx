/*
 * Lets the user choose among the cases. The button shows the selected case by title and, if it has
 * one, its status. The choice is handed to the parent as an id, and the parent passes the selected
 * case back in.
 */
import { ChevronDown, FolderOpen } from 'lucide-react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { ListBox } from '#page/ui/overlays/ListBox.tsx';
import type { LegalCase } from './api.ts';

interface CasePickerProps {
  cases: LegalCase[];
  selected: LegalCase | undefined;
  onSelect: (id: string) => void;
}

export function CasePicker({ cases, selected, onSelect }: CasePickerProps) {
  // The client's name goes along as a note, which helps to tell cases with similar titles apart.
  const options = cases.map(({ id, title, client_name }) => ({
    id,
    label: title,
    note: client_name,
  }));
  return (
    <ListBox label="选择案件" options={options} value={selected?.id ?? ''} onChange={onSelect}>
      <Button icon={FolderOpen} title={selected?.title}>
        <span className="max-w-72 truncate">{selected?.title ?? '选择案件'}</span>
        {selected?.status && <Badge tone="info">{selected.status}</Badge>}
        <ChevronDown aria-hidden className="text-faint" />
      </Button>
    </ListBox>
  );
}
