/*
 * Offers ready-made templates and installs them for the requesting account. Installing raises the
 * template's count and then goes through the same addTask or addPipeline that the creation routes
 * use, so the result is an ordinary task or pipeline with no link back to its template.
 */
import { accountRecords } from '#local-service/core/records.ts';
import { routes, textOf } from '#local-service/http/routes.ts';
import { addPipeline } from './pipelines.ts';
import { chain } from './presets.ts';
import { addTask } from './tasks.ts';

/**
 * The data must suit what newTask or newPipeline reads. Weekdays count from Monday as 0, so the 4
 * in the contract check means Friday.
 */
const samples = [
  {
    template_id: 'filing-reminder',
    type: 'schedule',
    agent_name: 'finance',
    description: '申报期开始前，列出各税种的截止日和尚缺的资料',
    data: { name: '纳税申报提醒', frequency: 'monthly', monthdays: [1, 10] },
    tags: ['税务', '提醒'],
    installs: 128,
  },
  {
    template_id: 'contract-expiry',
    type: 'schedule',
    agent_name: 'legal',
    description: '每周找出 30 天内到期的合同，给出续签建议',
    data: { name: '合同到期巡检', frequency: 'weekly', weekdays: [4] },
    tags: ['合同'],
    installs: 86,
  },
  {
    template_id: 'win-back',
    type: 'pipeline',
    agent_name: 'sales',
    description: '从客诉中找出可能流失的客户，拟定挽回方案和沟通文案',
    data: {
      name: '流失客户挽回',
      steps: chain({
        'cs/cs_consultant': '归纳近 30 天的客诉。',
        'sales/sales_strategist': '为可能流失的客户拟定挽回方案。',
        'growth/content_creator': '撰写沟通文案。',
      }),
    },
    tags: ['销售', '客服'],
    installs: 42,
  },
].map((template) => ({ ...template, author: '演示账号' }));

const templates = accountRecords('schedule-templates', {
  key: 'template_id',
  missing: '模板不存在',
  seed: () => samples,
});

export const marketRoutes = routes({
  'GET /api/{kind}/scheduled-workflows/templates/market': (request) => ({
    templates: templates(request).all,
  }),
  'POST /api/{kind}/scheduled-workflows/templates/install': (request) => {
    const template = templates(request).get(textOf(request.body['template_id']));
    template.installs += 1;
    const add = template.type === 'pipeline' ? addPipeline : addTask;
    // The description is kept outside data and joined here; for a task without a prompt, newTask
    // also uses it as the prompt.
    return add(request, { ...template.data, description: template.description });
  },
});
