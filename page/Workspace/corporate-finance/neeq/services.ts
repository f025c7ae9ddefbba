import { ArrowUpRight, ClipboardCheck, FileText, MessagesSquare, TrendingUp } from 'lucide-react';
import { BseReadinessAssessment } from './BseReadinessAssessment.tsx';
import { NeeqAnnualReportGuide } from './NeeqAnnualReportGuide.tsx';
import { NeeqInnovationScore } from './NeeqInnovationScore.tsx';
import { NeeqListingAssessment } from './NeeqListingAssessment.tsx';
import { NeeqTaxAdvisory } from './NeeqTaxAdvisory.tsx';

/** `title` stands in the menu, `heading` above the opened service. */
export const NEEQ_SERVICES = [
  {
    id: 'listing',
    title: '挂牌条件评估',
    description: '基础层 / 创新层资格核查 + AI 整改建议',
    heading: '挂牌条件评估（基础层 / 创新层）',
    icon: ClipboardCheck,
    colour: 'text-info',
    View: NeeqListingAssessment,
  },
  {
    id: 'innovation',
    title: '创新层评分',
    description: '盈利型 / 成长型 / 市值型三套标准核算',
    heading: '创新层升层 / 维持评分',
    icon: TrendingUp,
    colour: 'text-violet',
    View: NeeqInnovationScore,
  },
  {
    id: 'bse',
    title: '北交所转板评估',
    description: '四套财务标准 + 准备度打分 + 行动计划',
    heading: '北交所转板准备度评估',
    icon: ArrowUpRight,
    colour: 'text-orange',
    View: BseReadinessAssessment,
  },
  {
    id: 'annual',
    title: '年报编制指引',
    description: 'AI 生成基础层 / 创新层年报合规检查清单',
    heading: '年报编制指引',
    icon: FileText,
    colour: 'text-cyan',
    View: NeeqAnnualReportGuide,
  },
  {
    id: 'advisory',
    title: '财税专项问答',
    description: '股权融资税务 / 分红 / 股权激励 / 关联交易',
    heading: '新三板财税专项问答',
    icon: MessagesSquare,
    colour: 'text-good',
    View: NeeqTaxAdvisory,
  },
];
