import { appendFileSync, mkdirSync, readdirSync, rmSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { localDay } from '#bridge/rules/local-day.ts';

type Level = 'DEBUG' | 'INFO' | 'WARN' | 'ERROR';

const LOG_RETENTION_DAYS = 7;
const DAY = 86_400_000;

/** An extra value that was not passed is told apart from one that is undefined or null. */
type Extra = [extra?: unknown];

const asJson = (value: unknown): string => {
  try {
    return JSON.stringify(value) ?? '[unserializable]';
  } catch {
    return '[unserializable]';
  }
};

function formatEntry(level: Level, tag: string, message: string, extra: Extra): string {
  const line = `${new Date().toISOString()} [${level}] [${tag}] ${message}`;
  return extra.length > 0 ? `${line} ${asJson(extra[0])}` : line;
}

/** Writes to the console and, once `init` has run, to one file a day in the data directory. */
export class Logger {
  logDir = '';
  logFile = '';

  /** Never fails: without a writable folder the console has to do. */
  init(dataDir: string): void {
    try {
      const dir = join(dataDir, 'logs');
      mkdirSync(dir, { recursive: true });
      this.logDir = dir;
      this.logFile = join(dir, `kiv-${localDay()}.log`);
      this._pruneOldLogs();
    } catch {
      // The console still has every line.
    }
  }

  debug(tag: string, message: string, ...extra: Extra): void {
    if (process.env['NODE_ENV'] !== 'production') this.put('DEBUG', tag, message, extra);
  }
  info(tag: string, message: string, ...extra: Extra): void {
    this.put('INFO', tag, message, extra);
  }
  warn(tag: string, message: string, ...extra: Extra): void {
    this.put('WARN', tag, message, extra);
  }
  error(tag: string, message: string, ...extra: Extra): void {
    this.put('ERROR', tag, message, extra);
  }

  private put(level: Level, tag: string, message: string, extra: Extra): void {
    const entry = formatEntry(level, tag, message, extra);
    if (level === 'ERROR') console.error(entry);
    else if (level === 'WARN') console.warn(entry);
    else console.info(entry);
    this._write(entry);
  }

  _write(entry: string): void {
    if (!this.logFile) return;
    try {
      appendFileSync(this.logFile, `${entry}\n`);
    } catch {
      // A failing log must not cause more logging.
    }
  }

  _pruneOldLogs(): void {
    const cutOff = Date.now() - LOG_RETENTION_DAYS * DAY;
    try {
      for (const name of readdirSync(this.logDir)) {
        if (!name.startsWith('kiv-') || !name.endsWith('.log')) continue;
        const file = join(this.logDir, name);
        if (statSync(file).mtimeMs < cutOff) rmSync(file);
      }
    } catch {
      // Old files may stay another day.
    }
  }
}

export const logger = new Logger();
