/*
 * Holds the stocks that the watchlist board shows, grouped into four columns, and the shape of one
 * stock. Prices, changes and ratios are plain numbers, which the board formats, colours and gives
 * a currency sign. The market's type comes from the navigation store, so a card can be handed over
 * as the selected stock.
 */
import { Archive, Briefcase, Eye, Star, type LucideIcon } from 'lucide-react';
import type { Hue } from '#page/ui/look/tone.ts';
import type { SelectedStock } from '../../shared/navigation/nav-store.ts';

export interface WatchlistStock {
  /**
   * Serves as React key and, once selected, as the ticker by which the card is recognised as
   * current. It should therefore be unique across the columns. It is text because codes such as
   * 002594 begin with zeros.
   */
  code: string;
  name: string;
  /** In the currency of its market. */
  price: number;
  /** The day's, in percent. */
  change: number;
  /** Zero or below: the company makes a loss. */
  pe: number;
  /**
   * Drawn with one decimal, so 4 reads 4.0. Where it is absent, as for 601012, the card leaves the
   * score out.
   */
  torvaScore?: number;
  /**
   * Free text on a single truncated line. Numbers in it, such as a position of 15%, are not read
   * by the board.
   */
  note: string;
  /** Absent means "A". */
  market?: SelectedStock['market'];
}

/**
 * The length of the cards is shown as the column's count.
 */
interface WatchlistColumn {
  id: string;
  title: string;
  icon: LucideIcon;
  color: Hue;
  cards: WatchlistStock[];
}

/**
 * The sample covers the board's special cases: a negative ratio (688256), an unchanged price
 * (600036), dollar prices, and a stock with neither score nor market (601012).
 */
export const WATCHLIST_SAMPLE: WatchlistColumn[] = [
  {
    id: 'watching',
    title: '关注',
    icon: Eye,
    color: 'info',
    cards: [
      {
        code: '600519',
        name: '贵州茅台',
        price: 1580,
        change: -0.6,
        pe: 23.5,
        torvaScore: 4.5,
        note: '跟踪批价与库存',
        market: 'A',
      },
      {
        code: '002594',
        name: '比亚迪',
        price: 268.4,
        change: 1.8,
        pe: 21.7,
        torvaScore: 4.1,
        note: '关注海外销量',
        market: 'A',
      },
      {
        code: '688256',
        name: '寒武纪',
        price: 612.5,
        change: 4.2,
        pe: -1,
        torvaScore: 3.2,
        note: '等待盈利拐点',
        market: 'A',
      },
      {
        code: 'NVDA',
        name: '英伟达',
        price: 135.6,
        change: 2.3,
        pe: 52.8,
        torvaScore: 4.8,
        note: '跟踪算力资本开支',
        market: 'US',
      },
      {
        code: 'TSLA',
        name: '特斯拉',
        price: 248.5,
        change: -2.1,
        pe: 68.2,
        torvaScore: 3.6,
        note: '观察毛利率走势',
        market: 'US',
      },
    ],
  },
  {
    id: 'holding',
    title: '持仓',
    icon: Briefcase,
    color: 'good',
    cards: [
      {
        code: '300750',
        name: '宁德时代',
        price: 252.3,
        change: 1.2,
        pe: 22.4,
        torvaScore: 4.4,
        note: '仓位 15%，止损 220',
        market: 'A',
      },
      {
        code: '600036',
        name: '招商银行',
        price: 38.6,
        change: 0,
        pe: 6.5,
        torvaScore: 3.9,
        note: '仓位 10%，止损 34',
        market: 'A',
      },
      {
        code: 'MSFT',
        name: '微软',
        price: 428.9,
        change: 0.7,
        pe: 35.1,
        torvaScore: 4.6,
        note: '仓位 12%，止损 380',
        market: 'US',
      },
    ],
  },
  {
    id: 'candidate',
    title: '候选',
    icon: Star,
    color: 'orange',
    cards: [
      {
        code: '300760',
        name: '迈瑞医疗',
        price: 258.7,
        change: -0.9,
        pe: 25.6,
        torvaScore: 4.2,
        note: '等待招标回暖',
        market: 'A',
      },
      {
        code: '002371',
        name: '北方华创',
        price: 396.2,
        change: 3.1,
        pe: 38.9,
        torvaScore: 4,
        note: '回调后再评估',
        market: 'A',
      },
    ],
  },
  {
    id: 'exited',
    title: '已清仓',
    icon: Archive,
    color: 'neutral',
    cards: [
      {
        code: '601012',
        name: '隆基绿能',
        price: 18.2,
        change: -1.4,
        pe: 15.3,
        note: '触及止损后离场',
      },
    ],
  },
];
