import { cjkFriendlyExtension } from 'micromark-extension-cjk-friendly';

/** "**结论：**可以" ends its bold words there. By the plain rules a blank would have to follow the colon. */
export function chineseEmphasis(this: { data: () => object }): void {
  // oxlint-disable-next-line oxc/no-this-in-exported-function -- a plugin gets its processor so
  const data = this.data() as { micromarkExtensions?: object[] };
  (data.micromarkExtensions ??= []).push(cjkFriendlyExtension());
}
