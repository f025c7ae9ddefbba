/*
 * Shows the last picture, or a hint on how to get one when there is none or the browser can't
 * display it. An error stands above either, so a failed attempt doesn't take the earlier picture
 * away.
 */
import { Presentation } from 'lucide-react';
import { useState } from 'react';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Spinner } from '#page/ui/states/Spinner.tsx';

interface DesignPreviewProps {
  /** A data address. */
  preview: string | undefined;
  /**
   * Seen only while no picture is shown; an earlier picture stays in place until the new one
   * arrives.
   */
  busy: boolean;
  error: string | null;
}

export function DesignPreview({ preview, busy, error }: DesignPreviewProps) {
  // The address that failed is kept instead of a flag, so a new picture gets its own try without
  // any reset.
  const [unreadable, setUnreadable] = useState<string>();
  // At the start both are undefined and would be equal, hence the first check.
  const broken = preview !== undefined && preview === unreadable;
  return (
    <section
      aria-label="文档预览"
      className="flex min-h-0 flex-col gap-3 overflow-y-auto rounded-panel border border-line bg-surface p-4"
    >
      {error && <Notice tone="bad">{error}</Notice>}
      {broken && !error && !busy && <Notice tone="bad">服务返回的图片无法显示，请重新预览</Notice>}
      {preview && !broken ? (
        <img
          src={preview}
          alt="Design Preview"
          onError={() => setUnreadable(preview)}
          className="my-auto w-full rounded-control border border-edge"
        />
      ) : (
        <div className="m-auto grid justify-items-center gap-1 text-center">
          <span className="mb-2 grid size-6 place-items-center">
            {busy ? (
              <Spinner />
            ) : (
              <Presentation aria-hidden className="size-6 stroke-[1.5] text-faint" />
            )}
          </span>
          <p>{busy ? '正在生成首页预览…' : '点击「预览」查看幻灯片效果'}</p>
          <p className="text-caption text-muted">或点击「生成 PPTX」直接下载文件</p>
          <div className="mt-5 text-left text-caption leading-5 text-muted">
            <p>支持的 Markdown 语法：</p>
            <ul className="list-inside list-disc">
              <li>YAML frontmatter（title / subtitle）</li>
              <li>
                <code className="font-mono">---</code> 分页符
              </li>
              <li>标题、列表、代码块</li>
              <li>图片引用</li>
            </ul>
          </div>
        </div>
      )}
    </section>
  );
}
