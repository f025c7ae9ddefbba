import type { PipelineStep, PipelineTemplate } from '../records/pipeline.ts';

const step = (type: string, label: string, params: PipelineStep['params'] = {}): PipelineStep => ({
  type,
  label,
  params,
});

/** Made anew for each caller. Agent, folder and files come with the run. */
export const getPipelineTemplates = (): Record<string, PipelineTemplate> => ({
  'contract-review': {
    name: '合同批量审查',
    description: '读取目录下所有合同 → 逐个送法律 Agent 审查 → 生成审查报告',
    steps: [
      step('read_dir', '读取合同文件', { fileTypes: ['docx', 'doc', 'pdf'] }),
      step('ai_each', 'AI 逐份审查', {
        prompt:
          '请审查以下合同，识别风险条款、缺失条款、不合理条款，标注风险等级（高/中/低），并给出修改建议。',
      }),
      step('generate', '生成审查报告', { format: 'docx', title: '合同批量审查报告' }),
      step('open', '打开报告'),
    ],
  },
  'invoice-summary': {
    name: '发票汇总入账',
    description: '读取发票 PDF → AI 识别发票信息 → 汇总到 Excel',
    steps: [
      step('read_dir', '读取发票文件', { fileTypes: ['pdf', 'jpg', 'png'] }),
      step('ai_each', 'AI 识别发票', {
        prompt:
          '请从以下内容中提取发票信息，返回 JSON 格式：{发票号, 日期, 卖方, 金额, 税额, 类型}',
        outputFormat: 'json',
      }),
      step('transform', '提取成功项', { operation: 'filter' }),
      // An invoice that is missing from the table would be missing from the books.
      step('generate', '生成汇总表', {
        format: 'xlsx',
        title: '发票汇总表',
        listFailed: true,
        required: ['卖方', '金额', '税额'],
      }),
      step('open', '打开汇总表'),
    ],
  },
  'customer-analysis': {
    name: '客户名单分析',
    description: '读取客户名单 Excel → AI 分析每个客户 → 生成跟进方案 Word',
    steps: [
      step('read', '读取客户名单'),
      step('transform', '提取表格数据', { operation: 'flatten_tables' }),
      step('ai_each', 'AI 分析客户', {
        prompt:
          '请分析以下客户信息，给出客户画像、跟进优先级（高/中/低）、推荐跟进策略和话术要点。',
      }),
      step('generate', '生成跟进方案', { format: 'docx', title: '客户跟进方案' }),
      step('open', '打开方案'),
    ],
  },
  'financial-analysis': {
    name: '财务报表分析',
    description: '读取财务 Excel → AI 分析财务状况 → 生成分析报告',
    steps: [
      step('read', '读取财务报表'),
      step('ai_process', 'AI 财务分析', {
        prompt:
          '请对以下财务数据进行全面分析，包括：1.关键财务指标计算 2.同比/环比变动分析 3.风险提示 4.优化建议。请用专业财务语言。',
      }),
      step('generate', '生成分析报告', { format: 'docx', title: '财务分析报告' }),
      step('open', '打开报告'),
    ],
  },
  'document-translation': {
    name: '文档翻译',
    description: '读取 Word/PDF → AI 翻译 → 生成新文档',
    steps: [
      step('read', '读取原文档'),
      step('ai_process', 'AI 翻译', {
        prompt: '请将以下中文内容翻译为专业英文，保持原有格式和段落结构。',
      }),
      step('generate', '生成译文', { format: 'docx', title: '翻译文档' }),
      step('open', '打开译文'),
    ],
  },
  'multi-file-merge': {
    name: '多文件合并汇总',
    description: '读取目录下所有表格 → 合并 → 输出汇总 Excel',
    steps: [
      step('read_dir', '读取所有表格', { fileTypes: ['xlsx', 'xls', 'csv'] }),
      step('transform', '合并表格数据', { operation: 'flatten_tables' }),
      step('generate', '生成汇总表', { format: 'xlsx', title: '数据汇总表' }),
      step('open', '打开汇总表'),
    ],
  },
});
