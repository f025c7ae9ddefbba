/**
 * Describes a recurring job and supplies the list used when none is stored, with the labels of its
 * categories and the ids that the panel offers to switch on together.
 */
export interface PeriodicJob {
  id: string;
  name: string;
  description: string;
  /**
   * Five fields: minute, hour, day of month, month, weekday. "0 9 5 * *" is 09:00 on the 5th.
   */
  cron: string;
  /** The schedule as it is shown; the user may write anything. */
  cronHuman: string;
  workflowId?: string;
  enabled: boolean;
  /**
   * Any string, since a stored job may have a category that `JOB_CATEGORIES` lacks.
   */
  category: string;
  /**
   * ISO time of the start. It also identifies the run: a timer ends the run only if this is
   * unchanged.
   */
  lastRun?: string;
  /**
   * The store writes "running" and "success"; the row can draw "failed" too.
   */
  lastStatus?: string;
}

export const JOB_CATEGORIES = {
  settlement: '结算',
  data_sync: '数据同步',
  report: '报表',
  maintenance: '维护',
};

/**
 * These must match ids in the list below; one that matches no job changes nothing.
 */
export const CORE_JOB_IDS = ['monthly_settlement', 'erp_sync', 'cs_performance'];

export const defaultScheduledJobs: PeriodicJob[] = [
  {
    id: 'monthly_settlement',
    name: '月度品牌服务结算',
    description: '每月 5 号自动运行结算工作流，汇总上月各品牌 GMV 并计算佣金',
    cron: '0 9 5 * *',
    cronHuman: '每月 5 日 09:00',
    workflowId: 'monthly_settlement',
    enabled: false,
    category: 'settlement',
  },
  {
    id: 'cs_performance',
    name: '客服绩效数据采集',
    description: '每周一自动采集各品牌客服工单量、响应时长、满意度指标',
    cron: '0 8 * * 1',
    cronHuman: '每周一 08:00',
    workflowId: 'cs_performance_collect',
    enabled: false,
    category: 'data_sync',
  },
  {
    id: 'erp_sync',
    name: 'ERP 订单数据同步',
    description: '每日凌晨从聚水潭/旺店通同步前日订单和退款数据',
    cron: '0 2 * * *',
    cronHuman: '每日 02:00',
    enabled: false,
    category: 'data_sync',
  },
  {
    id: 'weekly_report',
    name: '周度经营报告生成',
    description: '每周五自动生成各品牌周度经营数据汇总',
    cron: '0 17 * * 5',
    cronHuman: '每周五 17:00',
    enabled: false,
    category: 'report',
  },
  {
    id: 'contract_reminder',
    name: '合同到期提醒',
    description: '每月 1 号检查所有品牌合同到期日，提前 30 天预警',
    cron: '0 9 1 * *',
    cronHuman: '每月 1 日 09:00',
    enabled: false,
    category: 'maintenance',
  },
  {
    id: 'reconciliation_check',
    name: '对账差异巡检',
    description: '每月 10 号自动检查未完成对账的结算单，标记超期项',
    cron: '0 10 10 * *',
    cronHuman: '每月 10 日 10:00',
    enabled: false,
    category: 'settlement',
  },
];
