/*
 * Takes a document uploaded for an expert and has its text recognized, or hands it to a case when
 * the form carries a `case_id`. Requests that are not multipart get a hint instead.
 */
import { recognise } from '#local-service/files/read.ts';
import { routes, textOf } from '#local-service/http/routes.ts';
import { uploadIn } from '#local-service/http/upload.ts';
import { addToCase } from '../account/cases.ts';

export const documentRoutes = routes({
  'POST /api/{kind}/documents/upload': async (request) => {
    const type = request.req.headers['content-type'] ?? '';
    // The tools tab asks without a file.
    if (!type.startsWith('multipart/'))
      return { result: '请在对话里上传文件，专家会识别其中的内容' };
    const upload = await uploadIn(request);
    const caseId = textOf(upload.form.get('case_id'));
    return caseId ? addToCase(request, caseId, upload) : recognise(upload);
  },
});
