import { ServiceError } from '#page/service/errors.ts';
import { askService } from '#page/service/request.ts';

/** A solution that fits what the user said, in the service's words. */
export interface IntakeRecommendation {
  id: string;
  name: string;
  tagline: string;
  /** From 0 to 1. */
  confidence: number;
  match_reasons?: string[];
  ai_team_summary?: string[];
  top_scenario?: { question: string };
  /** "#" and six hexadecimal digits. */
  color?: string;
}

export interface IntakeMatch {
  query: string;
  recommendations: IntakeRecommendation[];
  /** What to tell the user when the service could not be asked. */
  failure?: string;
}

const TIMEOUT_MS = 10_000;

/** Asks the service which solutions fit. */
export async function matchIntake(query: string, signal: AbortSignal): Promise<IntakeMatch> {
  try {
    const { recommendations } = await askService<{ recommendations?: IntakeRecommendation[] }>(
      '/api/v1/solutions/intake',
      { body: { query, limit: 3 }, signal, timeoutMs: TIMEOUT_MS },
    );
    return { query, recommendations: recommendations ?? [] };
  } catch (error) {
    const what = error instanceof ServiceError ? '匹配服务暂时不可用' : '网络连接失败';
    return {
      query,
      recommendations: [],
      failure: `${what}，请从下方浏览全部方案`,
    };
  }
}
