/*
 * Decides by its extension what type a file has, whether it can be read, and how its size is
 * shown. The one table feeds both the classification and the default list of a scan.
 */
import { extname } from 'node:path';
import type { FileType, ReadableType } from '#bridge/records/readers.ts';

const FILE_TYPE_MAP = {
  excel: ['.xlsx', '.xls', '.xlsm', '.xlsb'],
  csv: ['.csv', '.tsv'],
  word: ['.docx', '.doc'],
  pdf: ['.pdf'],
  text: ['.txt', '.md', '.json', '.xml', '.yaml', '.yml'],
  image: ['.jpg', '.jpeg', '.png', '.gif', '.bmp', '.webp', '.tiff'],
  ppt: ['.pptx', '.ppt'],
};

export const ALL_EXTENSIONS = Object.values(FILE_TYPE_MAP).flat();

/**
 * Includes the dot: a.PDF gives `.pdf`, while a file named just pdf gives an empty string.
 */
export const extensionOf = (path: string): string => extname(path).toLowerCase();

/** The first type of the table that lists the extension. */
export const typeIn = <Type extends string>(table: Record<Type, string[]>, ext: string) =>
  (Object.keys(table) as Type[]).find((type) => table[type].includes(ext.toLowerCase()));

export const classifyFile = (ext: string): FileType => typeIn(FILE_TYPE_MAP, ext) ?? 'other';

/**
 * Names the types that can't be read, so a type added to the table counts as readable until it is
 * excluded here. The compiler doesn't check that.
 */
export const isReadable = (type: FileType): type is ReadableType =>
  type !== 'image' && type !== 'ppt' && type !== 'other';

/** A test of file names. The extensions may be written with or without the dot, in either letter case. */
export function hasExtension(extensions: string[]): (name: string) => boolean {
  const wanted = new Set(extensions.map((ext) => ext.toLowerCase().replace(/^\.?/, '.')));
  return (name) => wanted.has(extensionOf(name));
}

/**
 * Steps of 1024: 1534 bytes are 1.498 and show as 1.5 KB. The unit is chosen before rounding, so
 * one byte under a megabyte shows as 1024.0 KB.
 */
export function humanSize(bytes: number): string {
  if (bytes < 2 ** 10) return `${bytes} B`;
  if (bytes < 2 ** 20) return `${(bytes / 2 ** 10).toFixed(1)} KB`;
  if (bytes < 2 ** 30) return `${(bytes / 2 ** 20).toFixed(1)} MB`;
  return `${(bytes / 2 ** 30).toFixed(2)} GB`;
}
