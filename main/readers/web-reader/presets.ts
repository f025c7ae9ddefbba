/*
 * Holds the named pages that can be read by key, and decides which sites may be read with the
 * user's sign-ins. Both answers rest on one table: `isKnownSite` accepts the host of every entry,
 * public listings included. Adding a preset therefore also lets any request that asks for the main
 * session use it on that host.
 */
import type { PresetSourceInfo, WebReadRequest } from '#bridge/records/web-reader.ts';

/**
 * Links are always gathered. Without `waitFor` the reader pauses for a fixed time instead of
 * looking for an element.
 */
const listing = (url: string, selector: string, waitFor?: string): WebReadRequest[] => [
  { url, selector, waitFor, extractLinks: true },
];
/**
 * The sign-ins are used because the address is in the table below, which makes its host a known
 * one; the flag alone would not be enough.
 */
const sellerPage = (url: string, selector: string): WebReadRequest[] => [
  { url, selector, useMainSession: true, extractTables: true },
];

/** The pages that the professional solutions follow. */
export const PRESET_SOURCES: Record<string, WebReadRequest[]> = {
  law_npc: listing('https://flk.npc.gov.cn/', '.law-list', '.law-list'),
  tax_chinatax: listing(
    'https://www.chinatax.gov.cn/chinatax/n810341/n810755/index.html',
    '.zcfg_list, .list_box',
  ),
  finance_mof: listing('https://kjs.mof.gov.cn/zhengcefabu/', '.list_box, .TRS_Editor'),
  court_spc: listing('https://www.court.gov.cn/fabu/gengduo/16.html', '.news_list, .list'),
  hr_mohrss: listing('https://www.mohrss.gov.cn/xxgk2020/fdzdgknr/zcfg/', '.list-box, .listBox'),
  cost_mohurd: listing('https://www.mohurd.gov.cn/gongkai/zc/wjk/index.html', '.news-list, .list'),
  medical_nhsa: listing('https://www.nhsa.gov.cn/col/col104/index.html', '.list_box, .ewb-list'),
  ecom_taobao_rules: listing(
    'https://rulechannel.taobao.com/',
    '.rule-list, .J_RuleList, .content',
  ),
  ecom_douyin_rules: listing(
    'https://school.jinritemai.com/doudian/web/rules',
    '.article-list, .content, main',
  ),
  ecom_jd_rules: listing('https://rule.jd.com/rule/list.action', '.rule-list, .list, .content'),
  ecom_pdd_rules: listing('https://mms.pinduoduo.com/other/rule', '.rule-list, .content'),
  ecom_douyin_seller_violations: sellerPage(
    'https://fxg.jinritemai.com/ffa/grs/penalty',
    '.penalty-list, .record-list, main',
  ),
  ecom_douyin_seller_products: sellerPage(
    'https://fxg.jinritemai.com/ffa/g/list',
    '.product-list, .goods-list, main',
  ),
  ecom_taobao_seller_dashboard: sellerPage(
    'https://myseller.taobao.com/home.htm',
    '.dashboard, .data-panel, main',
  ),
  invest_csrc: listing(
    'http://www.csrc.gov.cn/csrc/c101954/zfxxgk_zdgk.shtml',
    '.commonlist, .list_box, .content',
  ),
  invest_sse: listing(
    'http://www.sse.com.cn/disclosure/listedinfo/announcement/',
    '.sse_list_1, .content',
  ),
  invest_szse: listing(
    'http://www.szse.cn/disclosure/listed/notice/index.html',
    '.commonlist, .content',
  ),
};

/**
 * Callers learn the keys and addresses only, not the selectors or flags.
 */
export const listPresets = (): PresetSourceInfo[] =>
  Object.entries(PRESET_SOURCES).map(([key, requests]) => ({
    key,
    urls: requests.map(({ url }) => url),
  }));

/** East Money, Tonghuashun and Wind, with every host below them. */
const QUOTE_SITES = ['eastmoney.com', '10jqka.com.cn', 'wind.com.cn'];

/** Only these are read with the user's sign-ins: an answer can name any address. */
export function isKnownSite(url: string): boolean {
  // The dots on both sides make the match end at a whole label: "quote.eastmoney.com" and
  // "eastmoney.com" itself pass, "noteastmoney.com" doesn't. Hosts of presets must be equal, so a
  // name below one of them isn't known. Text that is no URL throws here.
  const { hostname } = new URL(url);
  return (
    QUOTE_SITES.some((site) => `.${hostname}`.endsWith(`.${site}`)) ||
    Object.values(PRESET_SOURCES)
      .flat()
      .some((preset) => new URL(preset.url).hostname === hostname)
  );
}
