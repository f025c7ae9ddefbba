/*
 * Builds the descriptors by which the page addresses and presents an agent. `makeAgent` derives
 * both addresses from the kind, and looks up a name and a short biography for it in a fixed table.
 * Role and field of work come from the caller, so two agents of one kind can differ in them while
 * sharing addresses and persona.
 */
import type { AgentKind } from '#bridge/records/agents.ts';
import { API_BASE, WS_BASE } from './client.ts';

/** One agent of a solution's team. */
export interface AgentDescriptor {
  /** Not unique within a team: an agent is known by its position. */
  id: AgentKind;
  role: string;
  handles: string;
  baseUrl: string;
  wsUrl: string;
  personaName?: string;
  personaBio?: string;
}

interface AgentPersona {
  name: string;
  bio: string;
}

/**
 * Keyed by agent kind. The key type is a plain string, so the compiler doesn't demand an entry for
 * a new kind.
 */
const AGENT_PERSONAS: Record<string, AgentPersona> = {
  finance: {
    name: '陈税衡',
    bio: '资深财税顾问，专注企业所得税、增值税与账务合规，擅长汇算清缴、税负测算和稽查应对',
  },
  legal: {
    name: '林正言',
    bio: '资深法律顾问，专注劳动争议与合同风险，擅长仲裁答辩、条款审查和证据链梳理',
  },
  hr: {
    name: '周慧岗',
    bio: '人力资源总监，专注用工合规、薪酬与社保管理，擅长制度搭建、入离职办理和人力成本测算',
  },
  sales: {
    name: '赵拓远',
    bio: '企业大客户总监，专注企业采购决策与商机推进，擅长方案报价、招投标和长周期客户经营',
  },
  growth: {
    name: '孙燃新',
    bio: '消费品增长与运营专家，专注内容获客、私域与复购，擅长活动策划、投放复盘和用户分层',
  },
  cs: {
    name: '何悦听',
    bio: '首席客服专员，专注售前咨询、售后与投诉处理，擅长安抚情绪、话术规范和工单闭环跟进',
  },
  cost: {
    name: '郑量方',
    bio: '注册造价工程师，专注工程量清单、定额与结算审核，擅长组价、变更签证和索赔费用测算',
  },
  invest: {
    name: '吴研策',
    bio: '资深投资分析师，专注 A 股与港股人工智能产业链，擅长财务拆解、估值比较和风险信号验证',
  },
  pulmonary: {
    name: '沈清息',
    bio: '呼吸内科主任医师，专注慢阻肺、哮喘与肺部感染，擅长肺功能判读、用药调整和随访管理',
  },
  education: {
    name: '许知航',
    bio: '教育与留学规划顾问，专注学业诊断、选校与申请节奏，擅长文书打磨、面试辅导和签证准备',
  },
  insurance_cs: {
    name: '冯安理',
    bio: '保险客服专员，专注投保告知、保全变更与理赔进度，擅长条款解读、材料核对和续保提醒',
  },
  transcribe: {
    name: '宋闻书',
    bio: '语音转写专家，支持普通话、粤语和英语录音，擅长区分发言人、校正专业术语和整理笔录',
  },
  crossborder: {
    name: '黄汇通',
    bio: '跨境电商财务顾问，专注平台结算、外汇收款与出口退税，擅长多币种对账、利润核算和合规申报',
  },
};

/** The port is where the kind listens when it runs on this machine; the page always asks the service. */
export function makeAgent(
  kind: AgentKind,
  _port: number,
  role: string,
  handles: string,
): AgentDescriptor {
  const persona = AGENT_PERSONAS[kind];
  return {
    id: kind,
    role,
    handles,
    baseUrl: `${API_BASE}/api/${kind}`,
    wsUrl: `${WS_BASE}/ws/${kind}/chat`,
    ...(persona && { personaName: persona.name, personaBio: persona.bio }),
  };
}
