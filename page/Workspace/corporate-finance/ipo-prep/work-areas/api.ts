/*
 * Describes the requests behind a project's work areas: cached queries for compliance items,
 * prospectus sections and the due diligence checklist, and plain async functions that start AI
 * work or draw the equity chart. The schemas give both the check on each list's answer and,
 * through `Infer`, the types that are exported. Query keys all start with `workAreasKey(id)`, so a
 * project's work-area queries can be refreshed together by that prefix. The functions that start
 * AI work refresh nothing themselves; their callers must do so to see the result.
 */
import { dataAddress } from '#page/files/data-address.ts';
import { keepPreviousData, queryOptions } from '#page/service/queries/query.ts';
import { requestFile, requestJson, requestOk } from '#page/service/requests/request.ts';
import { flag, list, number, record, text, type Infer } from '#page/service/requests/schema.ts';
import { projectAddress, workAreasKey } from '../api.ts';

const complianceItem = record({
  id: text,
  item_name: text,
  title: text,
  category: text,
  status: text,
  finding: text,
  severity: text,
  is_demo: flag,
});
const section = record({
  id: text,
  chapter_no: text,
  title: text,
  status: text,
  is_demo: flag,
});
const checklistItem = record({
  id: text,
  item: text,
  module_id: text,
  output: text,
  status: text,
  priority: text,
});
const checklist = record({ items: list(checklistItem), total: number, completed: number });

export type IpoComplianceItem = Infer<typeof complianceItem>;
export type ProspectusSection = Infer<typeof section>;
export type DueDiligenceItem = Infer<typeof checklistItem>;

/**
 * The shape that the chart request sends, where `ratio` has to be a number; the form's rows allow
 * an empty one.
 */
export interface EquityShareholder {
  name: string;
  /** From 0 to 1. */
  ratio: number;
  type: 'natural' | 'company' | 'fund';
}

export type ChartFormat = 'svg' | 'png';

/**
 * The filters are part of the key, so each pair of category and status is cached apart. While a
 * new pair loads, `keepPreviousData` leaves the last list standing instead of an empty one.
 */
export const complianceQuery = (id: string, query: { category: string; status: string }) =>
  queryOptions({
    queryKey: [...workAreasKey(id), 'compliance', query],
    queryFn: ({ signal }) =>
      requestJson(`${projectAddress(id)}/compliance`, list(complianceItem, 'items'), {
        query,
        signal,
      }),
    placeholderData: keepPreviousData,
  });

export const prospectusQuery = (id: string) =>
  queryOptions({
    queryKey: [...workAreasKey(id), 'prospectus'],
    queryFn: ({ signal }) =>
      requestJson(`${projectAddress(id)}/prospectus`, list(section, 'sections'), { signal }),
  });

/**
 * `module_id` goes into both the key and the request: without it in the key, two modules would
 * share one cached checklist.
 */
export const dueDiligenceQuery = (id: string, module_id: string) =>
  queryOptions({
    queryKey: [...workAreasKey(id), 'due-diligence', module_id],
    queryFn: ({ signal }) =>
      requestJson(`${projectAddress(id)}/due-diligence`, checklist, {
        query: { module_id },
        signal,
      }),
    placeholderData: keepPreviousData,
  });

export const runComplianceAiScore = (id: string) =>
  requestOk(`${projectAddress(id)}/ai-score/compliance`, {
    body: {},
    refused: '评分失败',
  });

/**
 * Names the section by its chapter number and title; its `id` isn't sent.
 */
export const draftProspectusSection = (id: string, { title, chapter_no }: ProspectusSection) =>
  requestOk(`${projectAddress(id)}/ai-draft/prospectus`, {
    body: { section_title: title, section_key: chapter_no, context: '' },
    refused: '起草失败',
  });

const IMAGE_TYPES = { svg: 'image/svg+xml', png: 'image/png' };

interface ChartRequest {
  company_name: string;
  fmt: ChartFormat;
  shareholders: EquityShareholder[];
}

/** `url` is for an `img` only: there the scripts that an SVG may hold don't run. */
export async function generateEquityChart(id: string, body: ChartRequest) {
  const answer = await requestFile(`${projectAddress(id)}/equity-chart`, {
    body,
    refused: '生成失败',
  });
  // Sets the type from the format that was asked for, whatever type the answer carried. An `img`
  // needs `image/svg+xml` to draw an SVG.
  const blob = new Blob([answer.blob], { type: IMAGE_TYPES[body.fmt] });
  return { blob, format: body.fmt, url: await dataAddress(blob, '生成失败') };
}

export type EquityChart = Awaited<ReturnType<typeof generateEquityChart>>;
