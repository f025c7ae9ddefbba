/** Goes before a question about who speaks of what in podcasts and interviews. */
export declare const INTERVIEW_GRAPH_INSTRUCTION: string;
export declare function isInterviewGraphQuery(question: string): boolean;
