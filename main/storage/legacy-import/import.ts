/*
 * Takes over what older programs left: their sign-in goes into the session, and a conversation in
 * the database tells where it came from. Each run detects the agents anew, filters them by the
 * wanted ids and handles them one after another, the session before the conversation. The two
 * steps fail separately, and their errors are returned as text instead of thrown. Which agents are
 * done is read from marker keys in the session, not from the database.
 */
import type {
  LegacyAgentInfo,
  MigrationResult,
  MigrationStatus,
  SessionData,
} from '#bridge/storage.ts';
import { errorMessage } from '../../support/error-message.ts';
import { isRecord } from '../../support/values/checked.ts';
import type { DatabaseAdapter } from '../database/adapter.ts';
import { db, setDb } from '../database/link.ts';
import { readSession, updateSession } from '../session/session.ts';
import { createConversation } from '../tables/conversations.ts';
import { addMessage } from '../tables/messages.ts';
import { detectAllLegacy, readLegacySession } from './detect.ts';

/**
 * Sets the link that is read anew for each agent; while it is null, no conversation is made.
 */
export const setMigrationDb = setDb;

const MARKER = '_migrated_';

/** Stands in the session under the agent's id once it was taken over. */
interface MigrationMarker {
  from: string;
  at: string;
  /**
   * Names of the stored fields only, with the prefix of sealed ones, never their values.
   */
  fields: string[];
}

/**
 * The order of the keys decides, not that of the record; empty texts and other types are passed
 * over.
 */
const firstText = (record: SessionData, ...keys: string[]): string | undefined =>
  keys.map((key) => record[key]).find((value) => typeof value === 'string' && value !== '') as
    | string
    | undefined;

/** What the old program's user signs in with, as far as nobody is signed in here. Nothing of a former user stays beside it. */
function signIn(own: SessionData, legacy: SessionData, token: string): SessionData {
  // With nothing returned, only the marker is added to the session.
  if (firstText(own, 'auth_token')) return {};
  const email = firstText(legacy, 'email');
  const name = firstText(legacy, 'userName', 'name');
  const user = { name: name ?? email?.split('@')[0] ?? '', email: email ?? '' };
  // Keys are named even where the value is undefined: if they were left out, a former user's value
  // would stay.
  return {
    auth_token: token,
    auth_refresh_token: undefined,
    email,
    name,
    // The page knows the user from here.
    auth_user: isRecord(legacy['auth_user']) ? legacy['auth_user'] : user,
  };
}

function migrateSession(agent: LegacyAgentInfo): boolean {
  const legacy = readLegacySession(agent.sessionPath);
  const token = firstText(legacy, 'auth_token', 'token', 'accessToken');
  // Not an error: the agent gets no marker, but still its conversation.
  if (!token) return false;
  const { agentId, dirName: from, sessionFields: fields } = agent;
  const marker: MigrationMarker = { from, at: new Date().toISOString(), fields };
  // Sign-in and marker go in with one update, so neither is handed over without the other.
  updateSession({ ...signIn(readSession(), legacy, token), [MARKER + agentId]: marker });
  return true;
}

let lastStamp = 0;

/** The time in milliseconds, never the same twice: several agents take less than one. */
function stamp(): number {
  // Two calls at 1000 give 1000 and 1001. A clock that is set back doesn't repeat a stamp either.
  lastStamp = Math.max(Date.now(), lastStamp + 1);
  return lastStamp;
}

/** So that the user sees where things came from. */
function addMarkerConversation(to: DatabaseAdapter, agent: LegacyAgentInfo): void {
  const { agentId, solutionId, label, dirName, sessionFields } = agent;
  // One stamp serves both ids and the time shown in the text.
  const time = stamp();
  const conversationId = `migrated_${agentId}_${time}`;
  createConversation(to, {
    id: conversationId,
    solutionId,
    title: `[已迁移] ${label} 历史数据`,
  });
  const content = [
    `此对话由 ${label}（${dirName}）迁移而来。`,
    `迁移时间：${new Date(time).toLocaleString('zh-CN', { hour12: false })}`,
    `原始 session 字段：${sessionFields.join(', ')}`,
  ];
  addMessage(to, {
    id: `migmsg_${time}`,
    conversationId,
    role: 'system',
    content: content.join('\n'),
  });
}

function migrateAgent(agent: LegacyAgentInfo): MigrationResult {
  const errors: string[] = [];
  // Turns a throw into an entry in errors and false, so that the next step and the next agent
  // still run.
  const attempt = (what: string, work: () => boolean): boolean => {
    try {
      return work();
    } catch (error) {
      errors.push(`${what}迁移失败: ${errorMessage(error)}`);
      return false;
    }
  };
  const sessionMigrated = attempt('Session ', () => migrateSession(agent));
  const marked = attempt('对话', () => {
    if (db) addMarkerConversation(db, agent);
    // Without a database this is false with no error, and both counts become 0.
    return db !== null;
  });
  return {
    agent: agent.label,
    sessionMigrated,
    conversationsMigrated: Number(marked),
    messagesMigrated: Number(marked),
    errors,
  };
}

export function migrate(agentIds: unknown[]): MigrationResult[] {
  const wanted = ({ agentId }: LegacyAgentInfo): boolean =>
    agentIds.includes('all') || agentIds.includes(agentId);
  // Results come in the order of the agent list, not in that of the ids asked for.
  return detectAllLegacy().filter(wanted).map(migrateAgent);
}

export function migrationStatus(): MigrationStatus {
  const migrated = Object.keys(readSession())
    .filter((key) => key.startsWith(MARKER))
    .map((key) => key.slice(MARKER.length));
  return { migrated, hasMigrated: migrated.length > 0 };
}
