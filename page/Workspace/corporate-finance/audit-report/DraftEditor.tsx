/*
 * Shows a drafted report as editable text, with a button for each export format. The text lives in
 * the draft held by `work`, not in this component, so every keystroke replaces that draft and the
 * export sends what is on screen.
 */
import { Download } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { FailureNotice } from '../shared/FailureNotice.tsx';
import { Revealed } from '#page/ui/states/Revealed.tsx';
import { projectTitle } from './labels.ts';
import type { Draft, ReportWork } from './use-report-work.ts';

/**
 * The first item goes to the service as the format, the second is the button's label.
 */
const FORMATS = [
  ['docx', 'Word'],
  ['pdf', 'PDF'],
] as const;

interface Props {
  work: ReportWork;
  draft: Draft;
  rows: number;
  hint: string;
  /** Stands above the text. */
  children?: ReactNode;
}

export function DraftEditor({ work, draft, rows, hint, children }: Props) {
  const { exporting } = work;
  // One export runs at a time: both buttons are disabled meanwhile, but only the format in
  // progress looks busy. An empty text can't be exported. Since the whole draft is passed along,
  // the file belongs to the draft's project, whatever is selected by then.
  const exportButtons = FORMATS.map(([fmt, label]) => (
    <Button
      key={fmt}
      size="small"
      icon={Download}
      busy={exporting.isPending && exporting.variables.fmt === fmt}
      disabled={exporting.isPending || !draft.text}
      onClick={() => exporting.mutate({ ...draft, fmt })}
    >
      {label}
    </Button>
  ));
  return (
    <Revealed>
      <Section title="审计报告草稿" note={projectTitle(draft.project)} aside={exportButtons}>
        <div className="space-y-3">
          <FailureNotice error={work.errorOf('export')} />
          {children}
          <TextArea
            label="报告正文"
            labelHidden
            mono
            rows={rows}
            note={hint}
            value={draft.text}
            onChange={(text) => work.setDraft({ ...draft, text })}
          />
        </div>
      </Section>
    </Revealed>
  );
}
