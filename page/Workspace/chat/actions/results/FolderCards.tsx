import type { BatchAnalyzeResult, ScanResult } from '#bridge/records/readers.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { formatSeconds, lookUp } from '#page/ui/format/index.ts';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Remark, ResultCard, useFolded } from './ResultCard.tsx';

const FILE_SIGNS = {
  excel: '📊',
  csv: '📋',
  word: '📝',
  pdf: '📕',
  text: '📄',
  image: '🖼️',
  ppt: '📎',
};

const FileSign = ({ type }: { type: string }) => <Emoji>{lookUp(FILE_SIGNS, type) ?? '📁'}</Emoji>;
type ScanNotes = Pick<ScanResult, 'truncated' | 'foldersLeftOut'>;

function LeftOut({ result: { truncated, foldersLeftOut = 0 } }: { result: ScanNotes }) {
  // Folders behind the last file weren't counted.
  if (truncated) return <Notice tone="warn">文件较多，这里只包含其中的一部分</Notice>;
  return foldersLeftOut > 0 && <Remark>不包含 {foldersLeftOut} 个子文件夹中的文件</Remark>;
}

export function DirScanResultCard({ result }: { result: ScanResult }) {
  const { success, files, totalFiles, totalSizeHuman, scanTimeMs, typeSummary } = result;
  const [shown, toggle] = useFolded(files, 8, '个文件');
  if (!success || files.length === 0) return null;
  const types = Object.entries(typeSummary);
  return (
    <ResultCard
      sign="🔍"
      hue="info"
      title={`扫描结果：${totalFiles} 个文件（${totalSizeHuman}）`}
      aside={scanTimeMs > 0 && formatSeconds(scanTimeMs)}
    >
      {types.length > 1 && (
        <div className="flex flex-wrap gap-1">
          {types.map(([type, count]) => (
            <Badge key={type}>
              <FileSign type={type} /> {type} {count}
            </Badge>
          ))}
        </div>
      )}
      <ul className="divide-y divide-line">
        {shown.map(({ name, path, type, sizeHuman }) => (
          <li key={path} className="flex items-center gap-2 py-1.5">
            <FileSign type={type} />
            <span title={path} className="flex-1 truncate">
              {name}
            </span>
            <span className="shrink-0 text-caption text-muted tabular-nums">{sizeHuman}</span>
          </li>
        ))}
      </ul>
      {toggle}
      <LeftOut result={result} />
    </ResultCard>
  );
}

export function BatchAnalyzeResultCard({ result }: { result: BatchAnalyzeResult }) {
  const { success, results, totalFiles, totalTimeMs } = result;
  const [shown, toggle] = useFolded(results, 10, '个文件');
  if (!success || results.length === 0) return null;
  const count = (wanted: string) => results.filter(({ status }) => status === wanted).length;
  const groups = new Map<string, number>();
  for (const { classification, fileType } of results) {
    const group = classification || fileType || '其他';
    groups.set(group, (groups.get(group) ?? 0) + 1);
  }
  const title = (
    <>
      批量分析：{count('done')}/{totalFiles} 完成
      {count('error') > 0 && <span className="text-bad">（{count('error')} 失败）</span>}
    </>
  );
  return (
    <ResultCard
      sign="📊"
      hue="warn"
      title={title}
      aside={totalTimeMs > 0 && formatSeconds(totalTimeMs)}
    >
      {groups.size > 1 && (
        <div className="flex flex-wrap gap-1">
          {[...groups].map(([group, size]) => (
            <Badge key={group}>
              {group} ({size})
            </Badge>
          ))}
        </div>
      )}
      <ul className="divide-y divide-line">
        {shown.map(({ filePath, fileName, status, classification, summary, error, truncated }) => (
          <li key={filePath} className="flex gap-2 py-1.5">
            {status === 'done' ? (
              <span className="text-good">✓</span>
            ) : (
              <span className="text-bad">✗</span>
            )}
            <div className="min-w-0 flex-1">
              <div className="flex items-center gap-2">
                <span title={filePath} className="truncate">
                  {fileName}
                </span>
                {classification && <Badge>{classification}</Badge>}
              </div>
              {summary && <p className="line-clamp-2 text-caption text-muted">{summary}</p>}
              {truncated && <Remark>篇幅过长，字数和行数只算到读取的部分</Remark>}
              {error && <p className="text-caption text-bad">{error}</p>}
            </div>
          </li>
        ))}
      </ul>
      {toggle}
      <LeftOut result={result} />
    </ResultCard>
  );
}
