import { errorStatusOf } from '#page/service/errors.ts';
import { requestJson } from '#page/service/requests/request.ts';
import { list, number, optional, record, text, type Infer } from '#page/service/requests/schema.ts';

const recommendation = record({
  id: text,
  name: text,
  tagline: text,
  /** From 0 to 1. */
  confidence: number,
  match_reasons: optional(list(text)),
  ai_team_summary: optional(list(text)),
  top_scenario: optional(record({ question: text })),
  /** "#" and six hexadecimal digits. */
  color: optional(text),
});

/** A solution that fits what the user said, in the service's words. */
export type IntakeRecommendation = Infer<typeof recommendation>;

export interface IntakeMatch {
  query: string;
  recommendations: IntakeRecommendation[];
  /** What to tell the user when the service could not be asked. */
  failure?: string;
}

/** Asks the service which solutions fit. */
export async function matchIntake(query: string): Promise<IntakeMatch> {
  try {
    const recommendations = await requestJson(
      '/api/v1/solutions/intake',
      list(recommendation, 'recommendations'),
      { body: { query, limit: 3 }, timeoutMs: 60_000 },
    );
    return { query, recommendations };
  } catch (error) {
    const what = errorStatusOf(error) ? '匹配服务暂时不可用' : '网络连接失败';
    return {
      query,
      recommendations: [],
      failure: `${what}，请从下方浏览全部方案`,
    };
  }
}
