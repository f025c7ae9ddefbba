import { recognise } from '../../documents.ts';
import { routes } from '../../http/routes.ts';
import { uploadIn } from '../../http/upload.ts';

export const documentRoutes = routes({
  'POST /api/{kind}/documents/upload': async ({ raw, req }) => {
    const type = req.headers['content-type'] ?? '';
    // The tools tab asks without a file.
    if (!type.startsWith('multipart/'))
      return { result: '请在对话里上传文件，专家会识别其中的内容' };
    return recognise(await uploadIn(raw, type));
  },
});
