export * from './cron.ts';
export * from './day.ts';
export * from './money.ts';
export * from './number.ts';
export * from './size.ts';
export * from './time.ts';
export * from './text.ts';
