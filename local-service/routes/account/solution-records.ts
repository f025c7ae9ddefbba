/*
 * Builds the storage for one kind of record, divided by solution within each account. `list` and
 * `add` take what they need from the request, and `records` is handed out too, for finding and
 * removing by id.
 */
import { accountMap, accountRecords, newId } from '#local-service/core/records.ts';
import { HttpError, textOf, type ApiRequest } from '#local-service/http/routes.ts';

interface SolutionRecord {
  id: string;
  title: string;
  createdAt: string;
  source: string;
  solutionId: string;
}

/** An account's records that each belong to a solution. A solution gets its examples when it is first listed. */
export function solutionRecords<Own extends object>(
  name: string,
  missing: string,
  examples: () => (Own & Pick<SolutionRecord, 'title' | 'createdAt'>)[],
) {
  const records = accountRecords<Own & SolutionRecord>(name, { key: 'id', missing });
  // Kept apart from the records, so that examples which were deleted don't come back with the next
  // list.
  const seeded = accountMap<true>(`${name}-seeded`);

  function list(request: ApiRequest) {
    const solutionId = request.query.get('solution_id') ?? '';
    const { all } = records(request);
    if (!seeded(request)[solutionId]) {
      seeded(request)[solutionId] = true;
      // Pushed straight into `all`, which must therefore be the kept array. Each solution gets new
      // ids, as the same examples are added for several.
      all.push(
        ...examples().map((one) => ({ ...one, id: newId(name), source: '演示数据', solutionId })),
      );
    }
    const limit = Number(request.query.get('limit') ?? 200);
    // Filtered before it is cut, so the limit counts this solution's records only.
    return all.filter((one) => one.solutionId === solutionId).slice(0, limit);
  }

  function add(request: ApiRequest, own: Own) {
    const title = textOf(request.body.title).trim();
    // Spaces alone are no title.
    if (!title) throw new HttpError(422, '标题不能为空');
    return records(request).add({
      ...own,
      id: newId(name),
      title,
      createdAt: new Date().toISOString(),
      source: 'manual',
      solutionId: textOf(request.body.solution_id),
    });
  }

  return { records, list, add };
}
