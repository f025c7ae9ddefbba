import { call, event } from './contract.ts';
import type {
  AppUsageSummary,
  BehaviorEvent,
  DetectedPattern,
  PatternAnalysisResult,
  PatternStatus,
} from './records/behavior.ts';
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

type Switched = { success: true; enabled: boolean };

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
    /** What the user has asked to remember under this name: of that category, or else of any. */
    askedFact:
      call('memory:askedFact')<(key: string, category?: FactCategory) => MemoryFact | null>(),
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
    /** `earlier` are the questions before it in the conversation: it may only complete one of them. */
    answer:
      call('inference:answer')<
        (text: string, solutionId?: string, earlier?: string[]) => OfflineAnswer
      >(),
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
    /** `stays` until it is dismissed: the system shows no notices, and nothing else tells the user. */
    onToast: event('scheduler:toast')<Omit<NotificationRequest, 'alsoToast'> & { stays?: true }>(),
    /** Every notice, however it is shown. */
    onNotice: event('scheduler:notice')<Pick<NotificationRequest, 'title' | 'body'>>(),
    onAgentQuery: event('scheduler:agentQuery')<AgentQueryEvent>(),
    onPipelineTrigger: event('scheduler:pipelineTrigger')<PipelineTriggerEvent>(),
    onNavigate: event('scheduler:navigate')<{ route: string }>(),
  },
  observer: {
    enabled: call('observer:enabled')<() => boolean>(),
    setEnabled: call('observer:setEnabled')<(enabled: boolean) => Switched>(),
    /** The twenty applications used longest, in 7 days unless said. */
    appSummary: call('observer:appSummary')<(days?: number) => AppUsageSummary[]>(),
    sequences: call('observer:sequences')<(days?: number, limit?: number) => BehaviorEvent[]>(),
    kivActions:
      call('observer:kivActions')<(solutionId?: string, days?: number) => BehaviorEvent[]>(),
    recentApps: call('observer:recentApps')<(count?: number) => string[]>(),
    /** Kept only while the observer is on. */
    recordAction:
      call('observer:recordAction')<
        (solutionId: string, expertId: string, label: string) => { success: true }
      >(),
  },
  pattern: {
    enabled: call('pattern:enabled')<() => boolean>(),
    setEnabled: call('pattern:setEnabled')<(enabled: boolean) => Switched>(),
    /** Without a status, all that are not dismissed. */
    list: call('pattern:list')<(status?: PatternStatus) => DetectedPattern[]>(),
    analyze: call('pattern:analyze')<() => PatternAnalysisResult>(),
    accept: call('pattern:accept')<(patternId: string) => { success: boolean }>(),
    dismiss: call('pattern:dismiss')<(patternId: string) => { success: boolean }>(),
    automate: call('pattern:automate')<(patternId: string) => { success: boolean }>(),
    /** The service's list as it came; what is no `SolutionPatternRule` is left out. */
    registerSolutionPatterns: call('pattern:registerSolutionPatterns')<
      (rules: unknown[]) => { success: true; totalRules: number }
    >(),
    onNewDiscovery: event('pattern:newDiscovery')<DetectedPattern>(),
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
