/*
 * Holds the fixed content of the overview panels: invented figures for the demo cards, and the
 * contract templates, which are real choices. Amounts are finished strings that nothing calculates
 * or checks, so figures that depend on each other must be changed together.
 */
import type { Hue } from '#page/ui/look/tone.ts';

/**
 * One tile; value and sub are shown as written, units included.
 */
export interface TaskStatCard {
  label: string;
  value: string;
  sub: string;
  color: Hue;
}

/**
 * The 10% limit is also written out in the compliance task's texts.
 */
export const DISPATCH_COMPLIANCE_DEMO_CARDS: TaskStatCard[] = [
  { label: '派遣比例', value: '8.2%', sub: '上限 10%（合规）', color: 'good' },
  { label: '到期合同', value: '3 份', sub: '30 天内到期', color: 'orange' },
  { label: '三性合规', value: '通过', sub: '全部岗位达标', color: 'good' },
  { label: '同工同酬', value: '1 项偏差', sub: '物流岗薪资差 12%', color: 'bad' },
];

/**
 * The amounts add up: 48.6 less 12.3 for social insurance and 1.8 for tax leaves 34.5.
 */
export const PAYROLL_DEMO_CARDS: TaskStatCard[] = [
  { label: '应发工资', value: '¥48.6 万', sub: '156 人', color: 'neutral' },
  { label: '社保代缴', value: '¥12.3 万', sub: '企业+个人', color: 'info' },
  { label: '个税代扣', value: '¥1.8 万', sub: '累计预扣法', color: 'orange' },
  { label: '实发合计', value: '¥34.5 万', sub: '扣除社保+个税', color: 'good' },
];

/**
 * Received and outstanding make up the total, 8.2 + 4.6 = 12.8, and 8.2 of 12.8 is the 64% shown.
 * The 3.5 of 代收代付 stands outside that sum.
 */
export const LEGAL_BILLING_DEMO_CARDS: TaskStatCard[] = [
  { label: '本月应收', value: '¥12.8 万', sub: '8 个案件', color: 'neutral' },
  { label: '已收款', value: '¥8.2 万', sub: '占比 64%', color: 'good' },
  { label: '待收款', value: '¥4.6 万', sub: '3 笔逾期', color: 'orange' },
  { label: '代收代付', value: '¥3.5 万', sub: '诉讼费/鉴定费', color: 'info' },
];

/**
 * name and desc are both shown on the tile and written into the question; id serves only as the
 * React key.
 */
interface ContractTemplate {
  id: string;
  icon: string;
  name: string;
  desc: string;
}

export const CONTRACT_TEMPLATES: ContractTemplate[] = [
  { id: 'buy-sell', icon: '🤝', name: '买卖合同', desc: '货物/设备买卖' },
  { id: 'lease', icon: '🏠', name: '租赁合同', desc: '房屋/设备租赁' },
  { id: 'labor', icon: '👔', name: '劳动合同', desc: '全日制/非全日制' },
  { id: 'service', icon: '🔧', name: '服务合同', desc: '技术/咨询服务' },
  { id: 'loan', icon: '💳', name: '借款合同', desc: '企业/个人借贷' },
  { id: 'partnership', icon: '📊', name: '合伙协议', desc: '合伙/股东协议' },
  { id: 'construction', icon: '🏗️', name: '建设工程合同', desc: '施工/监理' },
  { id: 'ip-license', icon: '💡', name: '知识产权许可', desc: '专利/商标许可' },
  { id: 'nda', icon: '🔒', name: '保密协议', desc: 'NDA/竞业限制' },
];

/**
 * The name is also the React key and part of the progress bar's label, so it must be unique.
 */
interface MacroSignalCard {
  name: string;
  signal: string;
  /** From 0 to 100. */
  score: number;
  /** Of the signal's word; the bar goes by the score. */
  color: Hue;
}

/**
 * The scores reach all three bands of the bar: 78, 82 and 71 are good, 65 and 55 orange, 42 and 38
 * bad.
 */
export const MACRO_SIGNAL_DEMO_CARDS: MacroSignalCard[] = [
  { name: '美股(SPX)', signal: 'BUY', score: 78, color: 'good' },
  { name: 'A股(沪深300)', signal: 'BUY', score: 65, color: 'good' },
  { name: '美元指数', signal: 'CASH', score: 42, color: 'bad' },
  { name: 'VIX 恐慌', signal: 'LOW', score: 82, color: 'good' },
  { name: '10Y 美债', signal: 'WATCH', score: 55, color: 'orange' },
  { name: '黄金', signal: 'BUY', score: 71, color: 'good' },
  { name: '原油', signal: 'CASH', score: 38, color: 'bad' },
];

/**
 * The status picks the mark, word and tone in VERDICTS.
 */
interface PublicationCheckItem {
  item: string;
  status: 'pass' | 'warn' | 'fail';
}

/**
 * Each status occurs at least once, so the demo shows all three looks.
 */
export const RESEARCH_PUBLICATION_DEMO_CHECKLIST: PublicationCheckItem[] = [
  { item: '来源标注完整', status: 'pass' },
  { item: '无短期精确预测', status: 'pass' },
  { item: '利益冲突已披露', status: 'warn' },
  { item: '免责声明完整', status: 'pass' },
  { item: '投资建议标注风险等级', status: 'fail' },
];
