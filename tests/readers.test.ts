/*
 * Has the built program read a folder of sample files and merge its tables, all through the page's
 * bridge. One call reads the folder, a pipeline of three steps writes a merged file, and that file
 * is read back as text. A file that cannot be read counts as a result too, by its error.
 */
import { cpSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import '#bridge/page-global.ts';
import { startService } from '#local-service/server.ts';
import { discard, startProgram, startScreen } from './window.ts';

// Only the built program shows whether its threads find their files and libraries.
test('the built program reads each format, and merges a folder’s tables', async () => {
  const [screen, service] = await Promise.all([startScreen(), startService()]);
  const program = await startProgram({ display: screen.display, service });
  onTestFinished(async () => {
    await Promise.all([program.quit(), service.close()]);
    screen.stop();
    discard(program.home);
  });
  const folder = join(program.home, 'Documents', '资料');
  // The source path is relative, so the tests have to run from the folder that holds `main`.
  cpSync('main/readers/testing/files', folder, { recursive: true });
  await program.page.waitForFunction(() => globalThis.zideverBridge);

  const { texts, merged } = await program.page.evaluate(async (dirPath) => {
    const { localReader, fileIntel, dataPipeline } = globalThis.zideverBridge!;
    const files = await localReader.readDirectory(dirPath);
    const { outputFiles } = await dataPipeline.execute({
      name: '合并',
      steps: [
        { type: 'read_dir', label: '读取', params: { dirPath, fileTypes: ['xls', 'csv'] } },
        { type: 'transform', label: '合并', params: { operation: 'flatten_tables' } },
        { type: 'generate', label: '生成', params: {} },
      ],
    });
    return {
      texts: Object.fromEntries(files.map((file) => [file.fileName, file.text ?? file.error])),
      merged: (await fileIntel.parseFile({ filePath: outputFiles[0]! })).text,
    };
  }, folder);

  for (const name of ['ledger.xlsx', 'ledger.xls']) expect(texts[name]).toContain('销售部');
  for (const name of ['contract.docx', 'contract.pdf']) expect(texts[name]).toContain('人工费');
  expect(texts['password.pdf']).toContain('需要密码');
  // `[^]*` also spans line breaks. The number has 20 digits, more than a JavaScript number holds
  // exactly (2^53 has 16), so it matches only if it was kept as text.
  expect(merged).toMatch(/陈喆[^]*24312000000012345678[^]*「password.xls」未能读取/);
});
