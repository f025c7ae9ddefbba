/*
 * Holds the editor, the export choices and the preview together. On mounting it takes up a report
 * waiting in the navigation store, or else the text already in the editor, and previews its first
 * page. The text lives in useDesignTexts and the results in useDesignFiles; the latter reports
 * each saved text back through markSaved, so that it no longer counts as unsaved.
 */
import { Download, Eye } from 'lucide-react';
import { useEffect, useEffectEvent, type FormEvent } from 'react';
import { useKept } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { CodeArea } from '#page/ui/fields/CodeArea.tsx';
import { NumberField, type NumberValue } from '#page/ui/fields/NumberField.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import type { DesignFormat } from '../../shared/design-engine.ts';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import type { TabPanelProps } from '../../shared/panel-props.ts';
import { DesignHeader } from './DesignHeader.tsx';
import { DesignPreview } from './DesignPreview.tsx';
import { useDesignFiles } from './use-design-files.ts';
import { useDesignTexts } from './use-design-texts.ts';

/**
 * The literal values keep the options typed as formats, so that the select's choice fits
 * setFormat.
 */
const DESIGN_FORMATS = (['pptx', 'png', 'pdf', 'svg'] as const).map((value) => ({
  value,
  label: value.toUpperCase(),
}));

const DESIGN_THEMES = [
  { value: 'dark', label: '深色' },
  { value: 'light', label: '浅色' },
];

/** A report that was handed over for export says so in its front matter. */
const asksForPdf = (markdown: string): boolean =>
  /^---\n(?:(?!---).*\n)*format_hint: pdf\n/.test(markdown);

/** Turns Markdown, such as a workflow's report, into slides, a picture or a PDF. */
export function DesignEnginePanel({ solution }: TabPanelProps) {
  // All changes from outside go through replace, which keeps the former text for restore; typing
  // goes through editor and keeps nothing.
  const { editor, replace, restore, markSaved } = useDesignTexts();
  const [format, setFormat] = useKept<DesignFormat>('design/format', 'pptx');
  const [theme, setTheme] = useKept('design/theme', 'dark');
  const [page, setPage] = useKept<NumberValue>('design/page', '');
  const { preview, busy, error, generate, download } = useDesignFiles(markSaved);

  const markdown = editor.value;
  const blank = !markdown.trim();
  // The first agent of the solution stands for it in the request.
  const source = { markdown, theme, agent: solution.agents[0]?.id ?? '' };
  // The preview is this PNG of the first slide whatever format and page are chosen below; only the
  // theme is followed.
  const firstPage = { ...source, format: 'png', page: 0 } as const;

  // As an effect event it reads the current text and theme without being a dependency, so typing
  // doesn't start another preview.
  const start = useEffectEvent((signal: AbortSignal) => {
    // Taking the report also clears it from the store, so that coming back to the panel later
    // doesn't replace the text again.
    const handedOver = WorkspaceNavStore.getState().consumePendingDesignMarkdown();
    if (handedOver) {
      replace(handedOver);
      setFormat(asksForPdf(handedOver) ? 'pdf' : 'pptx');
    }
    // The state set by replace shows only in the next render, and markdown still holds the old
    // text here, so the report is passed on directly.
    const text = handedOver ?? markdown;
    if (text.trim()) generate({ ...firstPage, markdown: text, signal });
  });
  // Leaving the panel aborts only this opening preview. What the buttons start gets no signal, so
  // a document that was asked for is still finished and saved.
  useEffect(() => {
    const closed = new AbortController();
    start(closed.signal);
    return () => closed.abort();
  }, []);

  const submit = (event: FormEvent) => {
    event.preventDefault();
    // Enter in the page field can submit too, so the conditions are checked here as well. Page 3
    // is sent as 2; an empty field leaves page out, which asks for the whole document.
    if (!blank && !busy) generate({ ...source, format, ...(page !== '' && { page: page - 1 }) });
  };

  return (
    <div className="flex h-full min-h-0 flex-1 flex-col gap-4 p-6">
      <DesignHeader solution={solution} onText={replace} onRestore={restore} />
      <div className="grid min-h-0 flex-1 grid-cols-2 gap-4">
        <div className="flex min-h-0 flex-col gap-3">
          <div className="min-h-0 flex-1">
            <CodeArea label="Markdown 内容" placeholder="输入 Markdown 内容..." {...editor} />
          </div>
          <form noValidate onSubmit={submit} className="space-y-3">
            <div className="grid grid-cols-[repeat(auto-fit,minmax(5.5rem,1fr))] gap-3">
              <SelectField
                label="格式"
                options={DESIGN_FORMATS}
                value={format}
                onChange={setFormat}
              />
              <SelectField label="主题" options={DESIGN_THEMES} value={theme} onChange={setTheme} />
              <NumberField
                label="页码"
                placeholder="全部"
                whole
                min={1}
                value={page}
                onChange={setPage}
              />
            </div>
            <div className="flex flex-wrap gap-2">
              <Button icon={Eye} busy={busy} disabled={blank} onClick={() => generate(firstPage)}>
                预览
              </Button>
              <Button look="primary" type="submit" busy={busy} disabled={blank}>
                {`生成 ${format.toUpperCase()}`}
              </Button>
              {download && !busy && (
                <Button icon={Download} onClick={download}>
                  下载
                </Button>
              )}
            </div>
          </form>
        </div>
        <DesignPreview preview={preview} busy={busy} error={error} />
      </div>
    </div>
  );
}
