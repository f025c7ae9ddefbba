/*
 * Fetches three analyses in turn, reads each with its schema and hands it on at once. An answer
 * that failed or lacks its analysis is replaced by a sample, and the returned notice tells the
 * user so.
 */
import { requestJson, type RequestOptions } from '#page/service/requests/request.ts';
import {
  anything,
  flag,
  isRecord,
  member,
  optional,
  type Schema,
} from '#page/service/requests/schema.ts';
import {
  bottleneck,
  chainHeatmap,
  contractRisk,
  type Bottleneck,
  type ChainHeatmap,
  type ContractRisk,
} from './records.ts';
import { SAMPLE_BOTTLENECK, SAMPLE_CHAIN_HEATMAP, SAMPLE_CONTRACT_RISK } from './samples.ts';

export interface Heatmaps {
  bottleneck?: Bottleneck;
  chain?: ChainHeatmap;
  contract?: ContractRisk;
}

// Each is undefined for an answer without its analysis.
function layersIn(body: unknown): Bottleneck | undefined {
  const read = bottleneck(body);
  return read.layers.length > 0 ? read : undefined;
}

function industriesIn(body: unknown): ChainHeatmap | undefined {
  // The heatmap may sit under `data` or at the top level; both are accepted.
  const payload = isRecord(body) && isRecord(body['data']) ? body['data'] : body;
  return isRecord(payload) && isRecord(payload['heatmap']) ? chainHeatmap(payload) : undefined;
}

const risksIn = optional(member(contractRisk, 'risk_heatmap'));

/** Asks for one analysis after the other and shows each as it comes. Answers what is to be said of invented ones. */
export async function loadHeatmaps(
  signal: AbortSignal,
  show: (part: Heatmaps) => void,
): Promise<string> {
  // Shared by the three calls of `ask`, so one notice speaks for the whole load.
  let notice = '';
  async function ask<Value>(
    address: string,
    schema: Schema<Value | undefined>,
    sample: Value,
    options?: RequestOptions,
  ): Promise<Value> {
    // A failed request becomes an undefined body and is then handled like an answer without its
    // analysis.
    const body = await requestJson(address, anything, { ...options, signal }).catch(
      () => undefined,
    );
    // The catch above swallows a cancellation too. Without this check a cancelled load would go on
    // and show samples.
    signal.throwIfAborted();
    const answer = schema(body);
    // The notice for samples overwrites, the one for demo data only fills an empty notice. So the
    // former wins, whichever comes first.
    if (answer === undefined) notice = '（示例数据 — 后端未连接）';
    else if (member(flag, 'is_demo')(body)) notice ||= '（演示数据）';
    return answer ?? sample;
  }

  show({ bottleneck: await ask('/api/invest/bottleneck/heatmap', layersIn, SAMPLE_BOTTLENECK) });
  show({ chain: await ask('/api/invest/chain/heatmap', industriesIn, SAMPLE_CHAIN_HEATMAP) });
  show({
    contract: await ask('/api/legal/ai/contract-review-parallel', risksIn, SAMPLE_CONTRACT_RISK, {
      body: { text: '' },
    }),
  });
  return notice;
}
