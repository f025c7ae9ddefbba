/**
 * Gives the display words for portfolio codes; the strategy and risk keys are also the values the
 * creation form submits.
 */
export const STRATEGIES = {
  long_short: '多空对冲',
  long_only: '纯多头',
  short_only: '纯空头',
  market_neutral: '市场中性',
};

export const RISK_LEVELS = { conservative: '保守', moderate: '稳健', aggressive: '激进' };

export const PORTFOLIO_STATES = { active: '运行中' };
