import { NO_CONNECTION_TEXT } from '#page/service/errors.ts';

export const CUT_OFF_TEXT = '连接超时或已取消';
export const NOT_RUN_TEXT = '未执行（前置步骤失败或连接中断）';
export const NEEDS_PERSON_TEXT = '需人工确认';

interface RunErrorDescription {
  title: string;
  detail: string;
  suggestion: string;
}

interface KnownError extends RunErrorDescription {
  /** Statuses, and parts of the text. */
  signs: (number | string)[];
}

const KNOWN_ERRORS: KnownError[] = [
  {
    signs: [401, 'Authorization'],
    title: '认证未通过',
    detail: '当前会话可能已过期',
    suggestion: '请刷新页面后重试，或检查登录状态',
  },
  {
    signs: [404, 'not found'],
    title: '服务暂不可用',
    detail: '后端接口未部署或路径变更',
    suggestion: '请稍后重试，或联系技术支持',
  },
  {
    signs: ['timeout', 'TIMEOUT'],
    title: '请求超时',
    detail: '后端处理时间过长',
    suggestion: '数据量较大时可能需要更长时间，请稍后重试',
  },
  {
    signs: [500, 'Internal'],
    title: '服务内部错误',
    detail: '后端处理异常',
    suggestion: '请稍后重试，问题将自动上报',
  },
  {
    signs: ['NetworkError', 'fetch', NO_CONNECTION_TEXT],
    title: '网络连接失败',
    detail: '无法连接到后端服务',
    suggestion: '请检查网络连接，确认服务地址可达',
  },
];

/** A number is a status only where one stands: a quota of 5000 calls, or of 500, is none. */
const hasStatus = (error: string, status: number): boolean =>
  new RegExp(
    `(?:^|[(（:：]|(?:API|HTTP|status|code)\\D{0,6})\\s*${status}(?!\\d|[.,]\\d|\\s*[次个条元])`,
    'i',
  ).test(error);

/** The error of a run or a step in words for the user. What the service says in Chinese is kept. */
export function describeRunError(error: string): RunErrorDescription {
  const known = KNOWN_ERRORS.find(({ signs }) =>
    signs.some((sign) =>
      typeof sign === 'number' ? hasStatus(error, sign) : error.includes(sign),
    ),
  );
  const isReadable = /\p{Script=Han}/u.test(error) && error !== NO_CONNECTION_TEXT;
  return {
    title: known?.title ?? '执行失败',
    detail: known && !isReadable ? known.detail : error.slice(0, 100),
    suggestion: known?.suggestion ?? '请重试或换一种方式提问',
  };
}
