/*
 * Draws the records of the interview graph as cards, from nodes and edges to evidence, signals and
 * stock candidates. The cards share small parts: Box is the frame, Line and Tags vanish when they
 * have nothing to show, and Relation heads the two records that link a "from" to a "to". Texts may
 * be empty, so headings have fallbacks. No card holds state: expanding a node calls back to the
 * parent, and the stock card hands its stock to WorkspaceNavStore.
 */
import type { ReactNode } from 'react';
import { webAddress } from '#page/service/requests/schema.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Remark } from '#page/ui/data/Remark.tsx';
import { TitleLine } from '#page/ui/layout/TitleLine.tsx';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import { candidateMarketCode, isWorkflowMarket } from './markets.ts';
import type {
  EvidencePage,
  EvidenceSearchTask,
  InterviewGraphEdge,
  InterviewGraphNode,
  InterviewSignal,
  InterviewStockCandidate,
  ValueChainPosition,
  VerificationItem,
} from './records.ts';

const VALUE_CHAIN_LAYER_LABELS = {
  energy: '能源',
  solar: '光伏',
  battery_storage: '储能/电池',
  grid: '电网/消纳',
  ev: '电动车',
  chip: '芯片',
  infrastructure: '基础设施',
  data: '数据',
  model: '模型',
  application: '应用',
  regulatory: '监管',
};

const NODE_TYPES = {
  person: '人物',
  guest: '嘉宾',
  source: '信源',
  host_or_author: '主持人/作者',
  company: '公司',
  organization: '机构',
  episode: '单期访谈',
  topic: '主题',
};

/**
 * An id without a label is shown as it came: "chip" gives "芯片", "other" gives "other". An empty id
 * gives an empty text, which the callers replace or filter out.
 */
const layerLabel = (id: string, otherwise = id) =>
  lookUp(VALUE_CHAIN_LAYER_LABELS, id) ?? otherwise;

/**
 * The article is a column of full height, which lets StockCandidateCard push its button to the
 * bottom with mt-auto.
 */
function Box({ children }: { children: ReactNode }) {
  return (
    <Card>
      <article className="flex h-full flex-col gap-1">{children}</article>
    </Card>
  );
}

/** A small line; nothing without a text. */
function Line({ label, text }: { label?: string; text: string | undefined }) {
  return text ? (
    <p className="text-caption text-muted">
      {label}
      {text}
    </p>
  ) : null;
}

/**
 * Empty texts are filtered out first. With none left the div has no children, and empty:hidden
 * takes it out of the layout.
 */
function Tags({ texts }: { texts: string[] }) {
  return (
    <div className="flex flex-wrap gap-1.5 empty:hidden">
      {texts.filter(Boolean).map((text, index) => (
        <Badge key={index}>{text}</Badge>
      ))}
    </div>
  );
}

/**
 * Edges and search tasks both carry these fields, so they share the heading. relation_label wins
 * over the plain relation.
 */
function Relation({ of }: { of: InterviewGraphEdge | EvidenceSearchTask }) {
  return (
    <h3 className="flex flex-wrap items-center gap-x-2 font-strong">
      <span>{of.from || '起点'}</span>
      <Badge tone="info">{of.relation_label || of.relation || '关系'}</Badge>
      <span>{of.to || '终点'}</span>
    </h3>
  );
}

/**
 * A node with a blank name cannot be expanded, since the name becomes the next seed.
 */
export function InterviewNodeCard({
  node,
  onExpand,
}: {
  node: InterviewGraphNode;
  onExpand: () => void;
}) {
  const layer = node.value_chain_layer;
  // The type is matched in lower case, so "Guest" gives "嘉宾"; an unknown type keeps its own
  // spelling.
  const type = lookUp(NODE_TYPES, node.node_type.toLowerCase()) ?? node.node_type;
  return (
    <Box>
      <div className="flex items-start justify-between gap-3">
        <div className="min-w-0">
          <h3 className="font-strong">{node.node_name || '未命名节点'}</h3>
          <Line text={[type || '节点', node.organization].filter(Boolean).join(' · ')} />
        </div>
        <Button size="small" disabled={!node.node_name.trim()} onClick={onExpand}>
          展开
        </Button>
      </div>
      <Remark lines={2} text={node.why_relevant || '可沿此线索继续扩展访谈网络。'} />
      <Line text={[layerLabel(layer), node.value_chain_position].filter(Boolean).join(' · ')} />
    </Box>
  );
}

