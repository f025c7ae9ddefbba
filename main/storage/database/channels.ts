import { storageRows } from '#bridge/storage.ts';
import { registerChannels } from '../../platform/register.ts';
import { createBackup, restoreBackup, restoreWithPassword } from '../backup/backup.ts';
import { clearCache, getCacheEntry, pruneCache, setCacheEntry } from '../tables/cache-entries.ts';
import { addCalculation, listCalculations } from '../tables/calc-history.ts';
import {
  latestSnapshot,
  saveSnapshot,
  snapshotHistory,
  snapshotVersion,
} from '../tables/config-snapshots.ts';
import {
  createConversation,
  deleteConversation,
  listConversations,
  updateConversationTitle,
} from '../tables/conversations.ts';
import {
  addFeedback,
  dropSyncedFeedback,
  exportFeedback,
  feedbackStats,
} from '../tables/expert-feedback.ts';
import { addMessage, clearMessages, listMessages } from '../tables/messages.ts';
import { createTask, deleteTask, listTasks, updateTask } from '../tables/tasks.ts';
import { trackUsage, usageStats } from '../tables/usage-events.ts';
import { getDb, type DatabaseAdapter } from './database.ts';
import { databaseStats } from './statistics.ts';

/** Asks for the database at each call; without one the given answer stands. */
const or =
  <Args extends unknown[], Result, Otherwise>(
    otherwise: Otherwise,
    work: (db: DatabaseAdapter, ...args: Args) => Result,
  ) =>
  (...args: Args): Result | Otherwise => {
    const db = getDb();
    return db ? work(db, ...args) : otherwise;
  };

export const setupDatabaseIPC = () =>
  registerChannels(storageRows.db, {
    'db:conversations:list': or([], listConversations),
    'db:conversations:create': or(undefined, createConversation),
    'db:conversations:updateTitle': or(undefined, updateConversationTitle),
    'db:conversations:delete': or(undefined, deleteConversation),
    'db:messages:list': or([], listMessages),
    'db:messages:add': or(undefined, addMessage),
    'db:messages:clear': or(undefined, clearMessages),
    'db:calc:list': or([], listCalculations),
    'db:calc:add': or(undefined, addCalculation),
    'db:tasks:list': or([], listTasks),
    'db:tasks:create': or(undefined, createTask),
    'db:tasks:update': or(undefined, updateTask),
    'db:tasks:delete': or(undefined, deleteTask),
    'db:usage:track': or(undefined, trackUsage),
    'db:usage:stats': or({}, usageStats),
    'db:feedback:add': or(undefined, addFeedback),
    'db:feedback:stats': or({}, feedbackStats),
    'db:feedback:export': or([], exportFeedback),
    'db:feedback:markSynced': or(0, dropSyncedFeedback),
    'db:cache:get': or(null, getCacheEntry),
    'db:cache:set': or(undefined, setCacheEntry),
    'db:cache:prune': or(0, pruneCache),
    'db:snapshot:save': or(undefined, saveSnapshot),
    'db:snapshot:latest': or(null, latestSnapshot),
    'db:snapshot:version': or(0, snapshotVersion),
    'db:snapshot:history': or([], snapshotHistory),
    'db:backup:create': createBackup,
    'db:backup:restore': restoreBackup,
    'db:backup:restoreWithPassword': restoreWithPassword,
    'db:stats': databaseStats,
    'db:clearCache': or(0, clearCache),
  });
