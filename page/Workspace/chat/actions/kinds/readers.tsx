import { lookUp } from '#page/ui/format/index.ts';
import { ReadResultCard } from '../results/PlainCards.tsx';
import { SheetTables } from '../results/SheetTables.tsx';
import { succeeded } from './define/call.ts';
import type { Effect } from './define/effects.ts';
import { kind } from './define/kind.ts';
import { required } from './define/params.ts';
import { place, quoted } from './define/quoted.ts';

export const file_read = kind({
  level: 2,
  icon: '📂',
  name: '读取文件',
  parse: ({ target }) => required(target, 'file_read 操作缺少 target 路径'),
  effects: (filePath) => [
    { kind: 'read', object: `读取文件 ${quoted(filePath)}`, source: quoted(filePath) },
  ],
  perform: (filePath, { bridge }) => succeeded(bridge.localReader.read({ filePath })),
  lines: undefined,
  card: (file) => (
    <ReadResultCard sign="📂" title={file.fileName} output={file}>
      {file.tables?.length ? <SheetTables file={file} /> : undefined}
    </ReadResultCard>
  ),
});

interface WebPage {
  url: string;
  /** With the user's sign-ins. */
  useMainSession: boolean;
}

function pageEffects({ url, useMainSession }: WebPage): Effect[] {
  const object = place(url);
  if (!useMainSession) return [{ kind: 'fetch', object }];
  // In front, as a long address loses its end. What a site shows only to the user is the user's own.
  return [{ kind: 'fetch', object: `（使用你的登录状态）${object}`, source: object }];
}

export const web_read = kind({
  level: 2,
  icon: '🌐',
  name: '读取网页',
  parse: ({ target, params }): WebPage => ({
    url: required(target, 'web_read 操作缺少 target URL'),
    useMainSession: params.flag('use_main_session') ?? false,
  }),
  effects: pageEffects,
  perform: (page, { bridge }) => succeeded(bridge.webReader.read(page)),
  lines: undefined,
  card: (page) => <ReadResultCard sign="🌐" title={page.title || page.url} output={page} />,
});

const QUOTE_PAGES = {
  eastmoney: 'https://quote.eastmoney.com/',
  ths: 'https://www.10jqka.com.cn/',
  wind: 'https://www.wind.com.cn/',
};

export const app_read = kind({
  level: 2,
  icon: '👁',
  name: '读取行情页面',
  /** Only the named sites are read with the user's sign-ins. */
  parse({ target }): WebPage {
    const name = required(target, 'app_read 操作缺少 target');
    const known = lookUp(QUOTE_PAGES, name);
    return { url: known ?? name, useMainSession: known !== undefined };
  },
  effects: pageEffects,
  perform: (page, { bridge }) => succeeded(bridge.webReader.read(page)),
  lines: undefined,
  card: (page) => <ReadResultCard sign="👁" title={page.title || page.url} output={page} />,
});

export const accessibility_read = kind({
  level: 1,
  icon: '🔎',
  name: '读取客服窗口',
  parse: ({ target, params }) =>
    required(target || params.text('app'), 'accessibility_read 缺少目标应用'),
  effects: (app) => [{ kind: 'read', object: `读取客服窗口 ${quoted(app)}`, source: '客服对话' }],
  perform: (app, { bridge }) =>
    succeeded(bridge.accessibility.readChat(app), '当前无法读取聊天窗口'),
  lines: undefined,
  card: (chat) => <ReadResultCard sign="🔎" title={chat.windowTitle || chat.app} output={chat} />,
});
