/*
 * Lists which extensions belong to each type the local reader takes, and joins them into the
 * default filter for dialogs and folders.
 */
import type { SupportedTypes } from '#bridge/records/readers.ts';

/** Fewer than file intelligence knows. */
export const FILE_TYPE_MAP: SupportedTypes['types'] = {
  excel: ['.xlsx', '.xls', '.xlsm'],
  csv: ['.csv', '.tsv'],
  word: ['.docx', '.doc'],
  pdf: ['.pdf'],
  text: ['.txt', '.md', '.json'],
};

export const ALL_SUPPORTED_EXTENSIONS = Object.values(FILE_TYPE_MAP).flat();
