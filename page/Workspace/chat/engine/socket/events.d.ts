import type { OrchestrationState } from '../../stores/records.ts';
import { type Heard } from '../extras.ts';
/** The team after an event; undefined where the event is none of its business. */
export declare function teamAfter(event: Heard, team: OrchestrationState | undefined): OrchestrationState | undefined;
