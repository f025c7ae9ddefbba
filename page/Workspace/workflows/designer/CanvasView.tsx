/*
 * Shows one open canvas with its toolbar, drawing and property sheet. It owns the node positions
 * and the selection: CanvasDrawing reports changes, the state here takes them in, and both the
 * drawing and the sheet are rendered from it. Validation and export go to the engine by canvas id,
 * so they judge what the engine holds and not the positions on the screen. For a preview both
 * buttons are disabled and moved nodes are not remembered.
 */
import { Download } from 'lucide-react';
import { useState } from 'react';
import { downloadWithToast } from '#page/files/download.ts';
import { useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { exportDesignerCanvas, validateDesignerCanvas } from '../engine/client.ts';
import type { CanvasValidation, DesignerCanvas } from '../engine/records.ts';
import { CanvasDrawing } from './CanvasDrawing.tsx';
import { keepPosition, placed } from './positions.ts';
import { PropertySheet } from './PropertySheet.tsx';

export interface ShownCanvas {
  canvas: DesignerCanvas;
  /** Laid out from a template: the engine knows none of these nodes, and would judge and export others. */
  preview?: boolean;
}

/**
 * When the engine rejects a canvas without naming an error, the joined list is empty and a general
 * text takes its place. Warnings are shown in either case.
 */
function ValidationBanner({ valid, errors, warnings }: CanvasValidation) {
  return (
    <Notice tone={valid ? 'good' : 'bad'}>
      {valid ? '工作流验证通过' : errors.join('; ') || '工作流验证未通过'}
      {warnings.length > 0 && <p className="text-warn">⚠ {warnings.join('; ')}</p>}
    </Notice>
  );
}

interface CanvasViewProps extends ShownCanvas {
  agent: string;
  onLeave: () => void;
}

/** One canvas: the engine's steps, where the user has put them on this computer. */
export function CanvasView({ agent, canvas, preview = false, onLeave }: CanvasViewProps) {
  const { canvas_id, name, edges } = canvas;
  // Read once, when the view mounts; a different `canvas` prop later would not replace these
  // nodes. The designer panel goes back to its lists before it opens another canvas, which mounts
  // the view anew.
  const [nodes, setNodes] = useState(() => placed(canvas_id, canvas.nodes));
  // Holds the id and not the node, so the sheet looks up the current node and never shows a stale
  // copy.
  const [selectedId, setSelectedId] = useState<string>();
  // The last result stays on display until the next validation; moving nodes doesn't clear it.
  const validation = useMutation({ mutationFn: () => validateDesignerCanvas(agent, canvas_id) });
  const download = useMutation({
    mutationFn: async () => {
      // Fetched from the engine at each click and indented by two spaces to be readable.
      const json = JSON.stringify(await exportDesignerCanvas(agent, canvas_id), null, 2);
      // Awaited, so the button stays busy until the download has been dealt with too.
      await downloadWithToast(
        new Blob([json], { type: 'application/json' }),
        `${name || 'workflow'}.json`,
      );
    },
  });

  return (
    <div className="flex h-full min-h-0 flex-1 flex-col">
      <header className="space-y-2 border-b border-line px-4 py-2">
        <div className="flex items-center gap-2">
          <Button look="quiet" onClick={onLeave}>
            ← 返回
          </Button>
          <h1 className="mr-auto truncate font-strong">{name || '画布'}</h1>
          <Button
            disabled={preview}
            busy={validation.isPending}
            onClick={() => validation.mutate()}
          >
            ✓ 验证
          </Button>
          <Button
            icon={Download}
            disabled={preview}
            busy={download.isPending}
            onClick={() => download.mutate()}
          >
            导出 JSON
          </Button>
        </div>
        {preview && (
          <Notice tone="info">这是模板的预览，节点和连线未保存到画布，因此无法验证或导出。</Notice>
        )}
        {validation.data && <ValidationBanner {...validation.data} />}
      </header>
      <div className="flex min-h-0 flex-1">
        <CanvasDrawing
          nodes={nodes}
          edges={edges}
          selectedId={selectedId}
          onSelect={setSelectedId}
          onMove={(id, to) => {
            // Builds on the latest state, because several pointer moves can arrive before the next
            // render. Only the moved node is replaced; the others keep their identity.
            setNodes((all) => all.map((node) => (node.node_id === id ? { ...node, ...to } : node)));
            // Runs for each reported move, not just at the end of a drag, so the last position is
            // kept however the drag ends.
            if (!preview) keepPosition(canvas_id, id, to);
          }}
        />
        <PropertySheet
          node={nodes.find(({ node_id }) => node_id === selectedId)}
          nodeCount={nodes.length}
          edgeCount={edges.length}
        />
      </div>
    </div>
  );
}
