import type { ReactNode } from 'react';
import { CopyButton } from '#page/ui/actions/CopyButton.tsx';
import { Facts, LabelValueTile } from '#page/ui/data/Facts.tsx';
import { fileNameOf, widthOf } from '#page/ui/format/index.ts';
import { Notice } from '#page/ui/states/Notice.tsx';
import { calcRowsOf, textOf } from './content.ts';
import { Remark, ResultCard } from './ResultCard.tsx';

/** More would slow the conversation down; the copy has all of it. */
const LONGEST_PREVIEW = 5000;

export const CalcResultCard = ({ output }: { output: unknown }) => (
  <ResultCard sign="🧮" title="计算结果" aside={<CopyButton text={textOf(output)} />}>
    <Facts>
      {calcRowsOf(output)?.map(({ label, value, asked }) => (
        <LabelValueTile
          key={label}
          label={label}
          value={asked ? <strong className="font-strong">{value}</strong> : value}
          wide={widthOf(value) > 24 ? 'all' : undefined}
        />
      ))}
    </Facts>
  </ResultCard>
);

interface ReadResultCardProps {
  sign: string;
  title: string;
  output: { success: boolean; truncated?: boolean; notes?: string[] };
  /** In place of the plain text. */
  children?: ReactNode;
}

/** What was read from a file, a page or a window. */
export function ReadResultCard({ sign, title, output, children }: ReadResultCardProps) {
  const text = textOf(output);
  return (
    <ResultCard sign={sign} title={title} aside={text && <CopyButton text={text} />}>
      {children ?? (
        <p className="max-h-48 overflow-y-auto whitespace-pre-wrap text-muted">
          {text.slice(0, LONGEST_PREVIEW) || '没有读到文字内容'}
        </p>
      )}
      {!children && text.length > LONGEST_PREVIEW && (
        <Remark>这里只显示前 {LONGEST_PREVIEW} 个字符</Remark>
      )}
      {output.truncated && <Remark>篇幅过长，只读取了前面的部分</Remark>}
      {output.notes?.map((note) => (
        <Remark key={note}>{note}</Remark>
      ))}
    </ResultCard>
  );
}

/** The name may have got a number, so the user is told where the file really is. */
export const SavedFileCard = ({ path, warnings = [] }: { path: string; warnings?: string[] }) => (
  <ResultCard sign="📄" title={`已保存：${fileNameOf(path)}`}>
    <Remark>{path}</Remark>
    {warnings.length > 0 && (
      <Notice tone="warn">
        <p className="whitespace-pre-line">{warnings.join('\n')}</p>
      </Notice>
    )}
  </ResultCard>
);
