import { queryOptions } from '#page/service/queries/query.ts';
import { getSolution } from '#page/solutions/index.ts';

export interface DataSourceItem {
  id: string;
  label: string;
  type: 'central' | 'app' | 'file';
  status: 'ready' | 'missing' | 'unchecked';
  url?: string;
  appName?: string;
  detail: string;
}

/** The detection has Latin names, and knows only these of the recommended applications. */
const DETECTED_AS: Record<string, string> = {
  千牛: 'QianNiu',
  东方财富: 'EastMoney',
  同花顺: 'THS_iFinD',
};

async function installedApps(): Promise<string[]> {
  try {
    const detected = (await globalThis.zideverBridge?.localApp.detect()) ?? [];
    return detected.filter(({ available }) => available).map(({ name }) => name);
  } catch {
    // The rest of the list is of use all the same.
    return [];
  }
}

async function buildChecklist(solutionId: string | null): Promise<DataSourceItem[]> {
  const sources = getSolution(solutionId ?? '')?.dataSources;
  if (!sources) return [];
  const installed = await installedApps();
  return [
    ...sources.central.map(({ refresh_days, ...source }): DataSourceItem => ({
      ...source,
      type: 'central',
      status: 'ready',
      detail: `自动跟踪 · 刷新周期 ${refresh_days} 天`,
    })),
    ...sources.apps.map((app): DataSourceItem =>
      installed.includes(DETECTED_AS[app.appName] ?? app.appName)
        ? { ...app, type: 'app', status: 'ready', detail: '已安装' }
        : { ...app, type: 'app', status: 'missing', detail: '未检测到，建议安装' },
    ),
    ...sources.files.map(({ fileTypes, ...kind }): DataSourceItem => ({
      ...kind,
      type: 'file',
      status: 'unchecked',
      detail: `支持 ${fileTypes.join('/')} 格式`,
    })),
  ];
}

export const checklistQuery = (solutionId: string | null) =>
  queryOptions({
    queryKey: ['data-sources', solutionId],
    queryFn: () => buildChecklist(solutionId),
  });
