import { basename } from 'node:path';
import * as z from 'zod/mini';
import { intelligenceRows } from '#bridge/intelligence.ts';
import { MACRO_TYPES, typeOfFile } from '#bridge/records/document-types.ts';
import type { JobAction, ScheduledJob, WatchTriggerData } from '#bridge/records/scheduler.ts';
import { checked } from '../../support/values/checked.ts';
import { maybe } from '../../support/values/maybe.ts';
import { mainPage } from '../../support/page-link.ts';
import { sendSystemNotification } from './notify.ts';
import { openUnattended } from './open.ts';

const text = maybe(z.string());
const record = maybe(z.record(z.string(), z.unknown()));

const queryParams = z.object({ agentBaseUrl: text, query: text, expert: text });
const pipelineParams = z.object({ pipeline_config: record, template_id: text });
const openParams = z.object({ target: text });
const eventParams = z.object({ channel: text, data: record });

/** A job comes from an answer: it must not pass for the sign-in, nor for the scheduler's own checked events. */
const isFreeChannel = (channel: string): boolean =>
  channel.startsWith('scheduler:') &&
  Object.values(intelligenceRows.scheduler).every((row) => row.channel !== channel);

/** These take each file that a watched folder brings; of the others one run is enough for all that come together. */
export const takesEachFile = ({ type }: JobAction): boolean =>
  type !== 'notify' && type !== 'open_app';

const NAMED = 3;

/** The first few by name, and how many there are. */
function filesText(files: WatchTriggerData[]): string {
  const paths = [...new Set(files.map(({ filePath }) => filePath))];
  const names = paths.slice(0, NAMED).map((path) => `「${basename(path)}」`);
  return names.join('') + (paths.length > NAMED ? `等 ${paths.length} 个文件` : '');
}

/** Answers the run's output, or throws why it failed. `files` are what a watched folder brought. */
export async function performAction(
  { id: jobId, label, action, solutionId, conversationId }: ScheduledJob,
  files: WatchTriggerData[] = [],
): Promise<Record<string, unknown>> {
  const [triggerData] = files;
  const params = action.params ?? {};
  switch (action.type) {
    case 'notify':
      sendSystemNotification({
        ...params,
        title: params['title'] || label,
        ...(files.length > 0 && {
          body: [filesText(files), params['body']].filter(Boolean).join('\n'),
        }),
        urgency: params['urgency'] ?? 'normal',
      });
      return { notified: true };
    case 'agent_query': {
      const given = checked(queryParams, params);
      const query = given.query || label;
      mainPage.send('scheduler:agentQuery', {
        jobId,
        label,
        agentBaseUrl: given.agentBaseUrl || 'http://localhost:8002',
        query,
        expert: given.expert,
        solutionId,
        conversationId,
        triggerData,
      });
      return { queued: true, query };
    }
    case 'pipeline': {
      const { pipeline_config: pipelineConfig, template_id: templateId } = checked(
        pipelineParams,
        params,
      );
      mainPage.send('scheduler:pipelineTrigger', {
        jobId,
        label,
        pipelineConfig,
        templateId,
        triggerData,
      });
      return { triggered: true };
    }
    case 'open_app': {
      const { target = '' } = checked(openParams, params);
      if (MACRO_TYPES.has(typeOfFile(target))) {
        // Such a file waits for a press.
        const onClick = { type: 'open_file', target };
        sendSystemNotification({ title: '点击打开文件', body: target, onClick });
        return { notified: true };
      }
      await openUnattended(target, false);
      return { opened: target };
    }
    case 'custom_ipc': {
      const given = checked(eventParams, params);
      const channel = given.channel || 'scheduler:custom';
      if (!isFreeChannel(channel)) throw new Error(`不允许的事件名称: ${channel}`);
      mainPage.window?.send(channel, { jobId, ...given.data, triggerData });
      return { emitted: channel };
    }
    default:
      throw new Error(`未知的 action 类型: ${action.type}`);
  }
}
