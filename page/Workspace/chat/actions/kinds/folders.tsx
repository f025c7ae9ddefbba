/*
 * Two folder actions, a scan and a batch analysis, whose results are shown as cards. A folder
 * named in the request or chosen in perform goes to bridge.fileIntel, and the answer then passes
 * through withFiles. That step turns an answer without files into an error, so perform resolves
 * only with a result that counts at least one file.
 */
import { BatchAnalyzeResultCard, DirScanResultCard } from '../results/FolderCards.tsx';
import { chooseFolder, succeeded } from './define/call.ts';
import type { Effect } from './define/effects.ts';
import { kind, type Given } from './define/kind.ts';
import { quoted } from './define/quoted.ts';

interface Folder {
  /** Without one the user chooses it. */
  dirPath: string | undefined;
  fileTypes: string[] | undefined;
  maxFiles: number;
}

const parse =
  (maxFiles: number) =>
  ({ target, params }: Given): Folder => ({
    dirPath: target || undefined,
    fileTypes: params.texts('file_types'),
    maxFiles: params.number('max_files') ?? maxFiles,
  });

const effects =
  (what: string) =>
  ({ dirPath }: Folder): Effect[] => {
    // No asks here: with no path in the request, the user picks the folder in perform, and that is
    // consent enough.
    if (dirPath === undefined)
      return [{ kind: 'read', object: `选择文件夹并${what}`, source: '所选文件夹' }];
    const folder = quoted(dirPath);
    // One that the answer has chosen is the user's to open up.
    return [{ kind: 'read', object: `${what}文件夹 ${folder}`, source: folder, asks: true }];
  };

/**
 * The part of an answer that withFiles relies on; both bridge calls must resolve to something of
 * this shape.
 */
interface Found {
  success: boolean;
  totalFiles: number;
  foldersLeftOut?: number;
  error?: string;
}

/** A folder that holds a folder for each client has no file of its own: nothing found is no success. */
async function withFiles<Answer extends Found>(call: Promise<Answer>) {
  const answer = await succeeded(call);
  const { totalFiles, foldersLeftOut = 0 } = answer as Found;
  if (totalFiles > 0) return answer;
  // With totalFiles 0 and foldersLeftOut 3, the message goes on to say that there are 3 subfolders
  // and asks for one of them. With foldersLeftOut 0 or absent, it ends after the first clause.
  const others = foldersLeftOut > 0 ? `；里面有 ${foldersLeftOut} 个子文件夹，请选择其中一个` : '';
  throw new Error(`这个文件夹里没有可以处理的文件${others}`);
}

export const dir_scan = kind({
  level: 2,
  icon: '🔍',
  name: '扫描文件夹',
  parse: (given) => ({
    ...parse(500)(given),
    recursive: given.params.flag('recursive') ?? false,
  }),
  effects: effects('扫描'),
  perform: async (request, { bridge }) =>
    withFiles(
      bridge.fileIntel.scanDir({
        ...request,
        dirPath: request.dirPath ?? (await chooseFolder(bridge, '选择要扫描的目录')),
      }),
    ),
  lines: undefined,
  card: (result) => <DirScanResultCard result={result} />,
});

export const batch_analyze = kind({
  level: 2,
  icon: '📊',
  name: '批量分析文件',
  parse: (given) => ({
    ...parse(100)(given),
    operation: given.params.text('operation') ?? 'classify',
    prompt: given.params.text('prompt'),
  }),
  effects: effects('分析'),
  perform: async (request, { bridge }) =>
    withFiles(
      bridge.fileIntel.batchAnalyze({
        ...request,
        dirPath: request.dirPath ?? (await chooseFolder(bridge, '选择要批量分析的目录')),
      }),
    ),
  lines: undefined,
  card: (result) => <BatchAnalyzeResultCard result={result} />,
});
