import type { DispatchRequest, DispatchResult } from '#bridge/automation/dispatch.ts';
import { errorMessage } from '../../support/error-message.ts';
import { checked } from '../../support/values/checked.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { AGENT_PORTS } from '../../support/service-address.ts';
import { exchange } from './http.ts';
import { agentReplySchema } from './schemas.ts';

const TIMEOUT_MS = 120_000;

type Outcome = Omit<DispatchResult, 'requestId' | 'executedAt'>;

const failed = (error: string): Outcome => ({
  status: 'failed',
  summary: '',
  deliverables: [],
  error,
  tokenCost: 0,
});

/** Never throws: whatever goes wrong is the task's outcome. */
export async function callLocalAgent(task: DispatchRequest): Promise<Outcome> {
  // The kind comes from the hub: it picks a row of the table, and nothing of it enters the address.
  const port = rowOf(AGENT_PORTS, task.agentName) ?? AGENT_PORTS.finance;
  const question = {
    query: task.prompt,
    ...(task.expertId && { expert_id: task.expertId }),
    context: { dispatch_request_id: task.requestId, dispatch_source: task.source },
  };
  try {
    const { ok, status, body } = await exchange(
      `http://127.0.0.1:${port}/api/v1/consult`,
      {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify(question),
      },
      TIMEOUT_MS,
    );
    if (!ok) return failed(`Agent 返回 ${status}: ${body}`);
    const reply = checked(agentReplySchema, JSON.parse(body), 'Agent 的回答');
    if (!reply.success) return failed(reply.error || 'Agent 未能完成任务');
    return {
      status: 'completed',
      summary: reply.answer || reply.response || reply.summary,
      deliverables: reply.deliverables,
      tokenCost: reply.tokens_in + reply.tokens_out,
    };
  } catch (error) {
    if (error instanceof SyntaxError) return failed('Agent 的回答格式不正确');
    // The network's own text says only "fetch failed".
    if (error instanceof TypeError)
      return failed(`无法连接本机 Agent（端口 ${port}），请确认它已启动`);
    return failed(errorMessage(error));
  }
}
