/** Where an answer can send the user within the program: kiv://workflow/contract_review. */
export interface AppLink {
  protocol: AppLinkKind;
  id: string;
}

export const APP_LINK_LABELS = {
  workflow: '执行流程',
  tab: '前往',
  scenario: '快捷场景',
  calc: '打开计算器',
};

export type AppLinkKind = keyof typeof APP_LINK_LABELS;

export const APP_LINK_LABELS_HANT: Record<AppLinkKind, string> = {
  workflow: '執行流程',
  tab: '前往',
  scenario: '快捷場景',
  calc: '開啟計算器',
};

const isKind = (word: string): word is AppLinkKind => Object.hasOwn(APP_LINK_LABELS, word);

export function parseAppLink(href: string): AppLink | undefined {
  const [, protocol = '', id = ''] = /^kiv:\/\/([^/]*)\/(.+)$/s.exec(href) ?? [];
  return isKind(protocol) ? { protocol, id } : undefined;
}

/** Whether the system's browser would open it. Everything else in an answer is no link but text. */
export const isWebAddress = (href: string): boolean =>
  ['http:', 'https:'].includes(URL.parse(href)?.protocol ?? '');
