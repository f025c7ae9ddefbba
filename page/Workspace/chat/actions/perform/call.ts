import type { ZideverBridge } from '#bridge/index.ts';
import { isRecord, number } from '#page/service/requests/schema.ts';
import type { LocalAction } from '../../stores/records.ts';

export interface ActionOutput {
  /** The kind of action that gave it. */
  kind: string;
  output: unknown;
}

/** What the action gave that this one depends on. */
export interface ActionInput extends ActionOutput {
  /** As its card says it; nothing where it is a text or a table. */
  lines: string[] | undefined;
}

/** What one action is performed with. */
export interface ActionCall {
  bridge: ZideverBridge;
  label: string;
  target: string | undefined;
  params: Params;
  input: ActionInput | undefined;
  /** Of the agent who answered. */
  agentBaseUrl: string | undefined;
  /** Nobody has pressed anything. */
  byItself: boolean;
  /** Shows how far a long action is, in the form of its output. */
  report: (output: unknown) => void;
}

type Members = Record<string, unknown>;

const asText = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : undefined;
const asListOf =
  <Item>(read: (value: unknown) => Item | undefined) =>
  (value: unknown) => {
    const items = Array.isArray(value) ? value.map(read) : undefined;
    return items?.every((item) => item !== undefined) ? items : undefined;
  };
const asRecord = (value: unknown) => (isRecord(value) ? value : undefined);

/** Reads what an answer sent. A missing member is undefined; one of the wrong kind fails the action. */
export function paramsOf(all: LocalAction['params'] = {}) {
  const reader =
    <Value>(kind: string, read: (value: unknown) => Value | undefined) =>
    (name: string): Value | undefined => {
      const given = all[name] ?? undefined;
      const value = read(given);
      if (given !== undefined && value === undefined) throw new Error(`参数 ${name} 应为${kind}`);
      return value;
    };
  return {
    all,
    text: reader('文本', asText),
    number: reader('数字', (value) => (number.matches?.(value) ? number(value) : undefined)),
    flag: reader('是或否', (value) => (typeof value === 'boolean' ? value : undefined)),
    record: reader<Members>('对象', asRecord),
    texts: reader('文本列表', asListOf(asText)),
    records: reader('对象列表', asListOf(asRecord)),
  };
}
type Params = ReturnType<typeof paramsOf>;

export function required<Value>(value: Value | null | undefined, otherwise: string): Value {
  if (!value) throw new Error(otherwise);
  return value;
}

/** The back end answers a refusal as it does a success: here it becomes a failure. */
export async function succeeded<Answer extends { success: boolean; error?: string }>(
  call: Promise<Answer>,
  otherwise = '操作失败',
): Promise<Exclude<Answer, { success: false }>> {
  const answer = await call;
  if (!answer.success) throw new Error(answer.error || otherwise);
  return answer as Exclude<Answer, { success: false }>;
}

/** A failure that has something to show: how far it got, and the files made until then. */
export class PartialFailure extends Error {
  readonly output: unknown;

  constructor(message: string, output: unknown) {
    super(message);
    this.output = output;
  }
}

/** It would replace something of the user's, who has to press for that. */
export class WaitsForPress extends Error {}

export const NO_FOLDER = '用户取消目录选择';

export const chooseFolder = async (bridge: ZideverBridge, title: string): Promise<string> =>
  required(await bridge.fileIntel.selectDir(title), NO_FOLDER);
