/*
 * Two folder actions, one that scans and one that analyses files in a batch, built from a shared
 * parser and a shared effect text. Each action adds its own fields to the parsed folder and passes
 * the whole to bridge.fileIntel. The path may stay undefined from parse until perform, which then
 * asks the user for a folder.
 */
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

/**
 * An empty target becomes undefined through ||, while ?? keeps a max_files of 0. With parse(500),
 * a request that names no number gets 500.
 */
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
    if (dirPath === undefined)
      return [{ kind: 'read', object: `选择文件夹并${what}`, source: '所选文件夹' }];
    const folder = quoted(dirPath);
    // One that the answer has chosen is the user's to open up.
    return [{ kind: 'read', object: `${what}文件夹 ${folder}`, source: folder, asks: true }];
  };

export const dir_scan = kind({
  level: 2,
  icon: '🔍',
  name: '扫描文件夹',
  parse: (given) => ({
    ...parse(500)(given),
    recursive: given.params.flag('recursive') ?? false,
  }),
  effects: effects('扫描'),
  // dirPath has to follow the spread, or the undefined one in request would overwrite the folder
  // just chosen.
  perform: async (request, { bridge }) =>
    succeeded(
      bridge.fileIntel.scanDir({
        ...request,
        dirPath: request.dirPath ?? (await chooseFolder(bridge, '选择要扫描的目录')),
      }),
    ),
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
    succeeded(
      bridge.fileIntel.batchAnalyze({
        ...request,
        dirPath: request.dirPath ?? (await chooseFolder(bridge, '选择要批量分析的目录')),
      }),
    ),
});
