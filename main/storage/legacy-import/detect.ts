import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { LegacyAgentInfo, SessionData } from '#bridge/storage.ts';
import { platform } from '../../platform/index.ts';
import { SEALED } from '../session/stored.ts';
import { LEGACY_AGENTS } from './agents.ts';

/** As stored; a file that can't be read or parsed is an empty record. */
function readRecord(path: string): SessionData {
  try {
    const record: unknown = JSON.parse(readFileSync(path, 'utf8'));
    return typeof record === 'object' && !Array.isArray(record) ? { ...record } : {};
  } catch {
    return {};
  }
}

function detectLegacyAgent(agent: (typeof LEGACY_AGENTS)[number]): LegacyAgentInfo {
  const sessionPath = join(platform.folders.documents, agent.dirName, 'session.json');
  return {
    ...agent,
    sessionPath,
    hasSession: existsSync(sessionPath),
    chatHistoryCount: 0,
    sessionFields: Object.keys(readRecord(sessionPath)),
  };
}

export const detectAllLegacy = (): LegacyAgentInfo[] =>
  LEGACY_AGENTS.map(detectLegacyAgent).filter(({ hasSession }) => hasSession);

/** With its secrets opened; those sealed on another machine or for another user are left out. */
export function readLegacySession(path: string): SessionData {
  const session: SessionData = {};
  const sealed: SessionData = {};
  for (const [key, value] of Object.entries(readRecord(path))) {
    if (!key.startsWith(SEALED) || typeof value !== 'string') {
      session[key] = value;
      continue;
    }
    try {
      sealed[key.slice(SEALED.length)] = platform.secrets.unseal(value);
    } catch {
      // Nobody can open it any more.
    }
  }
  return { ...session, ...sealed };
}
