/** What a message of the chat carries; names with underscores are the service's. */
/** Evidence for an answer. */
export interface AnswerSource {
    title?: string;
    ref?: string;
    url?: string;
    reliability?: string;
    /** How near it is to the question, 0 to 1. */
    confidence?: number;
    expired?: boolean;
    source_type?: string;
    file_path?: string;
    retrieval_method?: string;
    authority?: string;
}
export interface OrchestratedExpert {
    id: string;
    label?: string;
    status: 'idle' | 'working' | 'done' | 'error';
    /** Only once the expert has finished. */
    elapsed_ms?: number;
    error?: string;
}
/** How far the experts are that the service asked for one answer. */
export interface OrchestrationState {
    active: boolean;
    /** "parallel", "sequential", "fan_out", "single" or a newer word of the service. */
    mode: string;
    experts: OrchestratedExpert[];
    total_elapsed_ms?: number;
}
export interface WorkflowSuggestion {
    suggested_task_type: string;
    workflow_name: string;
    workflow_description?: string;
    message?: string;
    /** "high" marks a strong match. */
    confidence?: string;
    steps?: {
        id: string;
        name: string;
    }[];
}
export interface AnswerWorkflowInstance {
    instance_id: string;
    workflow_name: string;
    status: string;
    progress_percent?: number;
    total_steps?: number;
    steps?: {
        id: string;
        name: string;
        status?: string;
    }[];
}
/** Something that an answer wants done on this computer. */
export interface LocalAction {
    type: string;
    label: string;
    target?: string;
    params?: Record<string, unknown>;
    /** Position of the action whose output this one works on. */
    depends_on?: number;
    security_level?: number;
    auto_execute?: boolean;
}
export type LocalActionStatus = 'pending' | 'auto_done' | 'user_done' | 'failed';
export interface ChatMessage {
    id: string;
    role: 'user' | 'assistant' | 'system';
    /** Markdown */
    content: string;
    agentRole?: string;
    /** The answer is still arriving. */
    streaming?: boolean;
    sources?: AnswerSource[];
    /** 0 to 1 */
    confidence?: number;
    orchestration?: OrchestrationState;
    workflowSuggestion?: WorkflowSuggestion;
    workflowInstance?: AnswerWorkflowInstance;
    localActions?: LocalAction[];
    /** Both by the action's position in `localActions`. */
    localActionStatus?: Record<number, LocalActionStatus>;
    localActionResults?: Record<number, unknown>;
}
export type NewChatMessage = Omit<ChatMessage, 'id'>;
/** A file that goes with the next question. */
export interface ChatAttachment {
    file: File;
    name: string;
    type: string;
    /** Images only: a small picture as a data address. */
    preview?: string;
}
