/*
 * Connects the `db:` channels to the functions that do the storage work. A call's arguments pass
 * the checks listed for its channel and then reach the work in the same order. Table functions
 * also need the open database as their first parameter, which `or` supplies, along with the answer
 * for when none is open. Backup, holdings and statistics functions are registered without `or`, so
 * what they do without a database is up to them.
 */
import { storageRows } from '#bridge/storage.ts';
import { ignored, noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { isNumber, isText, listOf, optional, withMessage } from '../../support/values/checked.ts';
import {
  createBackup,
  lookAtBackup,
  restoreBackup,
  restoreWithPassword,
} from '../backup/backup.ts';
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
import {
  addMessage,
  clearMessages,
  listMessages,
  putMessage,
  updateMessage,
} from '../tables/messages.ts';
import { createTask, deleteTask, listTasks, updateTask } from '../tables/tasks.ts';
import { trackUsage, usageStats } from '../tables/usage-events.ts';
import { getDb, holdings, type DatabaseAdapter } from './database.ts';
import {
  hasConversationTexts,
  hasMessageTexts,
  isCacheEntry,
  isCalculation,
  isConversation,
  isFeedback,
  isMessage,
  isTask,
  isTaskUpdate,
  isUsageEvent,
} from './inputs.ts';
import { databaseStats } from './statistics.ts';

/** Asks for the database at each call; without one the given answer stands. */
const or =
  <Args extends unknown[], Result, Otherwise>(
    otherwise: Otherwise,
    work: (db: DatabaseAdapter, ...args: Args) => Result,
  ) =>
  (...args: Args): Result | Otherwise => {
    // Fetched inside the inner function, not when the channel is set up: channels can be
    // registered before `initDatabase` has run, and they notice when `closeDatabase` has made the
    // link null.
    const db = getDb();
    // The fallback is built once, at registration, so each call without a database gets the same
    // `[]` or `{}` object, which must not be changed in place. What `work` throws is not caught
    // here.
    return db ? work(db, ...args) : otherwise;
  };

/**
 * The same text check as elsewhere, but with a message of its own, for the two backup channels
 * whose arguments are both required texts.
 */
const isParameter = withMessage(isText, '参数类型错误');

/**
 * Each fallback has the shape of an empty result: `[]` for lists, `{}` for statistics, 0 for
 * counts and versions, null for single lookups, undefined for writes. With no database open,
 * `db:cache:prune` thus answers 0, and otherwise `pruneCache(db, n)`. Creating a conversation and
 * adding a message check twice: the outer check looks at the texts first, and only the inner one
 * is given `ignored`, so the two kinds of bad input stay separate.
 */
export const setupDatabaseIPC = () =>
  registerChannels(storageRows.db, {
    'db:conversations:list': withArgs(
      [isText, optional(isNumber)],
      or([], listConversations),
      () => [],
    ),
    'db:conversations:create': withArgs(
      [hasConversationTexts],
      withArgs([isConversation], or(undefined, createConversation), ignored),
    ),
    'db:conversations:updateTitle': withArgs(
      [isText, isText],
      or(undefined, updateConversationTitle),
      ignored,
    ),
    'db:conversations:delete': withArgs([isText], or(undefined, deleteConversation), ignored),
    'db:messages:list': withArgs([isText], or([], listMessages)),
    'db:messages:add': withArgs(
      [hasMessageTexts],
      withArgs([isMessage], or(undefined, addMessage), ignored),
    ),
    'db:messages:put': withArgs([isMessage], or(undefined, putMessage)),
    'db:messages:update': withArgs([isText, isText, isText], or(undefined, updateMessage)),
    'db:messages:clear': withArgs([isText], or(undefined, clearMessages), ignored),
    'db:calc:list': withArgs([isText], or([], listCalculations)),
    'db:calc:add': withArgs([isCalculation], or(undefined, addCalculation)),
    'db:tasks:list': withArgs([isText], or([], listTasks)),
    'db:tasks:create': withArgs([isTask], or(undefined, createTask)),
    'db:tasks:update': withArgs([isText, isTaskUpdate], or(undefined, updateTask), ignored),
    'db:tasks:delete': withArgs([isText], or(undefined, deleteTask), ignored),
    'db:usage:track': withArgs([isUsageEvent], or(undefined, trackUsage)),
    'db:usage:stats': withArgs([isText, optional(isNumber)], or({}, usageStats)),
    'db:feedback:add': withArgs([isFeedback], or(undefined, addFeedback)),
    'db:feedback:stats': withArgs([isText], or({}, feedbackStats)),
    'db:feedback:export': withArgs([isText, optional(isText)], or([], exportFeedback)),
    'db:feedback:markSynced': withArgs([listOf(isNumber)], or(0, dropSyncedFeedback)),
    'db:cache:get': withArgs([isText], or(null, getCacheEntry)),
    'db:cache:set': withArgs([isCacheEntry], or(undefined, setCacheEntry)),
    'db:cache:prune': withArgs([optional(isNumber)], or(0, pruneCache)),
    'db:snapshot:save': withArgs([isText, isNumber, isText], or(undefined, saveSnapshot)),
    'db:snapshot:latest': withArgs([isText], or(null, latestSnapshot)),
    'db:snapshot:version': withArgs([isText], or(0, snapshotVersion)),
    'db:snapshot:history': withArgs([isText, optional(isNumber)], or([], snapshotHistory)),
    'db:backup:create': noArgs(createBackup),
    'db:backup:restore': withArgs([optional(isText)], restoreBackup),
    'db:backup:look': withArgs([isParameter, isParameter], lookAtBackup),
    'db:backup:restoreWithPassword': withArgs([isParameter, isParameter], restoreWithPassword),
    'db:holdings': withArgs([isText], holdings),
    'db:stats': noArgs(databaseStats),
    'db:clearCache': noArgs(or(0, clearCache)),
  });
