import { recognise } from '../../documents.ts';
import { routes } from '../../http/routes.ts';
import { uploadIn } from '../../http/upload.ts';

export const documentRoutes = routes({
  'POST /api/{kind}/documents/upload': async ({ raw, req }) =>
    recognise(await uploadIn(raw, req.headers['content-type'])),
});
