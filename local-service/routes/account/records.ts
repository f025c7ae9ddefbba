/*
 * Deletes and changes entries in two maps per account, each keyed by the id in the address.
 */
import { accountMap } from '#local-service/core/records.ts';
import { routes } from '#local-service/http/routes.ts';

const documents = accountMap<object>('documents');
const tasks = accountMap<object>('tasks');

/** The account's documents and tasks. */
export const recordRoutes = routes({
  'DELETE /api/v1/account/documents/{id}': (request) => {
    // Deleting an id that isn't there does nothing, so a repeated request gets the same answer.
    delete documents(request)[request.path.id];
  },
  'DELETE /api/v1/account/tasks/{id}': (request) => {
    delete tasks(request)[request.path.id];
  },
  'PUT /api/v1/account/tasks/{id}': (request) => {
    const { id } = request.path;
    // Members that were sent replace the old ones and the rest stay. An unknown id spreads as
    // nothing, so the entry is created.
    tasks(request)[id] = { ...tasks(request)[id], ...request.body };
  },
});
