/*
 * Describes four task pages for labour dispatch in the same form as the legal ones: a record from
 * tab id to heading, offered ids and quick questions. The entries may name more than a given
 * solution has, because the ids are matched against that solution when the page is shown. One
 * definition can therefore serve several solutions without copies. The questions are complete
 * sentences for the chat, and those that depend on details of the user's case, such as 批量入职, tell
 * the assistant to ask for them first.
 */
import {
  BriefcaseMedical,
  Calculator,
  Clock,
  Equal,
  FilePen,
  FileSearch,
  Gavel,
  ListChecks,
  Percent,
  Scale,
  ShieldCheck,
  ShieldPlus,
  UserMinus,
  UserPlus,
  Users,
  UserX,
  Wallet,
} from 'lucide-react';
import type { TaskPageDefinitions } from './records.ts';

/**
 * An id that a solution lacks costs nothing but its own place on the page. disputes names a
 * workflow, a scenario and two tools, yet under hk-finance-tax its page has only the heading and
 * 我要..., while payroll under labor-dispatch fills all its sections. employees, payroll and
 * compliance also have a panel in TaskOverview under the same key, and disputes has none. No
 * action here sets isNewMatter, so none is marked as unrelated to the open conversation.
 */
export const staffingTasks: TaskPageDefinitions = {
  employees: {
    title: '员工管理',
    description: '入职离职全流程、派遣状态跟踪、合同到期提醒、员工花名册',
    icon: Users,
    workflowIds: ['onboarding'],
    scenarioIds: ['batch_onboard'],
    toolIds: ['labor-compensation', 'probation-salary', 'annual-leave'],
    quickActions: [
      {
        label: '新员工入职',
        icon: UserPlus,
        prompt: '帮我办理派遣员工入职，请列出所需材料、劳动合同签订和试用期约定要点、社保增员步骤',
      },
      {
        label: '批量入职',
        icon: Users,
        prompt:
          '有一批新员工同时入职，请先问我人数、试用期和到岗日期，再制定签订劳动合同、社保增员和岗前培训的办理清单',
      },
      {
        label: '合同续签',
        icon: FilePen,
        prompt: '派遣员工的劳动合同即将到期，请说明续签流程、合同期限要求和不续签时的经济补偿',
      },
      {
        label: '员工退回',
        icon: UserMinus,
        prompt:
          '用工单位要求退回派遣员工，请判断退回理由是否合法，并说明待岗报酬、经济补偿和重新派遣的处理办法',
      },
    ],
  },
  payroll: {
    title: '薪资结算',
    description: '考勤汇总 → 工资计算 → 社保 → 个税 → 发放，批量结算不出差错',
    icon: Wallet,
    workflowIds: ['monthly_settlement'],
    scenarioIds: ['social_insurance'],
    toolIds: ['salary-tax', 'overtime-calc'],
    quickActions: [
      {
        label: '月度薪资结算',
        icon: Wallet,
        prompt: '帮我根据本月考勤结算派遣员工工资，列出应发工资、社保公积金、个税和实发工资',
      },
      {
        label: '加班费计算',
        icon: Clock,
        prompt:
          '分别计算工作日延时、休息日和法定节假日的加班费，说明各自的倍数，以及绩效奖金是否计入计算基数',
      },
      {
        label: '社保核算',
        icon: ShieldPlus,
        prompt: '按当地缴费基数上下限和比例，核算本月五险一金的单位和个人缴纳金额',
      },
      {
        label: '个税代扣',
        icon: Percent,
        prompt: '按累计预扣法计算本月应代扣的个人所得税，并计入专项附加扣除',
      },
    ],
  },
  compliance: {
    title: '合规检查',
    description: '派遣比例不超过 10%、三性岗位、同工同酬、合同合规，一次查清',
    icon: ShieldCheck,
    workflowIds: [],
    scenarioIds: ['contract_check', 'overtime_risk'],
    toolIds: ['dispatch-ratio', 'labor-compensation'],
    quickActions: [
      {
        label: '派遣比例检测',
        icon: Percent,
        prompt:
          '按劳动法规检查用工单位的派遣员工是否超过用工总量 10% 的法定上限，如已超标请给出整改方案',
      },
      {
        label: '审查派遣协议',
        icon: FileSearch,
        prompt:
          '帮我按劳动法规审查劳务派遣协议，检查必备条款是否齐全，以及退回、工伤和费用分担的约定有无风险',
      },
      {
        label: '三性岗位核查',
        icon: ListChecks,
        prompt:
          '按劳动法规核查各派遣岗位是否属于临时性、辅助性或替代性岗位，并列出应留存的证明材料',
      },
      {
        label: '同工同酬检查',
        icon: Equal,
        prompt:
          '按劳动法规对比派遣员工与用工单位同类岗位员工的报酬分配办法，找出不符合同工同酬要求之处',
      },
    ],
  },
  disputes: {
    title: '纠纷处理',
    description: '事实梳理 → 法律分析 → 赔偿计算 → 应对策略，三位专家接力完成',
    icon: Scale,
    workflowIds: ['dispute_resolution'],
    scenarioIds: ['dismiss'],
    toolIds: ['labor-compensation', 'litigation-fee'],
    quickActions: [
      {
        label: '辞退方案',
        icon: UserX,
        prompt: '帮我制定合法的辞退方案，比较各种解除方式的条件、程序、成本和风险',
      },
      {
        label: '赔偿计算',
        icon: Calculator,
        prompt:
          '根据员工的工作年限和月平均工资，分别计算 N、N+1 和 2N 的金额，并说明各自的适用情形',
      },
      {
        label: '仲裁应对',
        icon: Gavel,
        prompt: '员工已申请劳动仲裁，请分析各项仲裁请求，整理答辩要点和证据清单',
      },
      {
        label: '工伤处理',
        icon: BriefcaseMedical,
        prompt:
          '派遣员工在用工单位受伤，请说明工伤认定的时限和流程、待遇项目，以及派遣单位与用工单位各自的赔偿责任',
      },
    ],
  },
};
