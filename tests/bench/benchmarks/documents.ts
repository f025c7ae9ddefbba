/*
 * Times the making of Word and Excel files through the page, and how long another call has to wait
 * meanwhile. The first Word file is reported apart, because it includes what is loaded on first
 * use. The large sheet is judged against the bare library writing the same cells in the test's
 * process, so its aim is a ratio and depends less on the machine.
 */
import ExcelJS from 'exceljs';
import type { Page } from 'playwright-core';
import type { DocGenRequest } from '#bridge/records/documents.ts';
import type { Program } from '../../window.ts';
import { median, type Figure } from '../report.ts';
import { timedCall } from '../timed-call.ts';

/**
 * Texts and numbers alternate by column: in row 2, column 0 holds '客户2-0' and column 1 holds 2 ×
 * 1.25 + 1 = 3.5.
 */
const rows = Array.from({ length: 10_000 }, (_row, at) =>
  Array.from({ length: 10 }, (_cell, column) =>
    column % 2 === 0 ? `客户${at}-${column}` : at * 1.25 + column,
  ),
);
const paragraph = {
  type: 'paragraph',
  text: '本期营业收入同比增长，主要来自华东地区新增客户。'.repeat(5),
} as const;
const threePages: DocGenRequest = {
  format: 'docx',
  data: {
    title: '报告',
    hasToc: true,
    sections: [{ type: 'heading', text: '概况' }, ...Array.from({ length: 12 }, () => paragraph)],
  },
};

/**
 * Nothing is opened afterwards, as another program starting up would disturb the runs that follow.
 */
const generate = (page: Page, request: DocGenRequest) =>
  timedCall(page, 'localApp.docgen', { ...request, autoOpen: false });

/** The same cells without any style. */
async function bareWorkbook(): Promise<number> {
  const began = performance.now();
  const workbook = new ExcelJS.Workbook();
  workbook.addWorksheet('明细').addRows(rows);
  await workbook.xlsx.writeBuffer();
  return performance.now() - began;
}

export async function documents({ page }: Program): Promise<Figure[]> {
  const large: DocGenRequest = {
    format: 'xlsx',
    data: { sheets: [{ name: '明细', rawRows: rows }] },
  };
  const first = await generate(page, threePages);
  const runs = [];
  // The three kinds take turns in each round, so a slow spell of the machine falls on all of them
  // and not on one side of the ratio.
  for (let count = 0; count < 5; count += 1) {
    runs.push({
      word: await generate(page, threePages),
      sheet: await generate(page, large),
      bare: await bareWorkbook(),
    });
  }
  return [
    { what: 'three pages of Word, first use', value: first.took },
    {
      what: 'three pages of Word, loaded',
      value: median(runs.map(({ word }) => word.took)),
      aim: 300,
    },
    {
      what: '10,000 × 10 cells',
      value: median(runs.map(({ sheet }) => sheet.took)),
      bare: median(runs.map(({ bare }) => bare)),
      aim: 1.3,
      asRatio: true,
    },
    {
      what: '10,000 × 10 cells: longest wait of another call',
      value: Math.max(...runs.map(({ sheet }) => sheet.wait)),
      aim: 50,
    },
  ];
}
