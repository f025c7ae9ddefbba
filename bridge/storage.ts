import { call } from './contract.ts';
import type {
  BackupCreateResult,
  BackupLook,
  BackupRestoreResult,
  CacheEntryInput,
  CacheEntryRow,
  CalcHistoryRow,
  ConfigSnapshotRow,
  ConversationRow,
  DbStats,
  ExpertFeedbackRow,
  FeedbackInput,
  FeedbackStats,
  MessageRow,
  NewCalcRecord,
  NewConversation,
  NewMessage,
  NewTask,
  SnapshotHistoryItem,
  TaskRow,
  TaskUpdate,
  UsageEventInput,
  UsageStats,
} from './records/database.ts';

export type * from './records/database.ts';

/** Small things kept across restarts: tokens, the signed-in user, the last solution. */
export type SessionData = Record<string, unknown>;

/** What an earlier program for a single agent left behind. */
export interface LegacyAgentInfo {
  /** Its folder in Documents. */
  dirName: string;
  solutionId: string;
  agentId: string;
  label: string;
  sessionPath: string;
  hasSession: boolean;
  /** Always 0: those chats can't be read. */
  chatHistoryCount: number;
  sessionFields: string[];
}

export interface MigrationResult {
  agent: string;
  sessionMigrated: boolean;
  conversationsMigrated: number;
  messagesMigrated: number;
  errors: string[];
}

export interface MigrationStatus {
  /** Ids of the agents that were taken over. */
  migrated: string[];
  hasMigrated: boolean;
}

export const storageRows = {
  session: {
    read: call('session:read')<() => SessionData>(),
    /** Lays the given keys over the stored ones and answers them all. */
    write: call('session:write')<(data: SessionData) => SessionData | undefined>(),
    get: call('session:get')<(key: string) => unknown>(),
    set: call('session:set')<(key: string, value: unknown) => void>(),
    remove: call('session:remove')<(key: string) => void>(),
  },
  /** An account's brand ledger as the page wrote it, on the disk as soon as a write answers. */
  ledger: {
    read: call('ledger:read')<(account?: string) => string | null>(),
    /** `keepOld` puts the present file aside, which the page couldn't read. */
    write: call('ledger:write')<(text: string, keepOld?: boolean, account?: string) => void>(),
  },
  /** Lists of the service, kept for when it can't be reached, and what was typed but not sent. Without an account they are of who is signed in. */
  lists: {
    read: call('lists:read')<(name: string, account?: string) => string | null>(),
    /** False when there is no database to keep it. */
    write: call('lists:write')<(name: string, json: string, account?: string) => boolean>(),
  },
  db: {
    conversations: {
      /** Fifty at a time, newest activity first: `after` says how many are known already. */
      list: call('db:conversations:list')<
        (solutionId: string, after?: number) => ConversationRow[]
      >(),
      create: call('db:conversations:create')<(data: NewConversation) => void>(),
      updateTitle: call('db:conversations:updateTitle')<(id: string, title: string) => void>(),
      delete: call('db:conversations:delete')<(id: string) => void>(),
    },
    messages: {
      list: call('db:messages:list')<(conversationId: string) => MessageRow[]>(),
      add: call('db:messages:add')<(data: NewMessage) => void>(),
      /** The same for an answer that grows: what was stored of it before is replaced. */
      put: call('db:messages:put')<(data: NewMessage) => void>(),
      /** Gives one a new text: a report grows with its run. */
      update:
        call('db:messages:update')<(conversationId: string, id: string, content: string) => void>(),
      clear: call('db:messages:clear')<(conversationId: string) => void>(),
    },
    calc: {
      list: call('db:calc:list')<(solutionId: string) => CalcHistoryRow[]>(),
      add: call('db:calc:add')<(data: NewCalcRecord) => void>(),
    },
    tasks: {
      list: call('db:tasks:list')<(solutionId: string) => TaskRow[]>(),
      create: call('db:tasks:create')<(data: NewTask) => void>(),
      update: call('db:tasks:update')<(id: string, updates: TaskUpdate) => void>(),
      delete: call('db:tasks:delete')<(id: string) => void>(),
    },
    usage: {
      track: call('db:usage:track')<(data: UsageEventInput) => void>(),
      stats: call('db:usage:stats')<(solutionId: string, days?: number) => Partial<UsageStats>>(),
    },
    feedback: {
      add: call('db:feedback:add')<(data: FeedbackInput) => void>(),
      stats: call('db:feedback:stats')<(solutionId: string) => Partial<FeedbackStats>>(),
      export:
        call('db:feedback:export')<(solutionId: string, sinceTs?: string) => ExpertFeedbackRow[]>(),
      markSynced: call('db:feedback:markSynced')<(ids: number[]) => number>(),
    },
    cache: {
      get: call('db:cache:get')<(key: string) => CacheEntryRow | null>(),
      set: call('db:cache:set')<(data: CacheEntryInput) => void>(),
      prune: call('db:cache:prune')<(maxEntries?: number) => number>(),
    },
    snapshot: {
      save: call('db:snapshot:save')<
        (solutionId: string, version: number, snapshotJson: string) => void
      >(),
      latest:
        call('db:snapshot:latest')<(solutionId: string) => ConfigSnapshotRow | null | undefined>(),
      version: call('db:snapshot:version')<(solutionId: string) => number>(),
      history:
        call('db:snapshot:history')<
          (solutionId: string, limit?: number) => SnapshotHistoryItem[]
        >(),
    },
    backup: {
      create: call('db:backup:create')<() => BackupCreateResult>(),
      /** Lets the user choose a file; with a password it is restored at once. */
      restore: call('db:backup:restore')<(password?: string) => BackupRestoreResult>(),
      /** What `restoreWithPassword` would do. An empty password stands for one that the user never had. */
      look: call('db:backup:look')<(filePath: string, password: string) => BackupLook>(),
      restoreWithPassword: call('db:backup:restoreWithPassword')<
        (filePath: string, password: string) => BackupRestoreResult
      >(),
    },
    /** What an account has on this machine, as rows by table; null for one that isn't known here. */
    holdings: call('db:holdings')<(account: string) => Record<string, number> | null>(),
    stats: call('db:stats')<() => DbStats | null>(),
    clearCache: call('db:clearCache')<() => number>(),
  },
  migration: {
    detect: call('migration:detect')<() => LegacyAgentInfo[]>(),
    /** Ids of agents, or "all". */
    run: call('migration:run')<(agentIds: string[]) => MigrationResult[]>(),
    status: call('migration:status')<() => MigrationStatus>(),
  },
};
