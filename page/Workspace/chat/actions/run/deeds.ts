import {
  anything,
  flag,
  list,
  member,
  number,
  text,
  withDefault,
} from '#page/service/requests/schema.ts';
import { cronText, formatDateTime, lookUp } from '#page/ui/format/index.ts';
import type { LocalAction } from '../../stores/records.ts';
import { actionTypeName, isDocument } from '../kinds.ts';
import { isWebAddress, place, quoted } from './quoted.ts';

// What an action really does, read from what it will be run with. Its label is the answer's own wording.

/** The strongest first: in this order a question names them. */
export const DEEDS = {
  repeat: '创建自动任务',
  start: '启动程序',
  browse: '打开网址',
  // Its address goes out as well, with whatever the answer has put into it.
  fetch: '读取网页',
  send: '发送给 AI 专家',
  open: '打开文件',
  write: '写入文件',
  watch: '监控文件夹',
  mail: '起草邮件',
  remind: '创建提醒',
  copy: '复制到剪贴板',
  remember: '记住信息',
  notify: '发送通知',
  other: '未知操作',
  read: '读取和计算',
};
export type DeedKind = keyof typeof DEEDS;

export interface Deed {
  kind: DeedKind;
  /** What it is done to, in words. */
  object: string;
  /** A press alone won't do: the user is asked. */
  asks?: boolean;
  /** The file that it writes, opens or sends. */
  file?: string;
}

/** More documents than this are no ordinary result. */
export const A_HANDFUL = 5;

const param = (path: string, { params }: LocalAction): string => member(text, path)(params);

function openDeeds(action: LocalAction): Deed[] {
  const { target = '' } = action;
  const object = quoted(target);
  const withApp = param('withApp', action);
  switch (param('action', action)) {
    case 'open_url':
      return [{ kind: 'browse', object: place(target) }];
    case 'mailto':
      return [{ kind: 'mail', object }];
    case 'open_file':
      if (withApp) return [{ kind: 'start', object: `${quoted(withApp, 20)} ${object}` }];
      return [{ kind: isDocument(target) ? 'open' : 'start', object, file: target }];
    default:
      return [{ kind: 'start', object }];
  }
}

const withEnding = (title: string, format: string): string =>
  title.endsWith(`.${format}`) ? title : `${title}.${format}`;

function documentDeeds(action: LocalAction): Deed[] {
  const title = param('title', action) || param('fileName', action);
  const format = param('format', action) || (action.type === 'docgen' ? 'xlsx' : 'docx');
  const name = quoted(title, 40);
  const opens = member(
    withDefault(flag, action.type === 'docgen'),
    'auto_open',
    'autoOpen',
  )(action.params);
  const object = `${name && `「${name}」`}到导出文件夹${opens ? '并打开' : ''}`;
  return [{ kind: 'write', object, file: withEnding(title, format) }];
}

/** Where a step writes, if not among the exports. */
function placeOf(step: unknown): string {
  const folder = member(text, 'params.outputDir')(step);
  const name = member(text, 'params.fileName')(step);
  if (!folder) return member(text, 'params.outputPath')(step);
  const format = member(text, 'params.format')(step) || 'xlsx';
  return name ? `${folder}/${withEnding(name, format)}` : folder;
}

function pipelineDeeds(action: LocalAction): Deed[] {
  const steps = ['pipeline_config.steps', 'step_overrides', 'steps'].flatMap((key) =>
    list(anything, key)(action.params),
  );
  const types = steps.map(member(text, 'type'));
  const asksAgent = types.some((type) => type.startsWith('ai_'));
  const sent = asksAgent ? steps.flatMap(list(text, 'params.files')) : [];
  const folders = asksAgent ? steps.map(member(text, 'params.dirPath')).filter(Boolean) : [];
  const places = [...steps.map(placeOf), param('output_path', action)].filter(Boolean);
  const made = steps.filter((step, at) => types[at] === 'generate' && !placeOf(step)).length;
  const deeds: Deed[] = [
    ...sent.map((file) => ({ kind: 'send' as const, object: quoted(file), asks: true, file })),
    // The back end asks for these, once it knows how many files there are.
    ...folders.map((folder) => ({ kind: 'send' as const, object: `${quoted(folder)} 中的文件` })),
    ...places.map((file) => ({ kind: 'write' as const, object: quoted(file), asks: true, file })),
    { kind: 'read', object: actionTypeName(action.type) },
  ];
  const object = `${made} 个文件到导出文件夹${types.includes('open') ? '并打开' : ''}`;
  if (made > 0) deeds.unshift({ kind: 'write', object, asks: made > A_HANDFUL });
  return deeds;
}