export function InterviewEdgeCard({ edge }: { edge: InterviewGraphEdge }) {
  // Just the first source is used. It is undefined when the edge has none, hence the optional
  // chaining below.
  const [source] = edge.evidence_sources;
  return (
    <Box>
      <Relation of={edge} />
      <Line label="证据源：" text={source?.source_name} />
      <Line label="验证：" text={edge.verification_metric || source?.verification_hint} />
    </Box>
  );
}

export function ValueChainPositionCard({ position }: { position: ValueChainPosition }) {
  // The title tries the known label, then layer_label, then the raw id, then a general name. A
  // count of 0 is still printed; undefined is not.
  const { value_chain_layer: layer, relation_count: count } = position;
  return (
    <Box>
      <h3 className="font-strong">
        {layerLabel(layer, position.layer_label || layer) || '产业链位置'}
      </h3>
      {count !== undefined && <Line text={`${count} 条关系支撑`} />}
      <Remark text={position.position_summary} />
      <Line label="节点：" text={position.nodes.slice(0, 4).join('、')} />
      <Tags texts={position.listed_company_links.slice(0, 6)} />
    </Box>
  );
}

/**
 * A search URL that webAddress turns down is printed as text instead of a link. Links are numbered
 * by their position in the list, so after a plain first entry the second still reads "打开搜索 2".
 */
export function EvidenceSearchTaskCard({ task }: { task: EvidenceSearchTask }) {
  return (
    <Box>
      <Relation of={task} />
      {task.queries.slice(0, 3).map((query, index) => (
        <Remark key={index} text={query} />
      ))}
      <div className="flex flex-wrap gap-x-3 empty:hidden">
        {task.search_urls.slice(0, 2).map((url, index) =>
          webAddress(url) ? (
            <TextLink key={index} alone href={url}>
              打开搜索 {index + 1}
            </TextLink>
          ) : (
            <Line key={index} text={url} />
          ),
        )}
      </div>
      <Line label="验证：" text={task.verification_metric} />
    </Box>
  );
}

/**
 * The badge follows ok while the warning text follows error, so neither implies the other here.
 */
export function EvidencePageCard({ page }: { page: EvidencePage }) {
  return (
    <Box>
      <TitleLine title={page.title || page.url || '证据页面'}>
        <Badge tone={page.ok ? 'good' : 'warn'}>{page.ok ? '已抓取' : '失败'}</Badge>
      </TitleLine>
      <Line text={page.url} />
      <Remark text={page.description} />
      <Remark lines={4} text={page.excerpt} />
      {page.error && <p className="text-warn">{page.error}</p>}
    </Box>
  );
}

export function InterviewSignalCard({
  signal,
  plan,
}: {
  signal: InterviewSignal;
  plan: VerificationItem[];
}) {
  // The first condition keeps a signal without an id from matching a plan item without one, as two
  // empty strings are equal.
  const check = plan.find(({ signal_id }) => signal_id && signal_id === signal.signal_id);
  return (
    <Box>
      <Tags
        texts={[
          layerLabel(signal.value_chain_layer) || '未分层',
          signal.signal_grade,
          signal.consensus_status,
        ]}
      />
      <h3 className="font-strong">{signal.core_claim || '访谈信号'}</h3>
      <Remark text={signal.investment_implication} />
      {check && (
        <Line
          label="验证："
          text={check.verification_metric || check.pass_condition || '待补充指标'}
        />
      )}
    </Box>
  );
}

export function StockCandidateCard({ candidate }: { candidate: InterviewStockCandidate }) {
  const { market, relevance_score: score } = candidate;
  // The store gets the trimmed ticker; if nothing is left after trimming, the button is disabled.
  const ticker = candidate.ticker.trim();
  const name = candidate.company_name || ticker;
  // This check has to guard candidateMarketCode, which answers 'A' for any text it does not
  // recognise: "AUSTRALIA" would be opened as a mainland stock. The disabled button keeps
  // researchCandidate from running for such a market.
  const supported = isWorkflowMarket(market);
  const researchCandidate = () =>
    WorkspaceNavStore.getState().selectStockAndResearch({
      ticker,
      name,
      market: candidateMarketCode(market),
    });
  return (
    <Box>
      <TitleLine title={name || '候选公司'}>
        {score !== undefined && <Badge>{score}</Badge>}
      </TitleLine>
      <Line text={`${ticker || '待补 ticker'} · ${market || 'market'}`} />
      <Remark lines={3} text={candidate.rationale} />
      <Tags texts={candidate.related_layers.map((id) => layerLabel(id))} />
      <div className="mt-auto pt-2">
        <Button size="small" disabled={!ticker || !supported} onClick={researchCandidate}>
          {supported ? '进入投研工作流' : '暂不支持该市场工作流'}
        </Button>
      </div>
    </Box>
  );
}
