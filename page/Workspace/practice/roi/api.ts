/*
 * Loads the ROI figures and turns each outcome, failures included, into a view the panel can draw.
 * The user's own figures are asked for first, and staff without them get the dashboard's. A
 * refusal keeps the figures from the last load, while a lost connection replaces them with a
 * message.
 */
import { errorStatusOf, failureText } from '#page/service/errors.ts';
import { queryOptions } from '#page/service/queries/query.ts';
import { requestJson } from '#page/service/requests/request.ts';
import { anything, flag, isRecord, record } from '#page/service/requests/schema.ts';
import { parseEntrepreneurRoi, type EntrepreneurRoi } from '../../shared/savings-records.ts';

/**
 * An empty object is a valid view too: nothing to show and nothing wrong.
 */
interface RoiView {
  figures?: EntrepreneurRoi;
  demo?: boolean;
  /** Why there is nothing newer to show. */
  failure?: string;
}

const reply = record({ success: flag, data: anything, demo: flag });

interface Answer {
  success: boolean;
  data?: unknown;
  demo?: boolean;
  fault?: string;
}

/** A refusal is an answer here: it is how the service says that it has no figures for this user. */
async function ask(address: string, signal: AbortSignal): Promise<Answer> {
  try {
    return await requestJson(address, reply, { signal, allowUnsuccessful: true });
  } catch (error) {
    const status = errorStatusOf(error);
    // Without a status no reply came, so the error goes on to the catch in `queryFn`.
    if (status === undefined) throw error;
    const isFault = status === 401 || status >= 500;
    // A 403 gives a plain `success: false`; a 401 or 500 also carries the reason.
    return { success: false, ...(isFault && { fault: failureText(error) }) };
  }
}

function ownFigures(data: unknown): EntrepreneurRoi {
  const { revenue, cost, profit, roi_percent, period } = isRecord(data) ? data : {};
  // The personal reply uses shorter field names and passes on no roles, hence no breakdown for own
  // figures.
  return parseEntrepreneurRoi({
    total_revenue: revenue,
    total_cost: cost,
    total_profit: profit,
    overall_roi: roi_percent,
    period,
  });
}

/** The user's own figures; for staff who have none, those of all users. */
export const roiQuery = (staff: boolean) =>
  queryOptions({
    queryKey: ['roi', staff],
    queryFn: async ({ signal, client, queryKey }): Promise<RoiView> => {
      try {
        const own = await ask('/api/v1/admin/entrepreneur-roi/my', signal);
        const answer =
          !own.success && staff
            ? await ask('/api/v1/admin/entrepreneur-roi/dashboard', signal)
            : own;
        if (answer.success) {
          // The parser follows whose answer it is, as the two replies differ in shape.
          const figures = own.success ? ownFigures(own.data) : parseEntrepreneurRoi(answer.data);
          return { figures, demo: answer.demo ?? false };
        }
        // This run has not returned yet, so the cache still holds the previous view.
        const before = client.getQueryData<RoiView>(queryKey);
        if (before?.figures) {
          const reason = answer.fault ? `（${answer.fault}）` : '';
          return { ...before, failure: `刷新失败${reason}，以下为上次加载的数据` };
        }
        return answer.fault ? { failure: `ROI 数据加载失败：${answer.fault}` } : {};
      } catch (error) {
        return { failure: `ROI 数据加载失败：${failureText(error)}` };
      }
    },
  });
