import { routes } from '../../http/routes.ts';

/** The account's documents and tasks. */
export const recordRoutes = routes({
  'DELETE /api/v1/account/documents/{id}': ({ service, path }) => {
    delete service.shelf.of('documents')[path.id];
  },
  'DELETE /api/v1/account/tasks/{id}': ({ service, path }) => {
    delete service.shelf.of('tasks')[path.id];
  },
  'PUT /api/v1/account/tasks/{id}': ({ service, path, body }) => {
    const tasks = service.shelf.of<object>('tasks');
    tasks[path.id] = { ...tasks[path.id], ...body };
  },
});
