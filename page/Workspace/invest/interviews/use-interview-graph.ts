/*
 * Runs the interview panel: finding sources, generating a graph, and asking for stock candidates
 * or evidence about that graph. The form, trail, candidates and evidence are kept under session
 * keys, while the error line is local to the mounted panel. Each request for a graph raises a
 * module-wide counter, and follow-up answers are stored only if the counter has not moved since
 * they were asked for. A graph therefore has to be generated before the follow-up searches have
 * anything to send.
 */
import { useState } from 'react';
import { failureText } from '#page/service/errors.ts';
import { useKept, useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { useMutation } from '#page/service/queries/query.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { useLastLoaded } from '../client/loading.ts';
import { discoverSources, generateGraph, requestStockCandidates, searchEvidence } from './api.ts';
import type {
  DiscoveredSource,
  EvidenceDiscoveryResult,
  InterviewGraphNode,
  InterviewStockCandidate,
} from './records.ts';
import { FIRST_FORM, seedTypeOfNode } from './seeds.ts';

export type InterviewGraph = ReturnType<typeof useInterviewGraph>;

/** How many graphs were begun. What is asked about one may be answered after the panel was left and opened again. */
let generations = 0;

/** All that the panel holds and does. */
export function useInterviewGraph() {
  const form = useKeptForm('interviews', FIRST_FORM);
  // One line shared by all four requests: starting any of them clears it, and the latest failure
  // fills it.
  const [error, setError] = useState('');
  /** The names of the nodes last expanded, oldest first. */
  const [trail, setTrail] = useKept<string[]>('interviews/trail', []);
  const [candidates, setCandidates] = useKept<InterviewStockCandidate[] | undefined>(
    'interviews/candidates',
    undefined,
  );
  const [evidence, setEvidence] = useKept<EvidenceDiscoveryResult | undefined>(
    'interviews/evidence',
    undefined,
  );

  // Handlers common to the four mutations. The number returned by onMutate comes back as the third
  // argument of onSuccess, which is how keepIfCurrent learns which graph a question belonged to.
  const reporting = (failed: string) => ({
    onMutate: () => {
      setError('');
      return generations;
    },
    onError: (failure: Error) => {
      setError(failureText(failure, failed));
      addToast(failureText(failure, failed), 'error');
    },
  });

  const discovery = useKeptMutation('interviews/sources', {
    mutationFn: discoverSources,
    ...reporting('访谈信源发现失败'),
    onSuccess: () => addToast('已生成候选信源名单。', 'success'),
  });
  const generation = useKeptMutation('interviews/graph', {
    mutationFn: (seed: typeof FIRST_FORM) => {
      // Counted at the start rather than on success, so answers about the earlier graph are
      // already refused while the new one is being made.
      generations += 1;
      return generateGraph(seed);
    },
    ...reporting('访谈图谱生成失败'),
    onSuccess: () => {
      // Candidates and evidence describe the previous graph. With candidates cleared, the panel
      // falls back to the stock_candidates that came with the new one.
      setCandidates(undefined);
      setEvidence(undefined);
      addToast('访谈图谱情报已生成。', 'success');
    },
  });

  /** An answer about a graph that has since been replaced is dropped. */
  const keepIfCurrent =
    <Answer>(keep: (answer: Answer) => void, done: string) =>
    (answer: Answer, _: unknown, askedIn: unknown) => {
      // Asked when the count was 3 and answered after a fourth graph was begun, 3 !== 4, so the
      // answer is neither stored nor announced.
      if (askedIn !== generations) return;
      keep(answer);
      addToast(done, 'success');
    };
  const candidateSearch = useMutation({
    mutationFn: (asSent: unknown) => requestStockCandidates(asSent, form.values),
    ...reporting('选股线索生成失败'),
    onSuccess: keepIfCurrent<InterviewStockCandidate[]>(setCandidates, '已生成相关股票候选。'),
  });
  const evidenceSearch = useMutation({
    mutationFn: searchEvidence,
    ...reporting('证据搜索失败'),
    onSuccess: keepIfCurrent<EvidenceDiscoveryResult>(setEvidence, '已生成证据搜索任务。'),
  });

  const [sources = []] = useLastLoaded(discovery.data);
  const [lastSeed] = useLastLoaded(generation.data?.seed);
  // asSent comes with the graph and is handed back unchanged in both follow-up requests.
  const { graph, asSent } = generation.data ?? {};

  return {
    form,
    error,
    trail,
    sources,
    lastSeed,
    graph,
    evidence,
    candidates: candidates ?? graph?.stock_candidates ?? [],
    discovering: discovery.isPending,
    generating: generation.isPending,
    findingCandidates: candidateSearch.isPending,
    searchingEvidence: evidenceSearch.isPending,

    discoverSources: () => discovery.mutate(form.values),
    requestStockCandidates: () => candidateSearch.mutate(asSent),
    searchEvidence: () => evidenceSearch.mutate(asSent),
    buildGraph: () => {
      // A graph built from the form starts a new path, so the names of earlier expansions go.
      setTrail([]);
      generation.mutate(form.values);
    },
    expandNode: (node: InterviewGraphNode) => {
      const name = node.node_name.trim();
      const seed = {
        ...form.values,
        seed_type: seedTypeOfNode(node.node_type),
        seed_value: name,
        source_url: node.source_url,
      };
      // The same seed goes to the form and to the mutation, because form.values in this render
      // still holds the old values.
      form.setValues(seed);
      // Keeps the last six names: expanding a seventh node drops the oldest.
      setTrail([...trail, name].slice(-6));
      generation.mutate(seed, {
        onSuccess: () => addToast(`已沿「${name}」展开二跳图谱。`, 'success'),
      });
    },
    applyDiscoveredSource: (source: DiscoveredSource) => {
      // Empty strings fall through as well: without a suggested seed the source's name is used,
      // then its host or author. Nothing is generated until the user asks for it.
      form.setValues({
        ...form.values,
        seed_type: source.suggested_seed_type || 'source',
        seed_value: source.suggested_seed || source.source_name || source.host_or_author,
        source_url: source.url,
      });
      addToast('已填入候选信源，可继续生成图谱。', 'success');
    },
  };
}
