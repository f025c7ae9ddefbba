import { chatRoutes, chatSockets } from './chat.ts';
import { documentRoutes } from './documents.ts';

/** Asking the experts, and showing them a document. */
export const expertRoutes = [...chatRoutes, ...chatSockets, ...documentRoutes];
