import { firstCharacters } from '#page/ui/format/index.ts';

export const NEEDS_PERSON_TEXT = '需人工确认';
/** The service doesn't tell a run what was decided, so this has to stay true afterwards. */
export const HANDED_OVER_TEXT = '已转人工确认';

interface Words {
  title: string;
  /** Where nobody says more. */
  detail: string;
  suggestion: string;
}

const ANY: Words = {
  title: '执行失败',
  detail: '服务没有给出结果',
  suggestion: '请重试或换一种方式提问',
};

const KINDS = {
  /** It stopped at a step that a person must confirm. */
  person: { ...ANY, title: NEEDS_PERSON_TEXT, detail: NEEDS_PERSON_TEXT },
  /** The service said why it won't, which the same request would not change. */
  refused: { ...ANY, suggestion: '请按上述原因处理后再执行' },
  signIn: {
    title: '认证未通过',
    detail: '当前会话可能已过期',
    suggestion: '请刷新页面后重试，或检查登录状态',
  },
  forbidden: {
    title: '没有权限',
    detail: '当前账号不能执行此操作',
    suggestion: '请联系管理员开通权限',
  },
  tooLarge: {
    title: '内容过大',
    detail: '提交的内容超出服务的上限',
    suggestion: '请减少内容后再执行',
  },
  quota: {
    title: '用量已达上限',
    detail: '额度已用完，或短时间内请求过多',
    suggestion: '请在账户中查看额度，或稍后再执行',
  },
  missing: {
    title: '服务暂不可用',
    detail: '服务尚未提供这项功能',
    suggestion: '请稍后重试，或联系技术支持',
  },
  timeout: {
    title: '请求超时',
    detail: '后端处理时间过长',
    suggestion: '数据量较大时可能需要更长时间，请稍后重试',
  },
  service: {
    title: '服务内部错误',
    detail: '后端处理异常',
    suggestion: '请稍后重试，问题将自动上报',
  },
  network: {
    title: '网络连接失败',
    detail: '无法连接到后端服务',
    suggestion: '请检查网络连接，确认服务地址可达',
  },
  /** Its turn never came: something before it failed. */
  notRun: ANY,
  cancelled: ANY,
  failed: ANY,
} satisfies Record<string, Words>;

type RunErrorKind = keyof typeof KINDS;

/** Why a step or a run has no result. The kind is set where that arises; the text is only for reading. */
export interface RunError {
  kind: RunErrorKind;
  text: string;
}

export const runError = (kind: RunErrorKind, text: string = KINDS[kind].detail): RunError => ({
  kind,
  text,
});

export const CUT_OFF = runError('timeout', '连接超时或已取消');

/** The connection failed, or was too slow: nobody has said anything against the request. */
export const isConnectionTrouble = ({ kind }: RunError): boolean =>
  kind === 'network' || kind === 'timeout' || kind === 'notRun';

export const describeRunError = ({ kind, text }: RunError): Words => ({
  ...KINDS[kind],
  detail: firstCharacters(text, 100),
});
