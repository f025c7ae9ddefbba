import { call, later } from './contract.ts';

export const storageRows = {
  session: {
    read: later(call('session:read')<() => unknown>()),
    write: later(call('session:write')<(data: unknown) => unknown>()),
    get: later(call('session:get')<(key: string) => unknown>()),
    set: later(call('session:set')<(key: string, value: unknown) => unknown>()),
    remove: later(call('session:remove')<(key: string) => unknown>()),
  },
  db: {
    conversations: {
      list: later(call('db:conversations:list')<(solutionId: string) => unknown>()),
      create: later(call('db:conversations:create')<(data: unknown) => unknown>()),
      updateTitle: later(
        call('db:conversations:updateTitle')<(id: string, title: string) => unknown>(),
      ),
      delete: later(call('db:conversations:delete')<(id: string) => unknown>()),
    },
    messages: {
      list: later(call('db:messages:list')<(conversationId: string) => unknown>()),
      add: later(call('db:messages:add')<(data: unknown) => unknown>()),
      clear: later(call('db:messages:clear')<(conversationId: string) => unknown>()),
    },
    calc: {
      list: later(call('db:calc:list')<(solutionId: string) => unknown>()),
      add: later(call('db:calc:add')<(data: unknown) => unknown>()),
    },
    tasks: {
      list: later(call('db:tasks:list')<(solutionId: string) => unknown>()),
      create: later(call('db:tasks:create')<(data: unknown) => unknown>()),
      update: later(call('db:tasks:update')<(id: string, updates: unknown) => unknown>()),
      delete: later(call('db:tasks:delete')<(id: string) => unknown>()),
    },
    usage: {
      track: later(call('db:usage:track')<(data: unknown) => unknown>()),
      stats: later(call('db:usage:stats')<(solutionId: string, days: number) => unknown>()),
    },
    feedback: {
      add: later(call('db:feedback:add')<(data: unknown) => unknown>()),
      stats: later(call('db:feedback:stats')<(solutionId: string) => unknown>()),
      export: later(
        call('db:feedback:export')<(solutionId: string, sinceTs: unknown) => unknown>(),
      ),
      markSynced: later(call('db:feedback:markSynced')<(ids: string[]) => unknown>()),
    },
    cache: {
      get: later(call('db:cache:get')<(key: string) => unknown>()),
      set: later(call('db:cache:set')<(data: unknown) => unknown>()),
      prune: later(call('db:cache:prune')<(maxEntries: number) => unknown>()),
    },
    snapshot: {
      save: later(
        call('db:snapshot:save')<
          (solutionId: string, version: unknown, snapshotJson: unknown) => unknown
        >(),
      ),
      latest: later(call('db:snapshot:latest')<(solutionId: string) => unknown>()),
      version: later(call('db:snapshot:version')<(solutionId: string) => unknown>()),
      history: later(call('db:snapshot:history')<(solutionId: string, limit: number) => unknown>()),
    },
    backup: {
      create: later(call('db:backup:create')<() => unknown>()),
      restore: later(call('db:backup:restore')<(password: string) => unknown>()),
      restoreWithPassword: later(
        call('db:backup:restoreWithPassword')<(filePath: string, password: string) => unknown>(),
      ),
    },
    stats: later(call('db:stats')<() => unknown>()),
    clearCache: later(call('db:clearCache')<() => unknown>()),
  },
  migration: {
    detect: later(call('migration:detect')<() => unknown>()),
    run: later(call('migration:run')<(agentIds?: string[]) => unknown>()),
    status: later(call('migration:status')<() => unknown>()),
  },
};
