export const LAW_DATABASE = 'https://flk.npc.gov.cn/';
export const SUPREME_COURT = 'https://www.court.gov.cn/';

/** A source that the service itself reads again after so many days. */
export const centralSource = (id: string, label: string, refresh_days: number, url: string) => ({
  id,
  label,
  url,
  refresh_days,
});
