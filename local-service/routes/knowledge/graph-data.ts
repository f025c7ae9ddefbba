/** An invented market: five industries with their companies, and who depends on whom. */

export interface GraphNode {
  /**
   * Same as the label, and the key in the map, so a label must be unique across all types.
   */
  id: string;
  label: string;
  type: 'company' | 'industry' | 'sector' | 'concept' | 'policy' | 'index';
  /**
   * Position of the industry in the fields list, from 0.
   */
  community: number;
  community_label: string;
  /**
   * Number of edges that start or end here; link keeps it up to date.
   */
  degree: number;
  /**
   * Set for companies only, as is the sector.
   */
  ticker?: string;
  sector?: string;
}

/**
 * Both ends are node ids. The direction carries meaning: the source supplies, serves or belongs to
 * the target.
 */
interface GraphEdge {
  source: string;
  target: string;
  relation: string;
}

interface Field {
  industry: string;
  /** Sector → its companies. */
  sectors: Record<string, string[]>;
  concepts: string[];
  policy: string;
}

/**
 * The order decides the community numbers, so moving an industry changes its address under
 * /api/graph/community.
 */
const fields: Field[] = [
  {
    industry: '新能源汽车',
    sectors: {
      动力电池: ['示例锂能', '远岚电池', '海桥材料'],
      整车: ['示例汽车', '北辰电动'],
      热管理: ['暖川科技'],
    },
    concepts: ['固态电池', '快充'],
    policy: '购置税减免',
  },
  {
    industry: '半导体',
    sectors: {
      晶圆制造: ['示例晶圆', '川汇半导体'],
      设备: ['精栎设备', '示例光学'],
      封装测试: ['合越封测'],
    },
    concepts: ['先进封装', '国产替代'],
    policy: '集成电路税收优惠',
  },
  {
    industry: '创新药',
    sectors: {
      生物药: ['示例生物', '明栖医药'],
      研发外包: ['桥石研究', '示例临床'],
      原料药: ['泽安化工'],
    },
    concepts: ['出海授权', '减重药物'],
    policy: '医保目录谈判',
  },
  {
    industry: '工业自动化',
    sectors: {
      机器人: ['示例机器人', '拓衡智造'],
      减速器: ['谷枢传动'],
      控制系统: ['示例控制', '弈数软件'],
    },
    concepts: ['人形机器人', '设备更新'],
    policy: '设备更新贴息',
  },
  {
    industry: '品牌消费',
    sectors: {
      食品饮料: ['示例饮品', '禾间食品'],
      运动户外: ['示例户外', '跃野服饰'],
      宠物: ['毛团宠物'],
    },
    concepts: ['即时零售', '银发经济'],
    policy: '以旧换新补贴',
  },
];

/** Between companies, often across industries. */
const deals = `海桥材料 供应 示例锂能, 示例锂能 供应 示例汽车, 远岚电池 供应 北辰电动, 暖川科技 供应 示例汽车,
示例晶圆 供应 示例汽车, 精栎设备 供应 示例晶圆, 示例光学 供应 精栎设备, 合越封测 供应 弈数软件, 川汇半导体 竞争 示例晶圆,
泽安化工 供应 示例生物, 桥石研究 服务 明栖医药, 示例临床 服务 示例生物, 谷枢传动 供应 示例机器人, 示例控制 供应 拓衡智造,
示例机器人 供应 示例锂能, 拓衡智造 供应 示例饮品, 禾间食品 竞争 示例饮品, 示例户外 竞争 跃野服饰, 示例晶圆 供应 示例控制`;

const nodes = new Map<string, GraphNode>();
const edges: GraphEdge[] = [];

/**
 * Both nodes must have been added before; an unknown name throws here, while the module loads.
 */
function link(source: string, relation: string, target: string): void {
  edges.push({ source, relation, target });
  for (const id of [source, target]) nodes.get(id)!.degree++;
}

for (const [community, { industry, sectors, concepts, policy }] of fields.entries()) {
  // Adding a label twice would replace the first node and start its degree at 0 again.
  const add = (type: GraphNode['type'], label: string, more: Partial<GraphNode> = {}) =>
    nodes.set(label, {
      id: label,
      label,
      type,
      community,
      community_label: industry,
      degree: 0,
      ...more,
    });
  add('industry', industry);
  add('index', `${industry}指数`);
  link(`${industry}指数`, '跟踪', industry);
  add('policy', policy);
  link(policy, '影响', industry);
  for (const concept of concepts) {
    add('concept', concept);
    link(concept, '带动', industry);
  }
  for (const [sector, companies] of Object.entries(sectors)) {
    add('sector', sector);
    link(sector, '属于', industry);
    for (const company of companies) {
      // The number is the count of nodes before this one. The first company follows its industry,
      // index, policy, two concepts and a sector, so it is DEMO006. Numbers have gaps between
      // sectors and shift when earlier data changes.
      add('company', company, { ticker: `DEMO${String(nodes.size).padStart(3, '0')}`, sector });
      link(company, '属于', sector);
    }
  }
}
// Runs after the loop because a deal may join companies of different industries. Trimming removes
// the line breaks after the commas; a deal is three words with single spaces between them.
for (const deal of deals.split(',')) {
  const [source = '', relation = '', target = ''] = deal.trim().split(' ');
  link(source, relation, target);
}

/**
 * Built last, when the degrees are final.
 */
export const graph = {
  nodes: [...nodes.values()],
  edges,
  industries: fields.map(({ industry }) => industry),
};
