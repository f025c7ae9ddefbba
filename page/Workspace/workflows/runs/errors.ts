import { NO_CONNECTION_TEXT } from '#page/service/errors.ts';

export const CUT_OFF_TEXT = '连接超时或已取消';
export const NOT_RUN_TEXT = '未执行（前置步骤失败或连接中断）';
export const NEEDS_PERSON_TEXT = '需人工确认';

interface RunErrorDescription {
  title: string;
  detail: string;
  suggestion: string;
}

const KNOWN_ERRORS: [signs: string[], title: string, detail: string, suggestion: string][] = [
  [
    ['401', 'Authorization'],
    '认证未通过',
    '当前会话可能已过期',
    '请刷新页面后重试，或检查登录状态',
  ],
  [['404', 'not found'], '服务暂不可用', '后端接口未部署或路径变更', '请稍后重试，或联系技术支持'],
  [
    ['timeout', 'TIMEOUT'],
    '请求超时',
    '后端处理时间过长',
    '数据量较大时可能需要更长时间，请稍后重试',
  ],
  [['500', 'Internal'], '服务内部错误', '后端处理异常', '请稍后重试，问题将自动上报'],
  [
    ['NetworkError', 'fetch', NO_CONNECTION_TEXT],
    '网络连接失败',
    '无法连接到后端服务',
    '请检查网络连接，确认服务地址可达',
  ],
];

/** The error of a run or a step in words for the user. */
export function describeRunError(error: string): RunErrorDescription {
  const known = KNOWN_ERRORS.find(([signs]) => signs.some((sign) => error.includes(sign)));
  if (!known)
    return { title: '执行失败', detail: error.slice(0, 100), suggestion: '请重试或换一种方式提问' };
  const [, title, detail, suggestion] = known;
  return { title, detail, suggestion };
}