/** What a job does when nobody is there, after the words for when that is. */
function jobDeed(action: LocalAction, when: string): Deed {
  const of = (name: string) => param(`action.params.${name}`, action);
  const alone = (what: string, file: string): Deed => ({
    kind: 'repeat',
    object: `${when}${what} ${place(file)}`.trim(),
    asks: true,
    file,
  });
  switch (param('action.type', action)) {
    case 'open_app':
      return alone('打开', of('target'));
    case 'pipeline':
      return alone('触发数据管道', of('template_id'));
    case 'custom_ipc':
      return alone('发送内部事件', of('channel'));
    default:
      if (of('onClick.target')) return alone('提醒，点击后打开', of('onClick.target'));
      return { kind: 'remind', object: `${when}${quoted(of('title') || of('query'), 40)}`.trim() };
  }
}

function scheduleDeeds(action: LocalAction): Deed[] {
  if (param('job_type', action) !== 'once')
    return [jobDeed(action, `${quoted(cronText(param('cron_expr', action)))} `)];
  const delay = member(number, 'delay_ms', 'delayMs')(action.params);
  return [jobDeed(action, delay < 60_000 ? '马上' : `${formatDateTime(Date.now() + delay)} `)];
}

function watchDeeds(action: LocalAction): Deed[] {
  const folder = action.target || param('watch_path', action);
  const job = jobDeed(action, '有新文件时');
  return [
    // It is made where there is none.
    { kind: 'watch', object: quoted(folder) || '所选文件夹', asks: folder !== '' },
    ...(job.kind === 'repeat' ? [job] : []),
  ];
}

function noticeDeeds(action: LocalAction): Deed[] {
  const opened = param('onClick.target', action);
  const notice: Deed = { kind: 'notify', object: quoted(param('title', action), 40) };
  if (!opened) return [notice];
  const object = `${place(opened)}（点击通知时）`;
  return [
    isWebAddress(opened) ? { kind: 'browse', object } : { kind: 'open', object, file: opened },
    notice,
  ];
}

function copyDeeds(action: LocalAction): Deed[] {
  const { depends_on: from } = action;
  const otherwise = from === undefined ? '' : `步骤 ${from + 1} 的结果`;
  return [{ kind: 'copy', object: quoted(param('text', action), 40) || otherwise }];
}

function factDeeds(action: LocalAction): Deed[] {
  const fact = [param('key', action) || action.label, param('value', action)];
  return [{ kind: 'remember', object: quoted(fact.join('：'), 40) }];
}

const READERS: Record<string, (action: LocalAction) => Deed[]> = {
  app_open: openDeeds,
  docgen: documentDeeds,
  file_write: documentDeeds,
  pipeline: pipelineDeeds,
  schedule: scheduleDeeds,
  watch: watchDeeds,
  notify: noticeDeeds,
  system_notify: noticeDeeds,
  clipboard_write: copyDeeds,
  show_copilot_card: copyDeeds,
  memory_save: factDeeds,
};

const inWords = (kind: DeedKind, object: string): string =>
  object ? `${DEEDS[kind]}：${object}` : DEEDS[kind];

/** All that it does, in one line. */
export const describeAction = (action: LocalAction): string =>
  deedsOf(action)
    .map(({ kind, object }) => inWords(kind, object))
    .join('；');

/** What is pasted or remembered later, and may not be looked at again. */
const LASTING: DeedKind[] = ['copy', 'remember'];

/** What it is called on the screen: by its deed, with the answer's own words behind. */
export function titleOf(action: LocalAction): { deed: string; words: string } {
  const { type, target = '', label } = action;
  const lasting = deedsOf(action).find(({ kind }) => LASTING.includes(kind));
  const deed = `${actionTypeName(type)} ${lasting?.object ?? place(target, 40)}`.trim();
  const words = quoted(label, 40);
  return { deed, words: deed.includes(words) ? '' : words };
}

export function deedsOf(action: LocalAction): Deed[] {
  const read = lookUp(READERS, action.type);
  if (read) return read(action);
  const { type, target = '' } = action;
  const name = actionTypeName(type);
  if (name === DEEDS.other) return [{ kind: 'other', object: quoted(type, 20) }];
  if (isWebAddress(target)) return [{ kind: 'fetch', object: place(target) }];
  return [{ kind: 'read', object: `${name} ${quoted(target)}`.trim() }];
}
