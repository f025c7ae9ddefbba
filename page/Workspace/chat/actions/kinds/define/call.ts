import type { ZideverBridge } from '#bridge/index.ts';
import { required } from './params.ts';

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

/** What an action is performed with, besides what its answer asked for. */
export interface ActionCall {
  bridge: ZideverBridge;
  input: ActionInput | undefined;
  /** Of the agent who answered. */
  agentBaseUrl: string | undefined;
  /** Nobody has pressed anything. */
  byItself: boolean;
  /** Shows how far a long action is, in the form of its output. */
  report: (output: unknown) => void;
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
