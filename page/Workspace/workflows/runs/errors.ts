import { NO_CONNECTION_TEXT } from '#page/service/errors.ts';

export const CUT_OFF_TEXT = '连接超时或已取消';
export const NOT_RUN_TEXT = '未执行（前置步骤失败或连接中断）';
export const NEEDS_PERSON_TEXT = '需人工确认';
/** The service doesn't tell a run what was decided, so this has to stay true afterwards. */
export const HANDED_OVER_TEXT = '已转人工确认';

interface RunErrorDescription {
  title: string;
  detail: string;
  suggestion: string;
}

interface KnownError extends RunErrorDescription {
  /** Statuses, and parts of the text. */
  signs: (number | string)[];
  /** The service turned the request down. */
  refused?: true;
}

const KNOWN_ERRORS: KnownError[] = [
  {
    signs: [401, 'Authorization'],
    title: '认证未通过',
    detail: '当前会话可能已过期',
    suggestion: '请刷新页面后重试，或检查登录状态',
  },
  {
    signs: [403, 'Forbidden'],
    refused: true,
    title: '没有权限',
    detail: '当前账号不能执行此操作',
    suggestion: '请联系管理员开通权限',
  },
  {
    signs: [413, 'Too Large'],
    refused: true,
    title: '内容过大',
    detail: '提交的内容超出服务的上限',
    suggestion: '请减少内容后再执行',
  },
  {
    signs: [402, 429, 'Too Many Requests'],
    refused: true,
    title: '用量已达上限',
    detail: '额度已用完，或短时间内请求过多',
    suggestion: '请在账户中查看额度，或稍后再执行',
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

const knownError = (error: string): KnownError | undefined =>
  KNOWN_ERRORS.find(({ signs }) =>
    signs.some((sign) =>
      typeof sign === 'number' ? hasStatus(error, sign) : error.includes(sign),
    ),
  );

/** What this program says itself of a run that got no answer. */
const OWN_WORDS = /网络|超时|未执行|端点|请求失败|执行失败|已取消|无法识别/;

/** Why the service refused, which the same request would not change; undefined for any other trouble. */
export function refusalIn(error: string): string | undefined {
  if (/\p{Script=Han}/u.test(error)) return OWN_WORDS.test(error) ? undefined : error;
  const known = knownError(error);
  return known?.refused && `${known.title}，${known.detail}`;
}

/** The error of a run or a step in words for the user. What the service says in Chinese is kept. */
export function describeRunError(error: string): RunErrorDescription {
  const known = knownError(error);
  const isReadable = /\p{Script=Han}/u.test(error) && error !== NO_CONNECTION_TEXT;
  const advice = refusalIn(error) ? '请按上述原因处理后再执行' : '请重试或换一种方式提问';
  return {
    title: known?.title ?? '执行失败',
    detail: known && !isReadable ? known.detail : error.slice(0, 100),
    suggestion: known?.suggestion ?? advice,
  };
}
