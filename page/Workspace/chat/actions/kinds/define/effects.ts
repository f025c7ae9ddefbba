/** What actions do, the strongest first: in this order a question names it. */
export const EFFECTS = {
  repeat: '创建自动任务',
  start: '启动程序',
  launch: '打开可能运行程序的文件',
  send: '发送给 AI 专家',
  browse: '打开网址',
  // Its address goes out as well, with whatever the answer has put into it.
  fetch: '读取网页',
  open: '打开文件',
  write: '写入文件',
  watch: '监控文件夹',
  mail: '起草邮件',
  remind: '创建提醒',
  queue: '加入回复队列',
  copy: '复制到剪贴板',
  remember: '记住信息',
  notify: '发送通知',
  read: '读取和计算',
  refused: '无法执行',
};
export type EffectKind = keyof typeof EFFECTS;

export interface Effect {
  kind: EffectKind;
  /** What it is done to, in words. */
  object: string;
  /** A press alone won't do: the user is asked. */
  asks?: boolean;
  /** The file that it writes, opens or sends. */
  file?: string;
  /** The file that it writes is opened, too. */
  opens?: boolean;
  /** What of the user's own it reads, in words: a file made from that is the user's as well. */
  source?: string;
}

export const objectOf = ({ object, opens }: Effect): string => object + (opens ? '并打开' : '');

const inWords = (effect: Effect): string => {
  const object = objectOf(effect);
  if (effect.kind === 'read') return object;
  return EFFECTS[effect.kind] + (/^([「（]|$)/.test(object) ? '' : ' ') + object;
};

/** All of it in one line: what a button and a finished action are called by. */
export const describeEffects = (effects: Effect[]): string =>
  effects.map(inWords).join('；').replaceAll('。；', '；');
