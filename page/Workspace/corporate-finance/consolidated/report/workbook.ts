/*
 * Turns the consolidated statements and their entities into an Excel workbook that the desktop
 * bridge writes to disk. Each statement the project has becomes a sheet, and the entity sheet
 * comes last. From the check for the bridge on, the outcome is told in a toast, for success and
 * failure alike, so the caller need not wait for the promise.
 */
import '#bridge/page-global.ts';
import type { CellValue, XlsxSheet } from '#bridge/records/documents.ts';
import { number, optional } from '#page/service/requests/schema.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import type { ConsolidationEntity, ConsolidationProject, Statement } from '../api.ts';
import { FIGURE_LABELS } from '../forms/bodies.ts';
import { ENTITY_TYPES, STALE_TEXT } from '../labels.tsx';
import { currencyOf, lineName, notesOf, STATEMENTS } from './statement-lines.ts';

/** An amount that came as a text is one to go on with, too; a word such as 不适用 stays. */
const cellOf = (amount: unknown): CellValue =>
  optional(number)(amount) ?? (typeof amount === 'string' ? amount : null);

function statementSheet(name: string, statement: Statement, currency: string): XlsxSheet {
  // Notes follow the amounts as full sentences in the first column, with the amount cell left
  // empty.
  const notes = notesOf(statement);
  return {
    name,
    headers: [
      { text: '项目', width: 40 },
      // Whether the service counts in yuan or in 万元 is not told.
      { text: currency ? `金额（${currency}）` : '金额', width: 20 },
    ],
    rows: [
      ...Object.entries(statement)
        .filter(([line]) => !(line in notes))
        .map(([line, amount]) => [lineName(line), cellOf(amount)]),
      ...Object.entries(notes).map(([line, text]) => [`${lineName(line)}：${text}`, null]),
    ],
    autoFilter: false,
  };
}

/**
 * Headers and cells both run through FIGURE_LABELS, which keeps the columns aligned. A parent has
 * no holding to state, so its cell stays empty, and a type without a label is written as received.
 */
const entitySheet = (entities: ConsolidationEntity[]): XlsxSheet => ({
  name: '合并主体',
  headers: [
    '主体名称',
    '主体代码',
    '主体类型',
    '持股比例（%）',
    ...Object.values(FIGURE_LABELS).map((label) => `${label}（万元）`),
  ].map((text) => ({ text })),
  rows: entities.map((entity) => [
    entity.entity_name,
    entity.entity_code,
    lookUp(ENTITY_TYPES, entity.entity_type) ?? entity.entity_type,
    entity.entity_type === 'parent' ? null : (entity.ownership_pct ?? null),
    ...Object.keys(FIGURE_LABELS).map((key) =>
      cellOf({ ...entity.balance_sheet, ...entity.income_statement }[key]),
    ),
  ]),
});

/** Both statements and the entities behind them, as numbers to go on with. */
export async function downloadWorkbook(
  project: ConsolidationProject,
  entities: ConsolidationEntity[],
  isStale: boolean,
  fileName: string,
): Promise<void> {
  const title = `${project.group_name} ${project.period_label} 合并报表`;
  // flatMap drops the empty array returned for a statement the project lacks.
  const sheets = STATEMENTS.flatMap(([key, name]) => {
    const statement = project[key];
    // The warning goes into a copy, leaving the project as it is. Being longer than eight
    // characters and no number, it counts as a note and ends up in the sheet's last row.
    const warned = statement && isStale ? { ...statement, 请注意: STALE_TEXT } : statement;
    return warned ? statementSheet(name, warned, currencyOf(project, key)) : [];
  });
  try {
    if (!globalThis.zideverBridge) throw new Error('请在桌面程序中下载');
    const made = await globalThis.zideverBridge.localApp.docgen({
      format: 'xlsx',
      fileName,
      data: { title, sheets: [...sheets, entitySheet(entities)] },
      autoOpen: false,
    });
    // A refusal reported in the result is thrown so that it reaches the same error toast as a
    // failed call.
    if (!made.success) throw new Error(made.error);
    addToast(`已保存到 ${made.filePath}`, 'success');
  } catch (error) {
    addToast(`保存失败：${(error as Error).message}`, 'error');
  }
}
