const UNITS = ['B', 'KB', 'MB', 'GB'];

/** 0 B, 512 B, 1.5 MB */
export function formatBytes(bytes: number): string {
  if (!(bytes > 0)) return '0 B';
  let size = bytes;
  let unit = 0;
  while (size >= 1024 && unit < UNITS.length - 1) {
    size /= 1024;
    unit += 1;
  }
  return `${size.toFixed(unit === 0 ? 0 : 1)} ${UNITS[unit]}`;
}
