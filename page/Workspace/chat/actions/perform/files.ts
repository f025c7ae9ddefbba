import type { DocumentFormat } from '#bridge/records/documents.ts';
import type { AppLaunchRequest } from '#bridge/records/local-app.ts';
import { succeeded, type ActionCall } from './call.ts';
import { documentOf } from './content.ts';

/** Always into the exports folder. The back end makes the name usable, and numbers one that is taken. */
function writeDocument(
  { bridge, params, input }: ActionCall,
  format: string,
  name: string,
  autoOpen: boolean,
) {
  const ending = `.${format}`;
  const title = name.endsWith(ending) ? name.slice(0, -ending.length) : name;
  return succeeded(
    bridge.localApp.docgen({
      format: format as DocumentFormat,
      fileName: name && title + ending,
      data: params.record('data') ?? (input === undefined ? {} : documentOf(input, format, title)),
      autoOpen,
    }),
  );
}

export function generateDocument(call: ActionCall) {
  const { text, flag } = call.params;
  const name = text('title') ?? text('fileName') ?? '导出文档';
  return writeDocument(
    call,
    text('format') ?? 'xlsx',
    name,
    flag('auto_open') ?? flag('autoOpen') ?? true,
  );
}

export function writeFile(call: ActionCall) {
  const { text, flag } = call.params;
  return writeDocument(
    call,
    text('format') ?? 'docx',
    text('title') ?? '输出文件',
    flag('auto_open') ?? false,
  );
}

const WAYS: AppLaunchRequest['action'][] = ['open_file', 'open_app', 'open_url', 'mailto'];

/** The target is the one that the level was judged by: no parameter replaces it. */
export async function openTarget({ bridge, target = '', params }: ActionCall) {
  const wanted = params.text('action') ?? 'open_app';
  const action = WAYS.find((way) => way === wanted);
  if (!action) throw new Error(`未知操作: ${wanted}`);
  await succeeded(
    bridge.localApp.open({
      action,
      target,
      args: params.texts('args'),
      withApp: params.text('withApp'),
    }),
  );
  return { opened: target };
}
