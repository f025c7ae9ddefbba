import type { FullPipelineConfig } from '#bridge/automation/full-pipeline.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { serviceAddress } from '../../support/service-address.ts';
import { findErp } from '../erp-setup/registry.ts';

// These texts present the automation of a shop. No step checks, connects or changes anything.

type Step = [label: string, name: string, detail: string];

export interface Phase {
  name: string;
  steps: (config: FullPipelineConfig) => Step[];
}

const READ_BY = {
  qianniu: 'Accessibility API (只读)',
  wangwang: 'Accessibility API (只读)',
  feige: 'CDP (只读)',
};

const connectWebErp = (erpType: string): Step[] => [
  [
    '连接 Web 版 ERP',
    `连接 ${erpType} Web 版`,
    `CDP 通道就绪: ${findErp(erpType)?.webUrl ?? '地址未知'}`,
  ],
  ['验证登录态', '验证 ERP 登录态', '用户已在浏览器登录，共享 Session 可用'],
];

const connectDesktopErp = (erpType: string): Step[] => [
  ['连接桌面版 ERP', `连接 ${erpType} 桌面版`, 'Accessibility API 通道就绪'],
];

export const PHASES: Record<number, Phase> = {
  1: {
    name: '环境准备',
    steps: ({ erpType, csToolType, useWebErp }) => [
      ['检测 Python', '检测 Python 环境', 'Python 就绪'],
      ['检测 ERP', `检测 ${erpType} ERP`, useWebErp ? 'Web 版模式，无需桌面安装' : '桌面检测中...'],
      ['检测客服工具', `检测 ${csToolType}`, '就绪'],
      ['检测 RPA 依赖', '检测 RPA 依赖', 'pyautogui + pywinauto'],
    ],
  },
  2: {
    name: 'ERP 连接',
    steps: ({ erpType, csToolType, useWebErp }) => [
      ...(useWebErp ? connectWebErp(erpType) : connectDesktopErp(erpType)),
      ['连接客服工具', `连接 ${csToolType}`, rowOf(READ_BY, csToolType) ?? 'Unknown'],
    ],
  },
  3: {
    name: '客服 Copilot 激活',
    steps: ({ erpType, csToolType, agentBaseUrl }) => [
      ['启动消息监听', `启动 ${csToolType} 消息监听`, '轮询间隔 3 秒，实时捕获新消息'],
      [
        '激活 AI Copilot',
        '激活 AI Copilot 回复引擎',
        `Agent: ${agentBaseUrl || serviceAddress().http}/api/v1/cs/chat`,
      ],
      [
        '激活三区安全模型',
        '三区安全模型',
        `✅ ${erpType}(安全区) | ⚠️ ${csToolType}(只读区) | 🚫 微信(红线区)`,
      ],
    ],
  },
  4: {
    name: 'ERP 自动操作',
    steps: ({ useWebErp }) => [
      [
        '读取订单列表',
        '读取待处理订单',
        useWebErp ? '通过 CDP 提取订单表格数据' : '通过 Accessibility 读取 ERP 窗口',
      ],
      [
        '激活批量操作',
        '激活批量操作引擎',
        useWebErp
          ? '安全区 AI 直接操作 DOM: 修改备注/批量审核/发货标记'
          : '通过 UI Automation 模拟操作 ERP 客户端',
      ],
      ['启动库存监控', '启动库存监控', '低库存预警阈值已配置，自动触发 Scheduler 通知'],
    ],
  },
  5: {
    name: '数据汇总与报表',
    steps: () => [
      ['汇总运营数据', '汇总运营数据', '订单量/客诉率/响应时长/好评率 → DataPipeline'],
      ['生成报表', '生成运营报表', 'DocGen → XLSX 日报 + PPTX 周报（输出到 Kiv Zidever/exports）'],
      ['配置定时任务', '配置自动化定时任务', '每日 09:00 晨报 | 每周一 10:00 周报 | 每月 1 日结算'],
    ],
  },
};
