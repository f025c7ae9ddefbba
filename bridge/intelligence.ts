import { call, event, later } from './contract.ts';
import type {
  CostBenefitReport,
  EfficiencyHistoryDay,
  EfficiencyRecord,
} from './records/efficiency.ts';
import type {
  InferenceStatus,
  IntentResult,
  OfflineAnswer,
  SnippetPersistRequest,
  TextAnalysis,
} from './records/inference.ts';
import type {
  ExtractedFact,
  FactCategory,
  FactsLearnedEvent,
  FrequentParam,
  MemoryFact,
  MemorySummary,
  NewFact,
  UserPreferences,
  UserProfile,
} from './records/memory.ts';
import type {
  AgentQueryEvent,
  CreateJobRequest,
  CreateJobResult,
  CronPreset,
  JobRunResult,
  NotificationRequest,
  PipelineTriggerEvent,
  ScheduledJob,
} from './records/scheduler.ts';

/** Null takes a value away. */
type Changes<Stored> = { [Key in keyof Stored]?: Stored[Key] | null };

export const intelligenceRows = {
  memory: {
    getProfile: call('memory:getProfile')<() => UserProfile>(),
    updateProfile: call('memory:updateProfile')<(partial: Changes<UserProfile>) => UserProfile>(),
    getPreferences: call('memory:getPreferences')<() => UserPreferences>(),
    updatePreferences: call('memory:updatePreferences')<
      (partial: Changes<UserPreferences>) => UserPreferences
    >(),
    getFacts:
      call('memory:getFacts')<
        (solutionId?: string, category?: FactCategory, limit?: number) => MemoryFact[]
      >(),
    upsertFact: call('memory:upsertFact')<(fact: NewFact) => MemoryFact>(),
    deleteFact: call('memory:deleteFact')<(factId: string) => boolean>(),
    recordParamUsage:
      call('memory:recordParamUsage')<
        (toolId: string, params: Record<string, unknown>) => { recorded: true }
      >(),
    getTopParams:
      call('memory:getTopParams')<(toolId?: string, limit?: number) => FrequentParam[]>(),
    getSummary: call('memory:getSummary')<(solutionId?: string) => MemorySummary>(),
    /** Markdown that goes out with every request to an agent; empty when nothing is known. */
    getPromptText: call('memory:getPromptText')<(solutionId?: string) => string>(),
    learn:
      call('memory:learn')<
        (userMessage: string, solutionId?: string, conversationId?: string) => ExtractedFact[]
      >(),
    reset: call('memory:reset')<() => { success: boolean }>(),
    onProfileUpdated: event('memory:profileUpdated')<UserProfile>(),
    onFactsLearned: event('memory:factsLearned')<FactsLearnedEvent>(),
    onReset: event('memory:reset')<void>(),
  },
  inference: {
    classify: call('inference:classify')<(text: string) => IntentResult>(),
    answer: call('inference:answer')<(text: string, solutionId?: string) => OfflineAnswer>(),
    analyze: call('inference:analyze')<(text: string) => TextAnalysis>(),
    status: call('inference:status')<() => InferenceStatus>(),
    persistSnippet: call('inference:persistSnippet')<
      (request: SnippetPersistRequest) => { success: boolean }
    >(),
  },
  scheduler: {
    create: call('scheduler:create')<(req: CreateJobRequest) => CreateJobResult>(),
    list: call('scheduler:list')<(solutionId?: string) => ScheduledJob[]>(),
    get: call('scheduler:get')<(jobId: string) => ScheduledJob | null>(),
    pause: call('scheduler:pause')<(jobId: string) => { success: boolean }>(),
    /** With `error` the job is active again, but its trigger could not be started. */
    resume: call('scheduler:resume')<(jobId: string) => { success: boolean; error?: string }>(),
    delete: call('scheduler:delete')<(jobId: string) => { success: boolean }>(),
    trigger:
      call('scheduler:trigger')<
        (jobId: string) => { success: boolean; result?: JobRunResult; error?: string }
      >(),
    notify:
      call('scheduler:notify')<
        (req: NotificationRequest) => { success: boolean; error?: string }
      >(),
    presets: call('scheduler:presets')<() => CronPreset[]>(),
    validateCron:
      call('scheduler:validateCron')<(expr: string) => { valid: boolean; expr: string }>(),
    selectWatchDir: call('scheduler:selectWatchDir')<() => string | null>(),
    onJobExecuted: event('scheduler:jobExecuted')<JobRunResult>(),
    onToast: event('scheduler:toast')<Omit<NotificationRequest, 'alsoToast'>>(),
    onAgentQuery: event('scheduler:agentQuery')<AgentQueryEvent>(),
    onPipelineTrigger: event('scheduler:pipelineTrigger')<PipelineTriggerEvent>(),
    onNavigate: event('scheduler:navigate')<{ route: string }>(),
  },
  observer: {
    enabled: later(call('observer:enabled')<() => unknown>()),
    setEnabled: later(call('observer:setEnabled')<(enabled: boolean) => unknown>()),
    appSummary: later(call('observer:appSummary')<(days?: number) => unknown>()),
    sequences: later(call('observer:sequences')<(days: number, limit?: number) => unknown>()),
    kivActions: later(
      call('observer:kivActions')<(solutionId: string, days?: number) => unknown>(),
    ),
    recentApps: later(call('observer:recentApps')<(count?: number) => unknown>()),
    recordAction: later(
      call('observer:recordAction')<
        (solutionId: string, expertId: string, label: string) => unknown
      >(),
    ),
  },
  pattern: {
    enabled: later(call('pattern:enabled')<() => unknown>()),
    setEnabled: later(call('pattern:setEnabled')<(enabled: boolean) => unknown>()),
    list: later(call('pattern:list')<(status?: string) => unknown>()),
    analyze: later(call('pattern:analyze')<() => unknown>()),
    accept: later(call('pattern:accept')<(patternId: string) => unknown>()),
    dismiss: later(call('pattern:dismiss')<(patternId: string) => unknown>()),
    automate: later(call('pattern:automate')<(patternId: string) => unknown>()),
    registerSolutionPatterns: later(
      call('pattern:registerSolutionPatterns')<(patterns: unknown) => unknown>(),
    ),
    onNewDiscovery: event('pattern:newDiscovery')<unknown>(),
  },
  miner: {
    scan: call('miner:scan')<() => { status: 'ok'; message: string }>(),
    industry: call('miner:industry')<() => { industry: string }>(),
    recordEfficiency:
      call('miner:recordEfficiency')<(record: EfficiencyRecord) => { ok: boolean }>(),
    /** Null when the period, 30 days unless said, holds no record. */
    costBenefitReport:
      call('miner:costBenefitReport')<
        (solutionId: string, days?: number) => CostBenefitReport | null
      >(),
    /** Oldest day first; without a solution, of all of them. */
    efficiencyHistory:
      call('miner:efficiencyHistory')<
        (solutionId?: string, days?: number) => EfficiencyHistoryDay[]
      >(),
  },
};
