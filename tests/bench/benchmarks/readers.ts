/*
 * Times the program's reading, scanning and merging of large files, and how long another call has
 * to wait meanwhile. The files are made first, in the program's own Documents folder. Then measure
 * runs each job three times, and where a bare counterpart is given, runs that library call in this
 * process just before the program's. A job with a counterpart is judged by the ratio of the two,
 * the others by time.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { read, utils, write } from '@e965/xlsx';
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { chromium } from 'playwright-core';
import { findBrowser } from '#main/platform/system/start/find-browser.ts';
import type { Program } from '../../window.ts';
import { median, type Figure } from '../report.ts';
import { timedCall } from '../timed-call.ts';

function longWorkbook(): Buffer {
  // A million cells, half text and half numbers. Row 2 begins with 客户2-0 and then 3.5, which is 2
  // * 1.25 + 1.
  const rows = Array.from({ length: 100_000 }, (_row, at) =>
    Array.from({ length: 10 }, (_cell, column) =>
      column % 2 === 0 ? `客户${at}-${column}` : at * 1.25 + column,
    ),
  );
  const book = utils.book_new(utils.aoa_to_sheet(rows, { dense: true }), '明细');
  return write(book, { type: 'buffer', compression: true }) as Buffer;
}

async function longPdf(): Promise<Buffer> {
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const page = await browser.newPage();
  const text = '本期营业收入同比增长，主要来自华东地区新增客户。'.repeat(40);
  // The break after each paragraph puts the next one on a new page.
  await page.setContent(`<p style="break-after: page">${text}</p>`.repeat(300));
  // The browser is closed even when printing fails, and the failure still reaches the caller.
  return page.pdf().finally(() => browser.close());
}

async function barePdf(bytes: Buffer): Promise<void> {
  // pdf.js wants a plain Uint8Array and not Node's Buffer, so the bytes are copied into one.
  const document = await getDocument({ data: new Uint8Array(bytes), verbosity: 0 }).promise;
  for (let number = 1; number <= document.numPages; number += 1) {
    // Pages are read one after the other, and their text is thrown away: only the time matters.
    await (await document.getPage(number)).getTextContent();
  }
  await document.destroy();
}

export async function readers(program: Program): Promise<Figure[]> {
  const folder = join(program.home, 'Documents');
  const many = join(folder, 'many');
  mkdirSync(many, { recursive: true });
  for (let at = 0; at < 5000; at += 1) writeFileSync(join(many, `${at}.txt`), '');
  const [workbook, pdf] = [join(folder, 'long.xlsx'), join(folder, 'long.pdf')];
  writeFileSync(workbook, longWorkbook());
  writeFileSync(pdf, await longPdf());

  const figures: Figure[] = [];
  // Adds two figures for a job: the median of its times and the longest wait of all its runs. With
  // a bare call, the aim becomes the ratio 1.3, in place of an aim given in figure.
  async function measure(
    figure: Omit<Figure, 'value'>,
    call: () => ReturnType<typeof timedCall>,
    bare?: () => unknown,
  ): Promise<void> {
    const runs = [];
    for (let count = 0; count < 3; count += 1) {
      // Without a bare call this time is next to nothing, and it is left out of the figure.
      const began = performance.now();
      await bare?.();
      runs.push({ bare: performance.now() - began, ...(await call()) });
    }
    figures.push(
      {
        ...figure,
        value: median(runs.map(({ took }) => took)),
        ...(bare && { bare: median(runs.map((run) => run.bare)), aim: 1.3, asRatio: true }),
      },
      {
        what: `${figure.what}: longest wait of another call`,
        value: Math.max(...runs.map(({ wait }) => wait)),
        aim: 50,
      },
    );
  }

  const { page } = program;
  // The bare call reads the file from disk too, within its time.
  await measure(
    { what: 'reading 100,000 × 10 cells' },
    () => timedCall(page, 'fileIntel.parseFile', { filePath: workbook }),
    () => read(readFileSync(workbook), { dense: true }),
  );
  await measure(
    { what: 'reading 300 pages of PDF' },
    () => timedCall(page, 'fileIntel.parseFile', { filePath: pdf }),
    () => barePdf(readFileSync(pdf)),
  );
  await measure({ what: 'scanning 5,000 files', aim: 500 }, () =>
    timedCall(page, 'fileIntel.scanDir', { dirPath: many, maxFiles: 5000 }),
  );
  // The same workbook is given twice, which makes the two tables to merge.
  const steps = [
    { type: 'read', params: { files: [workbook, workbook] } },
    { type: 'transform', params: { operation: 'flatten_tables' } },
    { type: 'generate', params: { format: 'xlsx' } },
  ];
  await measure({ what: 'merging two tables of 100,000 × 10 cells', aim: 7000 }, () =>
    timedCall(page, 'dataPipeline.execute', { steps }),
  );
  return figures;
}
