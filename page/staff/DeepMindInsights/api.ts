import { API_BASE } from '#page/service/address.ts';
import { requestJson } from '#page/service/requests/request.ts';
import { anything, isRecord } from '#page/service/requests/schema.ts';
import { maturity, policy, schedule, TURNS, volatility, type Insights } from './records.ts';

const ENVIRONMENTS = ['default', 'development', 'production'];

/**
 * The experiment server listens on port 9000 of this machine. The page's policy lets requests go there
 * in development, and where the service itself has that address; elsewhere none is sent.
 */
function experimentOrigin(): string | undefined {
  if (/^http:\/\/(localhost|127\.0\.0\.1):9000$/.test(API_BASE)) return API_BASE;
  return import.meta.env.DEV ? 'http://localhost:9000' : undefined;
}

const has = (answer: unknown, key: string) => isRecord(answer) && Boolean(answer[key]);

/** Shows each answer as it comes; what fails stays as it was. Answers whether the schedules are live. */
export async function loadInsights(
  signal: AbortSignal,
  show: (part: Partial<Insights>) => void,
): Promise<boolean> {
  const origin = experimentOrigin();
  if (!origin) return false;
  const fetchExperimentJson = (path: string): Promise<unknown> =>
    requestJson(`${origin}/api/deepmind${path}`, anything, { anonymous: true, signal }).catch(
      () => undefined,
    );

  const curves = await Promise.all(
    ENVIRONMENTS.map((env) => fetchExperimentJson(`/scheduler/${env}?turns=${TURNS}`)),
  );
  const live = curves.every(isRecord);
  if (live)
    show({
      schedules: Object.fromEntries(ENVIRONMENTS.map((env, at) => [env, schedule(curves[at])])),
    });

  const experts = await fetchExperimentJson('/volatility/finance?period=90');
  if (has(experts, 'expert_volatility')) show({ volatility: volatility(experts) });
  const dimensions = await fetchExperimentJson('/env-policy');
  if (dimensions) show({ policy: policy(dimensions) });
  const warmup = await fetchExperimentJson('/maturity/finance');
  if (has(warmup, 'warmup_curve')) show({ maturity: maturity(warmup) });
  return live;
}
