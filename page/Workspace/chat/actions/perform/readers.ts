import { lookUp } from '#page/ui/format/index.ts';
import { chooseFolder, required, succeeded, type ActionCall } from './call.ts';

const QUOTE_PAGES = {
  eastmoney: 'https://quote.eastmoney.com/',
  ths: 'https://www.10jqka.com.cn/',
  wind: 'https://www.wind.com.cn/',
};

export const readFile = ({ bridge, target }: ActionCall) =>
  succeeded(
    bridge.localReader.read({ filePath: required(target, 'file_read 操作缺少 target 路径') }),
  );

export const readWebPage = ({ bridge, target, params }: ActionCall) =>
  succeeded(
    bridge.webReader.read({
      url: required(target, 'web_read 操作缺少 target URL'),
      useMainSession: params.flag('use_main_session') ?? false,
    }),
  );

/** Only the named sites are read with the user's sign-ins. */
export function readQuotePage({ bridge, target }: ActionCall) {
  const name = required(target, 'app_read 操作缺少 target');
  const known = lookUp(QUOTE_PAGES, name);
  return succeeded(
    bridge.webReader.read({ url: known ?? name, useMainSession: known !== undefined }),
  );
}

export const readChatWindow = ({ bridge, target, params }: ActionCall) =>
  succeeded(
    bridge.accessibility.readChat(
      required(target || params.text('app'), 'accessibility_read 缺少目标应用'),
    ),
    'accessibility_read：readChat 不可用',
  );

export const scanFolder = async ({ bridge, target, params }: ActionCall) =>
  succeeded(
    bridge.fileIntel.scanDir({
      fileTypes: params.texts('file_types'),
      recursive: params.flag('recursive') ?? false,
      maxFiles: params.number('max_files') ?? 500,
      dirPath: target || (await chooseFolder(bridge, '选择要扫描的目录')),
    }),
  );

export const analyzeFolder = async ({ bridge, target, params }: ActionCall) =>
  succeeded(
    bridge.fileIntel.batchAnalyze({
      fileTypes: params.texts('file_types'),
      maxFiles: params.number('max_files') ?? 100,
      operation: params.text('operation') ?? 'classify',
      prompt: params.text('prompt'),
      dirPath: target || (await chooseFolder(bridge, '选择要批量分析的目录')),
    }),
  );
