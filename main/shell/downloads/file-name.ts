/** Names that Windows keeps for devices, with any ending. */
const DEVICE = /^(con|prn|aux|nul|com\d|lpt\d)(\.|$)/i;

/** One name that every system takes and that leads nowhere else. */
export function safeFileName(text: string): string {
  const name = (text.split(/[/\\]/).at(-1) ?? '')
    // oxlint-disable-next-line no-control-regex -- names can't hold these signs
    .replaceAll(/[<>:"|?*\0-\x1f]/g, '_')
    .replace(/[. ]+$/, '');
  if (name === '') return 'download';
  return DEVICE.test(name) ? `_${name}` : name;
}

/** What the address calls the file. */
export function extractFileName(url: string): string {
  try {
    return safeFileName(decodeURIComponent(new URL(url).pathname.split('/').at(-1) ?? ''));
  } catch {
    return `download_${Date.now()}`;
  }
}
